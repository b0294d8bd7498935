using Lumo.App.Config;
using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>A part, a pattern or a ready-made look in a list of them.</summary>
public abstract class AssetMetaCell : ListCell
{
    public RawImageControl image;
    public Image checkmark, genderIcon;
    public RichLabel displayText;
    public Sprite maleIcon, neutralIcon, femaleIcon;

    AssetMetaData? _asset;
    Action<AssetMetaData>? _choose;

    public bool selected
    {
        get;
        set
        {
            field = value;
            checkmark.Color = Color.White with { A = value ? 1 : 0 };
            displayText.Color = value ? EditorCell.SelectedInk : EditorCell.Ink;
        }
    }

    /// <summary>Stands for an asset without a picture.</summary>
    protected virtual Texture? NoPicture => null;

    /// <param name="entry">What it offers.</param>
    /// <param name="showBodyType">With a mark that tells for whom it is made.</param>
    /// <param name="pictures">Loads its picture.</param>
    /// <param name="choose">Called at a tap.</param>
    public void Init(
        AssetMetaCellData entry, bool showBodyType, WebTextureLoader pictures, Action<AssetMetaData> choose)
    {
        var asset = entry.data;
        (_asset, _choose) = (asset, choose);
        genderIcon.Object.Active = showBodyType;
        genderIcon.Sprite = (BodyType)asset.bodyType switch
        {
            BodyType.HumanMale => maleIcon,
            BodyType.HumanFemale => femaleIcon,
            _ => neutralIcon,
        };
        image.finalAlpha = entry.isHaveEmpty ? AssetThumbnail.EmptyAlpha : 1;
        image.Load(pictures, asset.thumbnail, NoPicture);
        displayText.Text = entry.isHaveDisplayName ? asset.displayName ?? "" : "";
    }

    protected override void OnCreated() => Get<Button>()!.Clicked.Add(() => _choose?.Invoke(_asset!));
}
