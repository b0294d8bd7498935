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

    public void SetData(List<ProduceHeaderModel> data, ProduceOptionType option, Action<ProduceBaseCell> callback) =>
        (_dataModel, _option, this.callback) = (data, option, callback);

    protected override RectNode MakePage(int index) =>
        (_scrollers[index] = Copy(pageTemplate, Rect)).Rect;

    protected override void Fill(int index) => _scrollers[index].SetData(
        _dataModel[index].assetList!.ConvertAll(asset => new ProduceSettingData(asset.iconAddress, asset, _option)), this);

    protected override void OnDestroyed() => Pictures.CleanUp();
}
