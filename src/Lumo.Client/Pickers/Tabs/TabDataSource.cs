using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>The tabs of one category of a picker, which come in one page.</summary>
public class TabDataSource : JsonListDataSource<TabData, TabData>
{
    public int width_size = 204;
    public string the_tabName = "";

    /// <summary>The files of this device cannot be shared, so a room with others does without them.</summary>
    static bool HidesOwnFiles => LumoNetworkManager.Instance.InServiceRoom && !UserRoom.IsWorld;

    protected override async Task<string?> RefreshDataAPICall() =>
        (await HttpManager.Instance.GetCreationTabs(the_tabName)).data;

    protected override UIScrollViewData? PrepareScrollViewData(TabData data)
    {
        var isOwnFiles = data.secondaryCategory == Locale.GetText(LocaleKey.TabDataSource_PrepareScrollViewData);
        return isOwnFiles && HidesOwnFiles ? null : new(data, width_size);
    }
}
