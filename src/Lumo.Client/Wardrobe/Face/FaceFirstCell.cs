namespace Lumo.App.Panel;

public class FaceFirstCell : RegionCell
{
    const string WithoutPresets = ScreenName.MakeUpCustomizePanel;

    protected override string Screen => cellName == WithoutPresets ? WithoutPresets : ScreenName.FaceSecondPanel;
}
