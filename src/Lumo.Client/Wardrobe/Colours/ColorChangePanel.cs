/*
 * Offers two groups of cells, the recently mixed colours kept on the device and the presets loaded
 * from the server, and applies the chosen one to the avatar. BindCells fills the recent cells,
 * while LoadColorList adds the presets whenever they arrive. Both end with MarkCurrent, because
 * either may finish last. Colours pass through Seen before they are shown or compared, so alpha
 * counts only where it can be chosen.
 */
using ColorUtility = Lumo.Character.ColorUtility;

namespace Lumo.App.Panel;

/// <summary>Colours something on the avatar, with what was mixed last or from the server's list.</summary>
public partial class ColorChangePanel : EditorPanel
{
    const float ToastSeconds = 3;

    public Button colorPickerButton;

    /// <summary>Away while nothing was mixed.</summary>
    public SceneObject recent;

    public ColorChangeCell[] recentCells = [];
    public RectNode scrollPanelContent;
    public ColorChangeCell colorChangeCellTemplate;
    public RetryPanel listError;

    readonly List<ColorChangeCell> _presets = [];
    ColorChangePanelData? _choice;

    /// <summary>
    /// Hidden recent cells may hold old colours and must not be matched. Recent ones come first, so
    /// they win over a preset of the same colour.
    /// </summary>
    IEnumerable<ColorChangeCell> colorCells => recentCells.Where(cell => cell.Object.Active).Concat(_presets);

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        _choice = data as ColorChangePanelData;
        if (_choice == null) return;
        Opens(colorPickerButton, ScreenName.ColorPickerPanel, () => _choice);
        LoadColorList(_choice).Forget();
    }

    // Also on the way back from mixing.
    protected override void BindCells()
    {
        if (_choice == null) return;
        var colors = ColorConfigManager.Instance.GetCustomColor(_choice.colorListName);
        var shines = ColorConfigManager.Instance.GetSpecularCustomColor(_choice.specularColorListName);
        recent.Active = colors.Count > 0;
        foreach (var (i, cell) in recentCells.Index())
        {
            cell.Object.Active = i < colors.Count;
            // Shines pair with colours by position: with three colours and one shine, only the
            // newest colour carries it.
            if (i < colors.Count) cell.Init(Seen(colors[i]), i < shines.Count ? Seen(shines[i]) : null, Choose);
        }

        MarkCurrent();
    }

    async Task LoadColorList(ColorChangePanelData data)
    {
        listError.Wait();
        var texts = await Pinch.GetColorList(data.colorListName);
        // The panel may have been destroyed while the list was loading.
        if (!this) return;
        // Null and an empty list both count as failure and bring up the retry.
        listError.Object.Active = texts is not { Count: > 0 };
        if (listError.Object.Active)
        {
            listError.Init(retry: () => LoadColorList(data).Forget());
            Dialogs.Toast(LumoNetError.ConnectionUnstable, ToastSeconds);
        }

        // A retry is offered only after a load that gave no texts, so presets are not added twice.
        // Texts that are not colours are skipped.
        foreach (var text in texts ?? [])
        {
            if (!ColorUtility.GetColorFromValue(text, out var color)) continue;
            var cell = Copy(colorChangeCellTemplate, scrollPanelContent);
            cell.Init(Seen(color), null, Choose);
            _presets.Add(cell);
        }

        MarkCurrent();
    }

    void MarkCurrent()
    {
        var (color, shine) = (HexOf(_choice!.GetAssetColor()), HexOf(_choice.GetAssetColor(isSpecular: true)));
        // A cell without a shine matches on colour alone; one with a shine needs both to agree.
        // Without a match, null clears all marks.
        Mark(colorCells.FirstOrDefault(
            cell => HexOf(cell.color) == color && (cell.shine == null || HexOf(cell.shine) == shine)));
    }

    void Mark(ColorChangeCell? chosen)
    {
        foreach (var cell in colorCells) cell.selected = cell == chosen;
    }

    void Choose(ColorChangeCell cell)
    {
        Mark(cell);
        _choice!.DoChangeColorProperty(cell.color).Forget();
        // A preset has no shine, so choosing one leaves the shine on the avatar as it is.
        if (cell.shine is { } shine) _choice.DoChangeColorProperty(shine, isSpecular: true).Forget();
    }

    /// <summary>
    /// Comparing as text ignores differences too small for the hex digits. Without showAlpha, a
    /// half-clear colour on the avatar still matches its opaque cell.
    /// </summary>
    string? HexOf(Color? color) => color == null ? null : Seen(color.Value).ToHex();

    /// <summary>Opaque, unless the transparency can be chosen.</summary>
    Color Seen(Color color) => _choice!.showAlpha ? color : color with { A = 1 };
}
