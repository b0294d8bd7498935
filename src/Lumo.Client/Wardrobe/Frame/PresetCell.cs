using Lumo.App.Config;
using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>A ready-made look in a list of them.</summary>
public class PresetCell : ListCell
{
    public RawImageControl image;
    public Image checkmark, genderIcon;
    public RichLabel displayText;
    public Sprite maleIcon, neutralIcon, femaleIcon;

    AssetMetaData? _preset;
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

    /// <param name="preset">What it offers.</param>
    /// <param name="showBodyType">With a mark that tells for whom it is made.</param>
    /// <param name="pictures">Loads its picture.</param>
    /// <param name="choose">Called at a tap.</param>
    public void Init(AssetMetaData preset, bool showBodyType, WebTextureLoader pictures, Action<AssetMetaData> choose)
    {
        (_preset, _choose) = (preset, choose);
        genderIcon.Object.Active = showBodyType;
        genderIcon.Sprite = (BodyType)preset.bodyType switch
        {
            BodyType.HumanMale => maleIcon,
            BodyType.HumanFemale => femaleIcon,
            _ => neutralIcon,
        };
        image.Load(pictures, preset.thumbnail);
        displayText.Text = preset.displayName ?? "";
    }

    protected override void OnCreated() => Get<Button>()!.Clicked.Add(() => _choose?.Invoke(_preset!));
}
