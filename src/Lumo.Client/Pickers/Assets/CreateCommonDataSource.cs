using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>Pages through a list of things to shoot with, and cuts it into rows.</summary>
public class CreateCommonDataSource : JsonListDataSource<CreateAMD_CommonData, CreateAMD_CommonData[]>, ITabSource
{
    const int PageSize = 25;

    public int bigCellSize = 220, combineCount = 5;

    public string ListName { get; set; } = "";

    protected virtual int FirstPageSize => PageSize;

    /// <summary>The picker's own entry at the head of the list, as JSON with a comma; none for most.</summary>
    protected virtual string? FirstEntry => null;

    protected override async Task<string?> RefreshDataAPICall()
    {
        var reply = await HttpManager.Instance.GetCreationList(ListName, 1, FirstPageSize);
        if (reply is not { Ok: true, data: ['[', ..] page } || FirstEntry is not { } first) return reply.data;

        // The entry ends with a comma, which an empty list must not have.
        return page == "[]" ? $"[{first.TrimEnd(' ', ',')}]" : page.Insert(1, first);
    }

    protected override async Task<string?> LoadMoreDataAPICall(int page, long lastId) =>
        (await HttpManager.Instance.GetCreationList(ListName, page, PageSize, lastId)).data;

    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries) => CutIntoRows(entries);

    protected override void ProcessLoadMoreResultList(List<UIScrollViewData> entries) => CutIntoRows(entries);

    void CutIntoRows(List<UIScrollViewData> entries)
    {
        var assets = entries.ConvertAll(entry => (CreateAMD_CommonData)entry.data!);
        lastId = assets.LastOrDefault()?.id ?? -1;
        entries.Clear();
        entries.AddRange(assets.Chunk(combineCount).Select(row => new UIScrollViewData(row, bigCellSize)));
    }
}
