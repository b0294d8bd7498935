/*
 * Gives the room's popup base class the motion list and its tab name, and places the loop icon and
 * a group of buttons on either side of the sheet. The movement and location buttons open their
 * popups through OpenToJudge, and the location button is active only in a room of friends.
 */
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

/// <summary>The motions, for a room.</summary>
public class MatchMotionPopPanel : ProducePopSubPanel
{
    public UIScrollView motion_List;
    public Button loopIcon, movementButton, locationButton;
    public RectNode buttonGroup;

    protected override (UIScrollView, string) Kind => (motion_List, CurrentCellData.motion);

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Pieces.Add(loopIcon, UIObjectAnimationHelper.Left);
        Pieces.Add(buttonGroup, UIObjectAnimationHelper.Right);

        // Strangers who were matched each have their place.
        locationButton.Object.Active = RoomManager.Instance.IsFriends;
        movementButton.Clicked.Add(() => OpenToJudge(ScreenName.MovementPopupPanel));
        locationButton.Clicked.Add(() => OpenToJudge(ScreenName.LocationPopupPanel));
    }
}
