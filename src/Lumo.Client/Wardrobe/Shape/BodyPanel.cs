using Lumo.App.Config;
using static Lumo.CameraDirector;

namespace Lumo.App.Panel;

/// <summary>The regions of the body.</summary>
public class BodyPanel : EditorPanel
{
    static readonly string[] PanelName =
        [ScreenName.FullBodyPanel, ScreenName.ShoulderPanel, ScreenName.ChestPanel, ScreenName.WaistPanel,
        ScreenName.HipPanel, ScreenName.ArmPanel, ScreenName.LegPanel];

    /// <summary>One for each region.</summary>
    public Sprite[] femaleSprite, maleSprite;

    public ScrollController scrollPanel;

    protected override CameraStatus? View => CameraStatus.Body;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        var icons = Pinch.GetBodyType() == BodyType.HumanFemale ? femaleSprite : maleSprite;
        RegionCell.Fill(scrollPanel.Content, PanelName, icons);
    }
}
