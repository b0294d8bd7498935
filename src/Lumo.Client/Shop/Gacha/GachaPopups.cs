using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App.Gacha;

/// <summary>
/// Prizes, closed by a tap anywhere. Whoever still taps while waiting for them does not mean that: they would go unseen.
/// </summary>
public abstract class PrizePopup : BasePopupPanel
{
    const float NoticeSeconds = 0.3f;

    bool _takesTaps;

    public override void OnEnter() => Tween.Call(NoticeSeconds, () => _takesTaps = true);

    protected void CloseByTap()
    {
        if (_takesTaps) Close();
    }
}

/// <summary>One prize.</summary>
public class Gacha_ActionRewardItemPanel : PrizePopup
{
    public WebTextureImage itemImage;
    public Button skipButton;
    public Image newFlag, bodyTypeImage;
    public Label nameText, categoryText, progressText, progressNameText;
    public Node starsGroup;
    public RichLabel tipText;

    /// <summary>How far the outfit is that the prize belongs to.</summary>
    public SceneObject collectProgressBar;

    public Slider progressBar;

    public override void OnLoad(object? data)
    {
        skipButton.Clicked.Add(CloseByTap);
        if (data is not GachaDoData { gachaItem: { itemVo: { } item } prize } drawn) return;

        itemImage.SetTexture(prize.picture);
        GachaLook.Show(item, nameText, categoryText, newFlag, bodyTypeImage, starsGroup, bodyTypeStyle: 0);
        var suit = drawn.bodySuit;
        tipText.Object.Active = item.isOwn;
        collectProgressBar.Active = !item.isOwn && suit?.progress is [_, > 0, ..];
        if (item.isOwn)
        {
            tipText.Text = Locale.GetText(LocaleKey.Gacha_ActionRewardItemPanel_OnLoad_tipText_text,
                Currency.GetCorrectIcon((CurrencyType)prize.currencyType), prize.currencyValue);
        }
        else if (collectProgressBar.Active)
        {
            progressNameText.Text = suit!.displayName ?? "";
            GachaLook.ShowProgress(suit, progressText, progressBar);
        }
    }
}

/// <summary>All prizes of a draw.</summary>
public class Gacha_ActionRewardAllPanel : PrizePopup
{
    /// <summary>As many places as a draw can fill.</summary>
    public Node rewardItemsGroup;

    /// <summary>One ground for each number of stars.</summary>
    public Node rarityBackgrounds;

    public Button clickBg;
    public RichLabel moneyTipText;

    public override void OnLoad(object? data)
    {
        clickBg.Clicked.Add(CloseByTap);
        if (data is not List<GachaDoData> prizes) return;

        var (sum, currency) = (0, CurrencyType.NONE);
        for (var i = 0; i < rewardItemsGroup.Count; i++)
        {
            var place = rewardItemsGroup.Child(i);
            var item = prizes.ElementAtOrDefault(i)?.gachaItem;
            place.Object.Active = item?.itemVo != null;
            if (item?.itemVo == null) continue;
            place.Get<GachaActionRewardItemCell>()!.SetCell(item.itemVo, GetRarityBackground(item.itemVo.rarity));
            sum += item.currencyValue;
            currency = (CurrencyType)item.currencyType;
        }

        moneyTipText.Object.Active = sum > 0;
        moneyTipText.Text = Locale.GetText(LocaleKey.Gacha_ActionRewardAllPanel_OnLoad_moneyTipText_text,
            Currency.GetCorrectIcon(currency), sum);
    }

    public Node GetRarityBackground(int rarity) =>
        rarityBackgrounds.Child(Math.Clamp(rarity, 1, rarityBackgrounds.Count) - 1);
}

/// <summary>One of several prizes.</summary>
public class GachaActionRewardItemCell : Component
{
    public Label nameText, categoryText;
    public WebTextureImage itemImage;
    public Image newFlag, bodyTypeImage;
    public Node starsGroup;

    public void SetCell(ItemVo item, Node ground)
    {
        var copy = Copy(ground, Node);
        copy.Object.Active = true;
        copy.SiblingIndex = 0;
        itemImage.SetTexture(item.thumbnail);
        GachaLook.Show(item, nameText, categoryText, newFlag, bodyTypeImage, starsGroup, bodyTypeStyle: 1);
    }
}

/// <summary>An outfit that the last prize has completed. It closes by itself.</summary>
public class BodySuitCollectedPanel : BasePopupPanel
{
    const double ShownSeconds = 2;

    public WebTextureImage itemImage;
    public Label nameText;
    public Node starsGroup;

    public override void OnLoad(object? data)
    {
        if (data is BodySuitData suit)
        {
            itemImage.SetTexture(suit.cover);
            nameText.Text = suit.displayName ?? "";
            GachaLook.ShowStars(starsGroup, suit.stars);
        }

        CloseLater().Forget();
    }

    async Task CloseLater()
    {
        await Wait.Seconds(ShownSeconds, real: true);
        if (this && !isPopping) Close();
    }
}

/// <summary>What the popups and the overview show alike.</summary>
static class GachaLook
{
    public static void Show(ItemVo item, Label name, Label category, Image newFlag, Image bodyType, Node stars,
        int bodyTypeStyle)
    {
        (name.Text, category.Text) = (item.displayName ?? "", item.thirdCategory ?? "");
        newFlag.Object.Active = !item.isOwn;
        bodyType.Sprite = UIDefaultResources.Instance.GetBodyTypeSprite(item.bodyType, bodyTypeStyle);
        ShowStars(stars, item.rarity);
    }

    public static void ShowStars(Node group, int stars)
    {
        for (var i = 0; i < group.Count; i++) group.Child(i).Object.Active = i < stars;
    }

    public static void ShowProgress(BodySuitData suit, Label text, Slider bar)
    {
        if (suit.progress is not [var collected, var all, ..]) return;
        text.Text = $"{collected}/{all}";
        bar.SetSilently(all > 0 ? (float)collected / all : 0);
    }
}
