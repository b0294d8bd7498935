using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>A stick to walk the own avatar over the stage.</summary>
public class MovementPopupPanel : PlacingPopupPanel
{
    /// <summary>Metres below the stage at which somebody has walked off its edge.</summary>
    const float Fallen = -2;

    public JoyStick joyStick;

    /// <summary>Friends who shoot together can talk meanwhile.</summary>
    public RectNode bottomPanel;

    public SceneObject sendMessageObj;

    protected override RectNode? Sheet => RoomManager.Instance.IsFriends ? bottomPanel : null;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Pieces.Add(joyStick, UIObjectAnimationHelper.Left);
        sendMessageObj.Active = RoomManager.Instance.IsFriends;
    }

    public override void OnBeforeEnter()
    {
        base.OnBeforeEnter();
        JoyStick.CurrentJoyStick = joyStick;
    }

    public override void OnUnload()
    {
        JoyStick.CurrentJoyStick = null;
        BackOnStage();
    }

    protected override void OnFrame() => BackOnStage();

    static void BackOnStage()
    {
        if (Avatar.OrNull() is { } avatar && avatar.Node.Position.Y < Fallen)
            avatar.SetPositionAndRotation(GroupOnStage.FindMiddle(), avatar.Node.Angles, atOnce: true);
    }
}
