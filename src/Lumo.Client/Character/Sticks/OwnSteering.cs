using Com.Orvin.Protobuf.Common;
using Lumo.App.Produce;

namespace Lumo.Character;

/// <summary>What a stick does to the own avatar, and what the others hear of it.</summary>
sealed class OwnSteering
{
    bool _refused;

    static CharacterMovementController? Own => CharacterManager.Instance.GetController().OrNull()?.movementController;

    /// <summary>In a cable car, which alone moves the avatar.</summary>
    public static bool Rides => Own.OrNull()?.Hub.interactionController.OrNull()?.IsRiding == true;

    /// <summary>In a cable car nothing comes of the whole push.</summary>
    public void Press()
    {
        if (Own.OrNull() is not { } avatar) return;
        _refused = Rides;
        if (_refused) return;

        avatar.SwitchPhysics(true);
        avatar.IsControlling = true;
        if (avatar.Line is { } line)
        {
            if (!line.IsLedBy(avatar.Hub.UserId)) return;
            line.SendPlaces(MoveStatus.Start);
            line.SetOff();
        }
        else
        {
            avatar.SendPose(avatar.Node.Angles, MoveStatus.Start);
            WorldManager.Instance.SetOff((ulong)avatar.Hub.UserId);
        }

        avatar.Hub.interactionController.OrNull()?.SendCancelReq();
    }

    /// <summary>In every frame of the push; 1 is as far as the stick goes.</summary>
    public void Push(Vector2 amount)
    {
        if (_refused || Own.OrNull() is not { } avatar) return;
        if (avatar.Hub.interactionController.OrNull()?.IsStateSwitch != true) avatar.SetInputs(amount);
    }

    public void Release()
    {
        if (_refused || Own.OrNull() is not { } avatar) return;
        if (avatar.Line == null) avatar.SendPose(avatar.GetTargetRotation(), MoveStatus.End);
        else if (avatar.Line.IsLedBy(avatar.Hub.UserId)) avatar.Line.SendPlaces(MoveStatus.End);
        avatar.SetInputs(Vector2.Zero);
        avatar.IsControlling = false;
    }
}
