/*
 * Feeds a music list with JSON, in pages of 20 from the server or at once from the music folder of
 * this device. ListName decides between the two, for the refresh and for later pages alike.
 */
using Orvin.Framework.Localization.UI;

namespace Lumo.App.CreatePanel;

/// <summary>Pages through a list of music; that of this device comes in one page.</summary>
public class MusicDataSource : CreateSourceBase<MusicData>
{
    const string OfThisDevice = "musiclist_local";
    const int PageSize = 20;

    public MusicDataSource() => (bigCellSize, combineCount) = (207, 1);

    protected override async Task<string?> RefreshDataAPICall()
    {
        if (ListName != OfThisDevice) return await Page(1);
        // Set before the folder is read, so that an empty result already has the hint that fits
        // it.
        var empty = Get<ListController>()!.emptyInfo.OrNull()?.InChildren<UILocaleText>(inactive: true);
        empty.OrNull()?.LocaleKey = "MusicPanel/Template/noFiles";
        return JsonText.Write(await OwnMusic.GetLocalMusicModel());
    }

    /// <summary>
    /// The refresh has delivered all local files, so a later page is an empty array and adds no
    /// piece twice.
    /// </summary>
    protected override Task<string?> LoadMoreDataAPICall(int page, long lastId) =>
        ListName == OfThisDevice ? Task.FromResult<string?>("[]") : Page(page);

    protected override CreateAMD_CommonData ToAsset(MusicData record) => record.ToAsset();

    async Task<string?> Page(int number) =>
        PageIn(await HttpManager.Instance.CreatePanelMusic(ListName, number, PageSize));
}
