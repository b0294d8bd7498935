using static Lumo.Character.CharacterAssetInfoBase.AssetTypeKey;

namespace Lumo.App.Panel;

/// <summary>
/// The shape of the head, and how head and body are drawn. The first three cells are no shapes: they move the drawing.
/// </summary>
public class FaceCustomizePanel() : HeadRegionPanel(
    NoShape, NoShape, NoShape, 0, 2, 1, 3, 4, 5, 18, 17, 16, 14, 15, 6, 9, 8, 7, 13, 11, 10, 12)
{
    const int NoShape = 100;

    public SliderChangeButton rimlightButton, ShaderParamButton, outlineSlider;
    public ColorChangeButton outlineColor;

    protected override void BindCells()
    {
        Move(rimlightButton, "pid_RimLift_float", "pid_RimLift_float");
        Move(ShaderParamButton, "pid_ShadeParam_float", "pid_ShadeParam_float");
        Move(outlineSlider, "pid_HeadOutLine_float", "pid_BodyOutLine_float");
        Pinch.RefreshChangeColor("colorlist_skinline_color", outlineColor, [head, body],
            ["pid_HeadOutLineBaseColor_color", "pid_BodyOutLineBaseColor_color"], false);
    }

    void Move(SliderChangeButton cell, string ofHead, string ofBody) =>
        Pinch.SetShaderSlider(cell, [ofHead, ofBody], [head, body], null, null, OnClickCell);
}
