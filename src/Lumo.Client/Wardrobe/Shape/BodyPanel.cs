using Lumo.App.Config;
using static Lumo.CameraDirector;

namespace Lumo.App.Panel;

/// <summary>The regions of the body.</summary>
public class BodyPanel : EditorPanel
{
    const float BlendSeconds = 0.3f;

    static readonly string[] PanelName =
        ["FullBodyPanel", "ShoulderPanel", "ChestPanel", "WaistPanel", "HipPanel", "ArmPanel", "LegPanel"];

    /// <summary>One for each region.</summary>
    public Sprite[] femaleSprite, maleSprite;

    public ScrollController scrollPanel;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        var icons = Pinch.GetBodyType() == BodyType.HumanFemale ? femaleSprite : maleSprite;
        RegionCell.Fill(scrollPanel.Content, PanelName, icons);
        CameraDirector.Instance.SetCameraStatus(CameraStatus.Body, BlendSeconds);
    }

    public override void OnBeforeEnter()
    {
        base.OnBeforeEnter();

        // The whole body is shown from further away.
        if (CameraDirector.Instance.GetCameraStatus() == CameraStatus.Height)
            CameraDirector.Instance.SetCameraStatus(CameraStatus.Body, BlendSeconds);
    }
}
