namespace Lumo.App.Panel;

public class FaceFirstCell : RegionCell
{
    const string WithoutPresets = "MakeUpCustomizePanel";

    protected override string Screen => cellName == WithoutPresets ? WithoutPresets : "FaceSecondPanel";
}
