using System.Text.Json.Nodes;
using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>Pages through a list of music; that of this device comes in one page.</summary>
public class MusicDataSource : JsonListDataSource<MusicData, CreateAMD_CommonData[]>, ITabSource
{
    const string OfThisDevice = "musiclist_local";
    const int PageSize = 20, RowHeight = 207;

    public string ListName { get; set; } = "";

    protected override async Task<string?> RefreshDataAPICall() =>
        ListName == OfThisDevice ? JsonText.Write(await OwnMusic.Find()) : await Page(1);

    protected override Task<string?> LoadMoreDataAPICall(int page, long lastId) =>
        ListName == OfThisDevice ? Task.FromResult<string?>("[]") : Page(page);

    protected override UIScrollViewData PrepareScrollViewData(MusicData data) => 
        new(new[] { data.ToAsset() }, RowHeight);

    async Task<string?> Page(int number)
    {
        var reply = await HttpManager.Instance.CreatePanelMusic(ListName, number, PageSize);
        return reply is { Ok: true, data: { } envelope } ? JsonNode.Parse(envelope)?["data"]?.ToJsonString() : null;
    }
}
