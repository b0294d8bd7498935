using static Lumo.CameraDirector;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

/// <summary>Proportions, and the pattern of the skin.</summary>
public class FullBodyPanel() : BodyRegionPanel(0, 44, 1, 52, 56, 48, 49, 51)
{
    public PatternChangeButton colorMaskButton;

    protected override CameraStatus? View => CameraStatus.Height;

    protected override void BindCells() => Pinch.RefreshLoadPattern(
        colorMaskButton, ["pid_ColorMask_Texture"], [AssetTypeKey.body], null, PatternChangePanel.OfSkin, false);
}
