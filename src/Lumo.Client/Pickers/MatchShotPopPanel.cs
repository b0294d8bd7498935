/*
 * Gives the room's popup base class the shot list and its tab name, and adds a side button that
 * opens the sight popup.
 */
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

/// <summary>The shots, for a room.</summary>
public class MatchShotPopPanel : ProducePopSubPanel
{
    public UIScrollView shot_List;
    public Button sightButton;

    protected override (UIScrollView, string) Kind => (shot_List, CurrentCellData.shot);

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Pieces.Add(sightButton, UIObjectAnimationHelper.Right);
        sightButton.Clicked.Add(() => OpenToJudge(ScreenName.SightPopupPanel));
    }
}
