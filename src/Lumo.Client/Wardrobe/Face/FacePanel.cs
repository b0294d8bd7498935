using Lumo.App.Config;
using static Lumo.CameraDirector;

namespace Lumo.App.Panel;

/// <summary>The regions of the head, hair and make-up among them.</summary>
public class FacePanel : EditorPanel
{
    static readonly string[] PanelName =
    [
        "HairCustomizePanel", "FaceCustomizePanel", "EyelidCustomizePanel", "EyeCustomizePanel",
        "EyebrowCustomizePanel", "NoseCutomizePanel", "EarCustomizePanel", "MouthCustomizePanel",
        "MakeUpCustomizePanel",
    ];

    public ScrollController scrollPanel;
    public Sprite femaleHair, maleHair;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        var hair = Pinch.GetBodyType() == BodyType.HumanFemale ? femaleHair : maleHair;
        RegionCell.Fill(scrollPanel.Content, PanelName, [hair]);
        CameraDirector.Instance.SetCameraStatus(CameraStatus.Face, 0.3f);
    }
}
