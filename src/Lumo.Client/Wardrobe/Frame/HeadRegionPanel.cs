using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

/// <summary>An editor for one region of the head: sliders for its shape, and cells for the look of the skin.</summary>
/// <param name="indexArray">The head's sliders that the cells move, from top to bottom.</param>
public abstract class HeadRegionPanel(params int[] indexArray) : CellPanel
{
    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        foreach (var (cell, index) in Cells.Zip(indexArray))
            Pinch.SetNormalSlider(cell, new SliderValueChangerHeadParam(), index, OnClickCell);
    }

    /// <summary>One pattern for all these properties of the head.</summary>
    /// <param name="none">It may be taken off.</param>
    protected static void Bind(
        PatternChangeButton cell, string list, bool none, string[] ids, PatternChangeCallback? callback = null) =>
        Pinch.RefreshLoadPattern(cell, ids, OfHead(ids), callback, "patternlist_cn_" + list, none);

    /// <summary>One colour for all these properties of the head.</summary>
    /// <param name="alpha">It may be transparent.</param>
    protected static void Bind(ColorChangeButton cell, string list, bool alpha, params string[] ids) =>
        Pinch.RefreshChangeColor("colorlist_" + list, cell, OfHead(ids), ids, alpha);

    protected static void Bind(ToggleChangeButton cell, ToggleCallBack callback, params string[] ids) =>
        Pinch.SetToggleData(AssetTypeKey.head, cell, ids, "1", callback);

    /// <summary>One number for all these properties of the head.</summary>
    protected void Bind(
        SliderChangeButton cell, string[] ids, SliderValueChangerShaderParam.FloatValueModifier?[]? modifiers = null) =>
        Pinch.SetShaderSlider(cell, ids, OfHead(ids), modifiers, null, OnClickCell);

    static AssetTypeKey[] OfHead(string[] ids) => Array.ConvertAll(ids, _ => AssetTypeKey.head);
}
