using Lumo.AssetBundles;

namespace Lumo.App.CreatePanel;

/// <summary>A category of a chooser.</summary>
public class ProduceFirstCell : ListCell, IPointerClick
{
    public Label text;
    public Image checkmark;
    public RawImage thumbnail;
    public Color selectColor, deSelectColor;

    ProduceFirstScrollController _strip;
    Texture? _picture;
    string? _dirThumbnail;

    public bool selected
    {
        set
        {
            text.Color = value ? selectColor : deSelectColor;
            checkmark.Color = checkmark.Color with { A = value ? 1 : 0 };
        }
    }

    public void Init(ProduceHeaderModel data, bool isChosen, ProduceFirstScrollController strip)
    {
        (_strip, text.Text, selected) = (strip, data.dirName ?? "", isChosen);
        if (_dirThumbnail != data.dirThumbnail) ShowThumbnail(_dirThumbnail = data.dirThumbnail).Forget();
    }

    public override void RefreshCellView() => selected = DataIndex == _strip.currentCell;

    public void OnPointerClick(PointerEvent e) => _strip.Choose(DataIndex);

    protected override void OnDestroyed() => AssetManager.Instance.DestroyInstance(_picture);

    async Task ShowThumbnail(string? name)
    {
        thumbnail.Object.Active = false;
        AssetManager.Instance.DestroyInstance(_picture);
        _picture = null;
        if (string.IsNullOrEmpty(name)) return;

        var picture = (await AssetManager.Instance.LoadAssetAsync<Texture>(name, AssetLoadMode.Silent)).asset;
        if (!this || _dirThumbnail != name)
        {
            AssetManager.Instance.DestroyInstance(picture);
            return;
        }

        thumbnail.Texture = _picture = picture;
        thumbnail.Object.Active = picture;
    }
}
