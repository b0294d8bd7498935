using Com.Orvin.Protobuf.World;

namespace Lumo.Interaction;

/// <summary>A door that opens for everybody when enough people have come.</summary>
public class InteractionDoorController : GatheringObject
{
    /// <summary>Plays "Door_open" and "Door_close".</summary>
    public ClipPlayer? animation;

    bool _isOpen;

    protected override InteractiveObjectType Kind => InteractiveObjectType.door;

    protected override string Icon => "door";

    public void OnObjectStatusChange(RoomDoorInfo door)
    {
        TakeCountdown(door.CountdownStartTimestamps, door.CountdownDuration);
        if (door.CountdownDuration > 0) return;
        var opens = door.ViewStatus == ElementViewStatus.DoorOpen;
        if (opens != _isOpen)
        {
            _isOpen = opens;
            animation.OrNull()?.Play(opens ? "Door_open" : "Door_close");
            OpenWayPoint(!opens, !opens);
        }

        if (!opens) ShowJoined(false);
    }

    protected override Task<bool> RequestMsg(UserElementStatus status) =>
        LumoNetworkManager.Instance.InteractDoor(ElementId, interactionObjectID, status);
}
