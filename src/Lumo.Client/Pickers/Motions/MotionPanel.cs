/*
 * Sets up the motion picker as a page. The base class runs the sheet, and this class adds the loop
 * icon and the button group beside it and ties three buttons to popups for which the page makes
 * way. On leaving, the chosen motion is ended unless it is meant to repeat.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.CreatePanel;

/// <summary>Chooses what the own avatar does, and whether it does so again and again.</summary>
public class MotionPanel : CreateBasePanel
{
    public UIScrollView motion_List;
    public Button loopIcon, movementButton, locationButton, combineButton;

    /// <summary>The three buttons that lead on.</summary>
    public RectNode buttonGroup;

    protected override (UIScrollView, string) Kind => (motion_List, CurrentCellData.motion);

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Pieces.Add(loopIcon, UIObjectAnimationHelper.Left);
        Pieces.Add(buttonGroup, UIObjectAnimationHelper.Right);
        LeadsTo(movementButton, ScreenName.MovementPopupPanel, judgesPicture: true);
        LeadsTo(locationButton, ScreenName.LocationPopupPanel, judgesPicture: true);
        // With false the stage keeps the room it has above the sheet, whereas the other two popups
        // get MakeRoomFor(0) first.
        LeadsTo(combineButton, ScreenName.ActionCombinePopupPanel, judgesPicture: false);
    }

    public override void OnExit()
    {
        base.OnExit();
        if (LumoNetworkManager.LoopPreference) return;
        // Without looping, the motion must not outlast the page. An avatar whose IsAnimationCrop
        // is set is left as it is.
        if (CharacterAnimationController.Own.OrNull() is { IsAnimationCrop: false } own) own.EndChosenMotion();
    }

    void LeadsTo(Button button, string popup, bool judgesPicture) =>
        button.Clicked.Add(() => MakeWayFor(popup, judgesPicture));
}
