using static Lumo.CameraDirector;

namespace Lumo.App.Panel;

/// <summary>Ready-made shapes for one region of the body.</summary>
public class BodySecondPanel : RegionPresetPanel
{
    public Button custBodyBtn;

    protected override Button FineTune => custBodyBtn;

    protected override CameraStatus? View =>
        Region == ScreenName.FullBodyPanel ? CameraStatus.Height : CameraStatus.Body;

    protected override string? PresetListOf(string? region) => region switch
    {
        ScreenName.FullBodyPanel => "presetlist_fullbody",
        ScreenName.ShoulderPanel => "presetlist_shoulder",
        ScreenName.ChestPanel => "presetlist_chest",
        ScreenName.WaistPanel => "presetlist_waist",
        ScreenName.HipPanel => "presetlist_hip",
        ScreenName.ArmPanel => "presetlist_arm",
        ScreenName.LegPanel => "presetlist_leg",
        _ => null,
    };
}
