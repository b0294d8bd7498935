using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>
/// The things of one part of the mall, by its names; without a filter all of them, and the lucky draws first.
/// </summary>
public class ShopFilteredItemDataSource : ShopItemDataSource
{
    const int Everybody = -1, LoadAhead = 6;
    const float ToastSeconds = 3;

    public int pageSize = 10;

    /// <summary>1 female, 2 male.</summary>
    public int applyGender = Everybody;

    public string primaryCategory = "", secondCategory = "", thirdCategory = "";

    /// <summary>Optional: keeps fingers off while the first page loads.</summary>
    public SceneObject? interactionDisabler;

    string? _lastVirtualCode;

    bool IsUnfiltered => applyGender == Everybody && secondCategory == "";

    protected override async Task<List<ShopElementData>?> RefreshDataAPICall()
    {
        Get<UIScrollView>()!.autoLoadingDeltaPosition = LoadAhead;
        interactionDisabler.OrNull()?.Active = true;
        _lastVirtualCode = null;
        var draws = IsUnfiltered ? HttpManager.Instance.GetGachaEntrances() : null;
        var page = await Fetch(1);
        if (page != null && draws != null) page.InsertRange(0, DrawsOf((await draws).data));
        interactionDisabler.OrNull()?.Active = false;
        return page;
    }

    protected override Task<List<ShopElementData>?> LoadMoreDataAPICall(int page, long lastId) => Fetch(page);

    static IEnumerable<ShopElementData> DrawsOf(List<ShopGachaEntranceData>? draws) =>
        (draws ?? []).Select(draw => new ShopElementData { type = ShopElementData.ElementType_Gacha, gacha = draw });

    async Task<List<ShopElementData>?> Fetch(int page)
    {
        var reply = await HttpManager.Instance.GetShopElementList(
            page, _lastVirtualCode, pageSize, applyGender, primaryCategory, secondCategory, thirdCategory);
        if (reply is not { Ok: true, data: { } found })
        {
            if (reply.IsRefused) UIDialogManager.Instance.Toast(reply.error, ToastSeconds);
            return null;
        }

        _lastVirtualCode = found.virtualCode;
        return found.elements;
    }
}
