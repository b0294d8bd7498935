using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

/// <summary>Chooses how the camera looks and moves.</summary>
public class ShotPanel : CreateBasePanel
{
    public UIScrollView shot_List;

    /// <summary>Leads to the angle of view.</summary>
    public Button sightButton;

    protected override (UIScrollView, string) Kind => (shot_List, CurrentCellData.shot);

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Pieces.Add(sightButton, UIObjectAnimationHelper.Right);
        sightButton.Clicked.Add(PushSightPanel);
    }

    public void PushSightPanel() => MakeWayFor(ScreenName.SightPopupPanel, judgesPicture: true);
}
