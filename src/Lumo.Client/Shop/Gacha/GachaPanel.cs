using System.Text;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App.Gacha;

/// <summary>A lucky draw. What it brings is shown one by one, then all together.</summary>
public class GachaPanel : BasePanel
{
    const float ToastSeconds = 3;
    const int Complete = 2;

    public Button detailButton, oneDrawButton, tenDrawButton;
    public Label titleText, tenDrawInfoText, timeInfoText, oneDrawPrice, tenDrawPrice;
    public RawImage oneDrawSign, tenDrawSign;
    public WebTextureImage imageTexture;
    public WebVideoDisplay videoDisplay;

    /// <summary>Hidden until the pool is there.</summary>
    public SceneObject infosParent;

    /// <summary>Which of the pool's ways to draw each button takes.</summary>
    public int oneDrawGachaType, tenDrawGachaType = 1;

    int _showActionItemIndex;
    long _shownSeconds = -1;
    ShopGachaEntranceData? _gachaData;

    static GachaSystem System => GachaSystem.Instance;

    static List<GachaDoData> Prizes => System.CurrentGachaDoDataList ?? [];

    public override void OnLoad(object? data)
    {
        _gachaData = data as ShopGachaEntranceData;
        titleText.Text = _gachaData?.name ?? "";
        detailButton.Clicked.Add(OnClickDetail);
        oneDrawButton.Clicked.Add(() => DoGacha(oneDrawGachaType));
        tenDrawButton.Clicked.Add(() => DoGacha(tenDrawGachaType));
        MessageManager.Instance.SubscribeMessage(MessageManager.MSG_ON_POPPANEL_UNLOAD, OnPopPanelUnload);
        Refresh().Forget();
    }

    public override void OnUnload()
    {
        System.CloseGachaPool();
        MessageManager.Instance.UnsubscribeMessage(MessageManager.MSG_ON_POPPANEL_UNLOAD, OnPopPanelUnload);
        _gachaData = null;
    }

    /// <summary>What another screen has covered before the user saw it comes now.</summary>
    public override void OnEnter()
    {
        if (_showActionItemIndex < Prizes.Count) ShowNextActionItem();
    }

    public async Task<bool> Refresh()
    {
        infosParent.Active = false;
        if (_gachaData == null) return false;
        var isOpen = await Dialogs.WhileLoading(System.OpenGachaPool(_gachaData.gachaId));
        if (!this || _gachaData == null) return true;
        if (!isOpen)
        {
            Dialogs.ShowNetErrorRetryDialog(Refresh, Panels.PopPanel);
            return false;
        }

        var pool = System.CurrentPoolData!;
        infosParent.Active = true;
        ShowPrice(oneDrawButton, oneDrawSign, oneDrawPrice, oneDrawGachaType);
        ShowPrice(tenDrawButton, tenDrawSign, tenDrawPrice, tenDrawGachaType);
        tenDrawInfoText.Text = pool.gachaStrategy?.description ?? "";
        ShowMedia(pool);
        return true;
    }

    public void OnClickDetail()
    {
        if (System.CurrentPoolData is { } pool) Panels.PushPanel(ScreenName.Gacha_RewardDetailPanel, pool);
    }

    public async Task DoGacha(int typeIndex)
    {
        if (System.CurrentPoolData is not { } pool) return;
        var way = pool.gachaTypeList![typeIndex];
        if (DataManager.Instance.GetUserCurrencyCount((CurrencyType)way.currencyType) < way.currencyValue
            && !System.HasFailed(typeIndex))
        {
            Dialogs.Toast(LumoNetError.CurrencyNotEnough, ToastSeconds);
            return;
        }

        var result = await Draw(typeIndex);
        if (!this) return;
        _showActionItemIndex = 0;
        if (result.Ok) ShowNextActionItem();
        else Dialogs.Toast(result.error, ToastSeconds);
    }

    protected override void OnFrame()
    {
        if (System.CurrentPoolData is not { } pool)
        {
            timeInfoText.Object.Active = false;
            return;
        }

        var left = SecondsLeft(pool);
        if (left == _shownSeconds) return;
        _shownSeconds = left;
        if (left == 0) Renew().Forget();
        timeInfoText.Object.Active = true;
        timeInfoText.Text = Locale.GetText(LocaleKey.GachaPanel_SetDeadlineTimeInfo_timeInfoText_text,
            InWords(TimeSpan.FromSeconds(left)));
    }

    /// <summary>0 only when it is over.</summary>
    static long SecondsLeft(GachaPoolData pool) =>
        (Math.Max(0, pool.deadline - ServerMetaData.Current.GetCurrentServerTimeStamp()) + 999) / 1000;

    /// <summary>Days, hours and minutes only where there are any.</summary>
    static string InWords(TimeSpan left)
    {
        var text = new StringBuilder();
        if (left.Days > 0) text.Append(Locale.GetText(LocaleKey.GachaPanel_SetDeadlineTimeInfo_Append, left.Days));
        if (left.Hours > 0) text.Append(Locale.GetText(LocaleKey.GachaPanel_SetDeadlineTimeInfo_Append1, left.Hours));
        if (left.Minutes > 0)
            text.Append(Locale.GetText(LocaleKey.GachaPanel_SetDeadlineTimeInfo_Append2, left.Minutes));
        return text.Append(Locale.GetText(LocaleKey.GachaPanel_SetDeadlineTimeInfo_Append3, left.Seconds)).ToString();
    }

    /// <summary>Shows the next draw. A clock that is ahead of the server's is set first: it would get the old one again.</summary>
    async Task Renew()
    {
        await ServerMetaData.GetServerTime(retry: false);
        if (System.CurrentPoolData is { } pool && SecondsLeft(pool) == 0) await Refresh();
    }

    /// <summary>The turning lights stand over everything until the answer is there, whatever it is.</summary>
    async Task<ResultWithCodeAndData<List<GachaDoData>>> Draw(int typeIndex)
    {
        Popups.PushPanel(ScreenName.Gacha_ActionPanel);
        try
        {
            return await System.DoGacha(typeIndex);
        }
        finally
        {
            // Also a draw whose answer was lost has its price.
            DataManager.Instance.RefreshConsumablesCoinDiamond().Forget();
            Popups.FindPanelWithPanelType(ScreenName.Gacha_ActionPanel).OrNull()?.Close();
        }
    }

    static void ShowPrice(Button button, RawImage sign, Label label, int typeIndex)
    {
        var way = System.CurrentPoolData!.gachaTypeList?.ElementAtOrDefault(typeIndex);
        button.Interactable = way != null;
        sign.Object.Active = way != null;
        sign.Texture = Currency.GetCorrectThumbnail((CurrencyType)(way?.currencyType ?? 0));
        label.Text = $"{way?.currencyValue}";
    }

    void ShowMedia(GachaPoolData pool)
    {
        var hasFilm = !string.IsNullOrEmpty(pool.video);
        imageTexture.SetTexture(hasFilm ? pool.cover : pool.picture);
        if (hasFilm) videoDisplay.PlayVideo(pool.video);
        else videoDisplay.Object.Active = false;
    }

    void ShowNextActionItem()
    {
        if (Panels.currentPanel != this) return;
        if (_showActionItemIndex < Prizes.Count)
            Popups.PushPanel(ScreenName.Gacha_ActionRewardItemPanel, Prizes[_showActionItemIndex]);
        else if (Prizes.Count > 1) Popups.PushPanel(ScreenName.Gacha_ActionRewardAllPanel, Prizes);
    }

    /// <summary>A prize has been looked at: the outfit that it completes comes next, or the next prize.</summary>
    void OnPopPanelUnload(string message, object? sender, object? data)
    {
        if (Panels.currentPanel != this) return;
        var suit = Prizes.ElementAtOrDefault(_showActionItemIndex)?.bodySuit;
        if (data is Gacha_ActionRewardItemPanel && suit is { status: Complete })
        {
            Popups.PushPanel(ScreenName.BodySuitCollectedPanel, suit);
        }
        else if (data is Gacha_ActionRewardItemPanel or BodySuitCollectedPanel)
        {
            _showActionItemIndex++;
            ShowNextActionItem();
        }
    }
}

/// <summary>Shown while a draw is under way.</summary>
public class Gacha_ActionPanel : BasePopupPanel
{
    /// <summary>It goes when the answer is there.</summary>
    public override void OnEscapeUsed()
    {
    }

    public override void OnLoad(object? data)
    {
    }
}
