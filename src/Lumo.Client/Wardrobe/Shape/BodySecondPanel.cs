using static Lumo.CameraDirector;

namespace Lumo.App.Panel;

/// <summary>Ready-made shapes for one region of the body.</summary>
public class BodySecondPanel : RegionPresetPanel
{
    public Button custBodyBtn;

    protected override Button FineTune => custBodyBtn;

    protected override CameraStatus? View => Region == "FullBodyPanel" ? CameraStatus.Height : CameraStatus.Body;

    protected override string? PresetListOf(string? region) => region switch
    {
        "FullBodyPanel" => "presetlist_fullbody",
        "ShoulderPanel" => "presetlist_shoulder",
        "ChestPanel" => "presetlist_chest",
        "WaistPanel" => "presetlist_waist",
        "HipPanel" => "presetlist_hip",
        "ArmPanel" => "presetlist_arm",
        "LegPanel" => "presetlist_leg",
        _ => null,
    };
}
