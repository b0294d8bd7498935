using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>The things of a chooser, a page for each category.</summary>
public class ProduceSecondBoxController : CategoryPager
{
    public ProduceSecondScrollController pageTemplate;

    readonly Dictionary<int, ProduceSecondScrollController> _scrollers = [];
    List<ProduceHeaderModel> _dataModel = [];
    ProduceOptionType _option;

    /// <summary>Gets the cell that is tapped.</summary>
    public Action<ProduceBaseCell>? callback { get; private set; }

    public ChooserPictures Pictures { get; } = new();

    /// <summary>Under which the choice is remembered, also for the other pickers of the kind.</summary>
    string ChoiceKey => _option switch
    {
        ProduceOptionType.actions => CurrentCellData.motion,
        ProduceOptionType.camera => CurrentCellData.shot,
        ProduceOptionType.effect => CurrentCellData.effect,
        ProduceOptionType.music => CurrentCellData.music,
        _ => CurrentCellData.background
    };

    public void SetData(List<ProduceHeaderModel> data, ProduceOptionType option, Action<ProduceBaseCell> callback) =>
        (_dataModel, _option, this.callback) = (data, option, callback);

    public bool IsChosen(ProduceSettingData data) =>
        CurrentCellData.Instance.GetCurrent(KeyOf(data.assetData)) == (long)data.assetData.id;

    public void Choose(ProduceAssetModel asset)
    {
        CurrentCellData.Instance.SetCurrent(KeyOf(asset), (long)asset.id, asset.assetName ?? "");
        foreach (var page in _scrollers.Values) page.RefreshMarks();
    }

    string KeyOf(ProduceAssetModel asset) => CurrentCellData.KeyOf(ChoiceKey, asset.assetType);

    protected override RectNode MakePage(int index) =>
        (_scrollers[index] = Copy(pageTemplate, Rect)).Rect;

    protected override void Fill(int index) => _scrollers[index].SetData(
        _dataModel[index].assetList!.ConvertAll(asset => new ProduceSettingData(asset.iconAddress, asset, _option)), this);

    protected override void OnDestroyed() => Pictures.CleanUp();
}
