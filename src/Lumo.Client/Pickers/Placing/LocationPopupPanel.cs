using Com.Orvin.Protobuf.Common;
using Lumo.App.Produce;
using Lumo.App.Tool;

namespace Lumo.App.Panel;

/// <summary>Buttons that nudge and turn the own avatar, and put it back to the middle of the stage.</summary>
public class LocationPopupPanel : PlacingPopupPanel
{
    const float FadeSeconds = 0.3f;

    public Button resetButton;
    public LocationOperateGroup locationOperateGroup;
    public UiGroup locationOperateGroupCanvas;

    protected override RectNode? Sheet => null;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Pieces.Add(resetButton, UIObjectAnimationHelper.Right);
        resetButton.Clicked.Add(PutBack);
    }

    public override void OnEnter()
    {
        base.OnEnter();
        locationOperateGroup.RegisterChangeCall(AsyncSimpleMove);
    }

    /// <summary>A button that is still held ends its move.</summary>
    public override void OnBeforeExit() => locationOperateGroup.RemoveChangeCall();

    public override void StartEnterAnimation()
    {
        base.StartEnterAnimation();
        locationOperateGroupCanvas.Alpha = 0;
        locationOperateGroupCanvas.FadeTo(1, FadeSeconds);
    }

    public override void PlaySelfExitAnimation(bool isPop)
    {
        locationOperateGroupCanvas.FadeTo(0, FadeSeconds);
        base.PlaySelfExitAnimation(isPop);
    }

    /// <summary>The arrows point the way in the picture, from wherever the camera looks.</summary>
    public void AsyncSimpleMove(LocationChangeData change)
    {
        if (!Avatar) return;
        var view = Maths.FromAngles(new(0, Camera.Main!.Node.Angles.Y, 0));
        Avatar.AsyncSimpleMove(change with { positionOff = Vector3.Transform(change.positionOff, view) });
        Tell(change.status);
    }

    /// <summary>The friends in the room see each step.</summary>
    static void Tell(MoveStatus status)
    {
        if (!RoomManager.Instance.IsFriends) return;
        var (place, angles) = (Avatar!.Node.Position, Avatar.Node.Angles);
        LumoNetworkManager.Instance.Move(place.X, place.Y, place.Z, angles.X, angles.Y, angles.Z, status);
    }

    static void PutBack()
    {
        if (!Avatar) return;
        Avatar.SwitchPhysics(true);
        Avatar.SetPositionAndRotation(GroupOnStage.FindMiddle(), Vector3.Zero, atOnce: true);
        Tell(MoveStatus.ForwardOnly);
    }
}
