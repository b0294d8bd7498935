/*
 * Fetches the user's outfits from the server in pages and turns each into a list entry whose
 * height fits its name. A refresh asks from id 0, a further page from the id of the last outfit
 * received, which KeepCursor stores in lastId. The toggle and body type are read anew for each
 * request, so a change of either needs a refresh.
 */
using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>Pages through the user's outfits. Before them stands an entry without data, which saves one more.</summary>
public class CustomizeSuitDataSource : JsonListDataSource<CustomizeSuitData, CustomizeSuitSingleInstanced>
{
    const int PageSize = 20;

    /// <summary>Measures the names.</summary>
    public RichLabel SetSizeText;

    /// <summary>As high as an outfit without its name.</summary>
    public RectNode BaseCell;

    static CustomizeSuitDataManager Outfits => CustomizeSuitDataManager.Instance;

    public UIScrollViewData CreateUIScrollViewData(CustomizeSuitData outfit) =>
        new(Outfits.UpdateData(CustomizeSuitDataForUpdate.From(outfit)), GetCellHeight(outfit.name));

    public int GetCellHeight(string? name)
    {
        SetSizeText.Text = name ?? "";
        // Rounded up so that the name is not cut off: a base of 180 and a text of 24.3 give 205.
        return (int)MathF.Ceiling(BaseCell.Area.Height + SetSizeText.PreferredHeight);
    }

    protected override Task<string?> RefreshDataAPICall() => Fetch(0);

    /// <summary>
    /// Paging goes by id, not by page number; a negative id becomes 0 and asks from the start.
    /// </summary>
    protected override Task<string?> LoadMoreDataAPICall(int page, long lastId) => Fetch(Math.Max(0, lastId));

    protected override UIScrollViewData PrepareScrollViewData(CustomizeSuitData data) => CreateUIScrollViewData(data);

    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries)
    {
        KeepCursor(entries);
        entries.Insert(0, new(null, GetCellHeight(Locale.GetText("CustomizeSuitAddCell/Template/save"))));
    }

    protected override void ProcessLoadMoreResultList(List<UIScrollViewData> entries)
    {
        // What the server names again has moved down.
        Get<UIScrollView>()!.dataList.RemoveAll(known => entries.Exists(entry => entry.data == known.data));
        KeepCursor(entries);
    }

    async Task<string?> Fetch(long lastId)
    {
        var editors = PinchDataManager.Instance;
        var showAll = editors.isOpenNormalGenderToggle ? 1 : 0;
        return (await HttpManager.Instance.GetUserSuitList(PageSize, lastId, showAll, (int)editors.GetBodyType())).data;
    }

    /// <summary>
    /// An empty page leaves the cursor where it was.
    /// </summary>
    void KeepCursor(List<UIScrollViewData> entries) =>
        lastId = entries is [.., { data: CustomizeSuitSingleInstanced last }] ? last.ID : lastId;
}
