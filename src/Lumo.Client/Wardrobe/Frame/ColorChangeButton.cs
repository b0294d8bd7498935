using Lumo.Character;
using static Lumo.App.Panel.ColorChangePanel;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

/// <summary>A cell that shows a colour of the avatar, perhaps with its shine, and opens the list of colours.</summary>
public class ColorChangeButton : EditorCell
{
    public Image colormark, specular;
    public RichLabel colorText;

    /// <summary>The chooser gets this very record; none before the first binding.</summary>
    public ColorChangePanelData? data { get; private set; }

    protected override RectNode Picture => colormark.Rect;

    protected override TextGraphic Caption => colorText;

    /// <param name="presetListName">None: the list that the properties name.</param>
    /// <param name="controller">Wears the parts.</param>
    /// <param name="parts">One for each property id; those that are missing are left out.</param>
    /// <param name="propertyIds">What the cell colours.</param>
    /// <param name="showAlpha">The colour may be transparent.</param>
    /// <param name="callback">Told of every colour that was chosen, not of the binding.</param>
    /// <param name="specularIds">By position, the shine that belongs to a property id.</param>
    public void SetData(
        string? presetListName, CharacterAssetController? controller, CharacterAssetInfoBase?[]? parts,
        string[]? propertyIds, bool showAlpha, ColorChangeCallback? callback = null, string[]? specularIds = null)
    {
        var bound = new List<BoundProperty>();
        if (!controller || parts == null || parts.Length != propertyIds?.Length) return;
        if (!BoundProperty.Find(parts, propertyIds, AssetConfigInfoType.type_color, bound)) return;

        var record = new ColorChangePanelData
        {
            showAlpha = showAlpha, characterAssetController = controller, callback = callback,
            entries = new AssetColorPropertyEntry[bound.Count],
        };
        for (var i = 0; i < bound.Count; i++)
        {
            var (part, info, position, rank) = bound[i];
            if (record.value == "") record.value = BoundProperty.ValueOf(controller, part, info);
            if (!string.IsNullOrEmpty(info.rangeList)) record.colorListName = info.rangeList;
            var shineId = specularIds?.ElementAtOrDefault(position);
            var shine = part.FindConfigInfoEntriesById(shineId)?.ElementAtOrDefault(rank);
            if (shine != null) TakeShine(record, part, shine);
            record.entries[i] = new() { assetInfo = part, key = info.key, specularKey = shine?.key ?? "" };
        }

        if (!string.IsNullOrEmpty(presetListName)) record.colorListName = presetListName;
        data = record;
        RefreshColor(record.specularValue != "");
    }

    public void RefreshColor(bool isSpecular)
    {
        if (data == null) return;
        Paint(colormark, data.value);
        if (!specular) return;
        if (isSpecular) Paint(specular, data.specularValue);
        else specular.Object.Active = false;
    }

    public void OnClick()
    {
        if (data != null) UIPanelManager.Instance.PushPanel(ScreenName.ColorChangePanel, data);
    }

    protected override void OnCreated() => Get<Button>()!.Clicked.Add(OnClick);

    static void TakeShine(ColorChangePanelData record, CharacterAssetInfoBase part, AssetConfigInfoEntry shine)
    {
        if (record.specularValue == "")
            record.specularValue = BoundProperty.ValueOf(record.characterAssetController, part, shine);
        if (record.specularColorListName == "") record.specularColorListName = shine.rangeList ?? "";
    }

    void Paint(Image swatch, string value)
    {
        if (Character.ColorUtility.GetColorFromValue(value, out var color))
            swatch.Color = data!.showAlpha ? color : color with { A = 1 };
    }
}
