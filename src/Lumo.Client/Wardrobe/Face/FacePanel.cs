using Lumo.App.Config;
using static Lumo.CameraDirector;

namespace Lumo.App.Panel;

/// <summary>The regions of the head, hair and make-up among them.</summary>
public class FacePanel : EditorPanel
{
    static readonly string[] PanelName =
    [
        ScreenName.HairCustomizePanel, ScreenName.FaceCustomizePanel, ScreenName.EyelidCustomizePanel,
        ScreenName.EyeCustomizePanel,
        ScreenName.EyebrowCustomizePanel, ScreenName.NoseCutomizePanel, ScreenName.EarCustomizePanel,
        ScreenName.MouthCustomizePanel,
        ScreenName.MakeUpCustomizePanel,
    ];

    public ScrollController scrollPanel;
    public Sprite femaleHair, maleHair;

    protected override CameraStatus? View => CameraStatus.Face;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        var hair = Pinch.GetBodyType() == BodyType.HumanFemale ? femaleHair : maleHair;
        RegionCell.Fill(scrollPanel.Content, PanelName, [hair]);
    }
}
