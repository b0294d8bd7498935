using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>
/// Pages through one of the server's lists of parts, patterns or presets. It offers what fits the own avatar, or
/// everything while the other body type is shown too.
/// </summary>
public class AssetMetaDataSource : JsonListDataSource<AssetMetaData, AssetMetaCellData>
{
    /// <summary>As high as a row without its name.</summary>
    public RectNode baseCell;

    /// <summary>Measures the names.</summary>
    public RichLabel setSizeText;

    public string ListName { get; set; } = "";

    /// <summary>The list begins with "none".</summary>
    public bool IsHaveEmpty { get; set; }

    /// <summary>Rows show their names, and are as high as those need.</summary>
    public bool IsHaveDisplayName { get; set; }

    /// <summary>Which assets of the list are offered.</summary>
    public Predicate<AssetMetaData> Fits { get; set; } = _ => true;

    int BaseHeight => (int)MathF.Ceiling(baseCell.Area.Height);

    protected override Task<string?> RefreshDataAPICall() => Fetch(1);

    protected override Task<string?> LoadMoreDataAPICall(int page, long lastId) => Fetch(page);

    protected override UIScrollViewData? PrepareScrollViewData(AssetMetaData data) => !Fits(data) ? null :
        new(new AssetMetaCellData { data = data, isHaveDisplayName = IsHaveDisplayName }, HeightWith(data.displayName));

    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries)
    {
        if (!IsHaveEmpty) return;
        var none = new AssetMetaData { displayName = "", assetName = "" };
        entries.Insert(0, new(new AssetMetaCellData { data = none, isHaveEmpty = true }, BaseHeight));
    }

    async Task<string?> Fetch(int page)
    {
        var editors = PinchDataManager.Instance;
        var showAll = editors.isOpenNormalGenderToggle ? 1 : 0;
        return (await HttpManager.Instance.GetAmdAvatarList(showAll, ListName, (int)editors.GetBodyType(), page)).data;
    }

    int HeightWith(string? name)
    {
        if (!IsHaveDisplayName) return BaseHeight;
        setSizeText.Text = name ?? "";
        return (int)MathF.Ceiling(BaseHeight + setSizeText.PreferredHeight);
    }
}
