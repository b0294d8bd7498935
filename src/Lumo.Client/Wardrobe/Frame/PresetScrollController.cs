using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>Fills a list of presets, of which the one tapped last is marked.</summary>
public class PresetScrollController : UIScrollViewControllerBase
{
    const int PresetLoadingType = 13;
    const float ToastSeconds = 3;

    public PresetCell presetCell;
    public SceneObject emptyCell, loadingIndicator;

    readonly WebTextureLoader _pictures = new(30);
    UIScrollView _list;
    AssetMetaData? _selected;

    public Action<AssetMetaData>? Chosen { get; set; }

    public override void Init(UIScrollView scrollView)
    {
        _list = scrollView;
        scrollView.onBeforeRefresh = () => Await(true);
        scrollView.onAfterRefresh = () => Await(false);
        scrollView.onRefreshedAndEmptyData = () =>
        {
            Await(false);
            emptyCell.Active = true;
        };
        scrollView.onErrorRefresh = () =>
        {
            Await(false);
            UIDialogManager.Instance.Toast(LumoNetError.ConnectionUnstable, ToastSeconds);
        };
        Get<AssetMetaDataSource>()!.IsHaveDisplayName = true;
    }

    public override ListCell? GetCellForData(object? data) =>
        data is AssetMetaCellData { data.loadingType: PresetLoadingType } ? presetCell : null;

    public override void SetDataForCell(ListCell cell, UIScrollViewData data)
    {
        var (row, preset) = ((PresetCell)cell, ((AssetMetaCellData)data.data!).data);
        row.Init(preset, PinchDataManager.Instance.isOpenNormalGenderToggle, _pictures, Choose);
        row.selected = preset == _selected;
    }

    /// <summary>Loads the first page of a list.</summary>
    public void InitData(string listName)
    {
        Get<AssetMetaDataSource>()!.ListName = listName;
        Refresh();
    }

    public void Refresh() => _list.ReloadWhenFree();

    public int GetScrollerListCont() => _list.GetDatalistCount();

    public void CleanUp() => _pictures.CleanCache();

    protected override void OnDestroyed() => CleanUp();

    void Await(bool loading)
    {
        loadingIndicator.Active = loading;
        emptyCell.Active = false;
    }

    void Choose(AssetMetaData preset)
    {
        _selected = preset;
        _list.RefreshInPlace();
        Chosen?.Invoke(preset);
    }
}
