/*
 * Shows what a pool can bring as a list of entries, each with its pieces. OnLoad takes the pool
 * and starts Refresh, which asks the server for the overview and copies one GachaRewardDetailItem
 * per entry; SetItemData there copies one BodySuitItemCell per piece. The address of the rules
 * comes with the same reply, so the info button does nothing until then, or when the reply has
 * none.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App.Gacha;

/// <summary>Everything that can be drawn from a pool, and how much of it the user has.</summary>
public class Gacha_RewardDetailPanel : BasePanel
{
    public Button infoButton;
    public Node rewardDetailItemGroup;
    public GachaRewardDetailItem rewardDetailItemPrefab;

    GachaPoolData? _poolData;
    string _infoUrl = "";

    public override void OnLoad(object? data)
    {
        _poolData = data as GachaPoolData;
        infoButton.Clicked.Add(() =>
        {
            if (_infoUrl != "") WebViewPanel.PushPanel(_infoUrl);
        });
        Refresh().Forget();
    }

    public async Task<bool> Refresh()
    {
        if (_poolData == null) return false;
        var reply = await Dialogs.WhileLoading(HttpManager.Instance.GetGachaPoolRewardInfo(_poolData.id));
        // The panel may have been closed or hidden during the wait. Leaving here keeps the retry
        // dialog and the new entries from appearing for it.
        if (!this || !Object.ActiveInScene) return true;
        if (reply is not { Ok: true, data: { } overview })
        {
            Dialogs.ShowNetErrorRetryDialog(Refresh, Panels.PopPanel);
            return false;
        }

        _infoUrl = overview.gachaRuleUrl ?? "";
        // The group is not emptied first. A failed try has returned above before copying anything,
        // so trying again does not double the entries.
        foreach (var entry in overview.gachaRewardDetailList ?? [])
            Copy(rewardDetailItemPrefab, rewardDetailItemGroup).SetItemData(entry);
        return true;
    }
}

/// <summary>An outfit of the overview with its pieces, or the rest.</summary>
public class GachaRewardDetailItem : Component
{
    const string Suit = "0";

    public WebTextureImage itemImage;
    public Label nameText, collectProgressText;
    public Node starsGroup, itemCellListGroup;
    public Image bodyTypeImage;
    public Slider collectProgress;
    public BodySuitItemCell itemCellPrefab;

    public void SetItemData(GachaRewardDetailItemData entry)
    {
        // Only an entry of type "0" that carries an outfit counts as one. For the rest suit is
        // null: stars, body type and progress are hidden, and picture and title come from the
        // entry itself.
        var suit = entry.detailType == Suit ? entry.bodySuitVo : null;
        starsGroup.Object.Active = bodyTypeImage.Object.Active = suit != null;
        collectProgress.Node.Parent!.Object.Active = suit != null;
        itemImage.SetTexture(suit?.cover ?? entry.picture);
        nameText.Text = suit?.displayName ?? entry.title ?? "";
        if (suit != null)
        {
            GachaLook.ShowStars(starsGroup, suit.stars);
            GachaLook.ShowProgress(suit, collectProgressText, collectProgress);
            bodyTypeImage.Sprite = UIDefaultResources.Instance.GetBodyTypeSprite(suit.bodyType, 0);
        }

        itemCellPrefab.Object.Active = false;
        foreach (var item in entry.itemList ?? [])
        {
            var cell = Copy(itemCellPrefab, itemCellListGroup);
            cell.Object.Active = true;
            cell.itemImage.SetTexture(item.thumbnail);
            cell.owned.Active = item.isOwn;
        }
    }
}

/// <summary>One piece of an outfit, with a tick when it is owned.</summary>
public class BodySuitItemCell : Component
{
    public WebTextureImage itemImage;
    public SceneObject owned;
}
