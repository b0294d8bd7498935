using Lumo.App.Config;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App.Login;

/// <summary>The choice of a figure: three cards from young to mature, each with a female and a male one.</summary>
public partial class LoginPreviewPanel : SlidingPanel
{
    const float DesignRatio = 0.4522613f, CardSeconds = 0.1f, ButtonSeconds = 0.15f, Dimmed = 0.5f;

    public PlayerItemGroup[] roles = [];
    public Label[] texts = [];

    /// <summary>The cards, and the line about each. Only the card buttons move them.</summary>
    public ScrollArea RoleScrollPanel, RoleScrollRect;

    public Button nianyou, qingchun, chengshu, startButton, exitButton;

    /// <summary>Lies behind the button of the selected card.</summary>
    public RectNode cardMarker;

    /// <summary>Holds the cards, which shrink on a squat screen.</summary>
    public RectNode Body;

    public UiGroup canvasGroup;

    /// <summary>The ground of the start button, dimmed until a figure is chosen.</summary>
    public Image startLook;

    public SceneObject startCaption, busyCaption;

    CharacterParameterInfo _characterParameterInfo;
    int _index = -1;
    string? _currentConfig;
    BodyType _bodyType;

    /// <summary>Only for an account that lacks something: a link can open the earlier steps at any time.</summary>
    /// <param name="user">Holds the name and gender for the profile.</param>
    public static void OpenToRegister(UserInformation user)
    {
        if (DataManager.Instance.IsComplete) Say("LoginPreviewPanel/Template/complete");
        else Panels.PushPanel(ScreenName.LoginPreviewPanel, new CharacterParameterInfo { userInfo = user });
    }

    public override void OnLoad(object? data)
    {
        if (data is not CharacterParameterInfo info) return;
        _characterParameterInfo = info;

        // Taken now: saving the portraits brings a new record from the server, which has no name yet.
        if ((info.userInfo ?? DataManager.Instance.userInfo) is { } user) _profile = (user.name, user.gender);

        exitButton.Clicked.Add(Panels.PopPanel);
        nianyou.Clicked.Add(() => SetCardIndex(0));
        qingchun.Clicked.Add(() => SetCardIndex(1));
        chengshu.Clicked.Add(() => SetCardIndex(2));
        startButton.Clicked.Add(() => Start().Forget());
        foreach (var card in roles) card.Init(CallBack);

        Ui.Rebuild(panelRect);
        RoleScrollPanel.Enabled = RoleScrollRect.Enabled = false;
        SetCardIndex(1);
        var shrink = Math.Min(1, DesignRatio * Screen.Height / Screen.Width);
        Body.LocalScale = new Vector3(shrink, shrink, 1);
        BackgroundChangeControl.Instance.ChangeDefaultLightRole();
    }

    public void SetCardIndex(int index)
    {
        if (_index == index) return;
        (_index, _currentConfig, canvasGroup.Frozen) = (index, null, true);
        startLook.FadeTo(Dimmed, ButtonSeconds);

        var place = new Vector2((float)index / (roles.Length - 1), 0);
        foreach (var strip in new[] { RoleScrollPanel, RoleScrollRect })
            Tween.To(() => strip.Normalized, to => strip.Normalized = to, place, CardSeconds, strip);
        cardMarker.MoveXTo((index - 1) * cardMarker.Area.Width, CardSeconds).OnDone(() => canvasGroup.Frozen = false);
        for (var i = 0; i < roles.Length; i++) ShowCard(roles[i], texts[i], selected: i == index);
    }

    /// <summary>A card reports which of its figures is chosen.</summary>
    public void CallBack(string? value)
    {
        _currentConfig = value;
        if (value is not (PlayerItemGroup.Female or PlayerItemGroup.Male))
        {
            startLook.FadeTo(Dimmed, 2 * ButtonSeconds);
            return;
        }

        _bodyType = value == PlayerItemGroup.Male ? BodyType.HumanMale : BodyType.HumanFemale;
        Tween.KillAll(startLook);
        startLook.FadeTo(1, ButtonSeconds);
    }

    static void ShowCard(PlayerItemGroup card, Label label, bool selected)
    {
        var fonts = UIDefaultResources.Instance;
        card.ResetStatus();
        card.canvasGroup.BlocksPointers = selected;
        card.canvasGroup.FadeTo(selected ? 1 : 0, CardSeconds);
        label.FadeTo(selected ? 1 : 0.6f, CardSeconds);
        (label.Size, label.Font) = selected ? (46, fonts.defaultMediumFont) : (42, fonts.defaultRegularFont);
    }

    async Task Start()
    {
        var status = _characterParameterInfo.status;
        EngineLog.Info($"Figure chosen for {status}");
        if (string.IsNullOrEmpty(_currentConfig)) Say(LocaleKey.LoginPreviewPanel_OnLoad_AddListener_Toast);
        else if (status == LoginType.Register) await WhileBusy(RegisterAndGoHome());
        else if (status == LoginType.CreatePlayer) await WhileBusy(AddAvatarAndReturn());
    }

    /// <summary>Building and photographing an avatar takes seconds, so the button says what is going on.</summary>
    async Task WhileBusy(Task work)
    {
        (startCaption.Active, busyCaption.Active) = (false, true);
        try
        {
            await Dialogs.WhileLoading(work);
        }
        finally
        {
            if (this) (startCaption.Active, busyCaption.Active) = (true, false);
        }
    }

    async Task RegisterAndGoHome()
    {
        if (!await Loop.Finish(CreatePlayer())) return;
        Say(LocaleKey.LoginPreviewPanel_OnLoad_AddListener_Toast1);
        Panels.PushPanel(UIPanelManager.mainPanel);
    }

    async Task AddAvatarAndReturn()
    {
        if (!await ChangePlayer()) return;
        await AvatarCards.ReturnToEditor();
    }
}
