using System.Text.Json.Nodes;
using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>A list of things to shoot with, which cuts what the server sends into rows.</summary>
public abstract class CreateSourceBase<T> : JsonListDataSource<T, CreateAMD_CommonData[]>, ITabSource where T : class
{
    /// <summary>The height of a row, and how many things stand in it.</summary>
    public int bigCellSize = 220, combineCount = 5;

    public string ListName { get; set; } = "";

    /// <summary>None for what has no place in the list.</summary>
    protected abstract CreateAMD_CommonData? ToAsset(T record);

    protected sealed override UIScrollViewData? PrepareScrollViewData(T data) =>
        ToAsset(data) is { } asset ? new(asset, bigCellSize) : null;

    protected sealed override void ProcessRefreshResultList(List<UIScrollViewData> entries) =>
        CutIntoRows(entries, last: null);

    protected sealed override void ProcessLoadMoreResultList(List<UIScrollViewData> entries) =>
        CutIntoRows(entries, Get<UIScrollView>()!.dataList.LastOrDefault());

    /// <param name="last">The row above; none for the first page.</param>
    protected virtual IEnumerable<UIScrollViewData> Rows(List<CreateAMD_CommonData> assets, UIScrollViewData? last) =>
        assets.Chunk(combineCount).Select(row => new UIScrollViewData(row, bigCellSize));

    /// <summary>The page in an envelope; none when the request has failed.</summary>
    protected static string? PageIn(ResultWithCodeAndData<string> reply) =>
        reply is { Ok: true, data: { } envelope } ? JsonNode.Parse(envelope)?["data"]?.ToJsonString() : null;

    void CutIntoRows(List<UIScrollViewData> entries, UIScrollViewData? last)
    {
        var assets = entries.ConvertAll(entry => (CreateAMD_CommonData)entry.data!);
        lastId = assets.LastOrDefault()?.id ?? -1;
        entries.Clear();
        entries.AddRange(Rows(assets, last));
    }
}
