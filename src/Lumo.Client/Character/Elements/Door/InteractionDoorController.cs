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

    /// <summary>Whoever is behind it goes up to it from there, instead of through it.</summary>
    public override bool GetTargetPosition(InteractionPlayerController walker)
    {
        var turned = new Vector3(1, 1, -1);
        if (targetPoint && WayTo(targetPoint.LocalPosition * turned) < WayTo(targetPoint.LocalPosition))
        {
            targetPoint.LocalPosition *= turned;
            towardsTarget.OrNull()?.LocalPosition *= turned;
            Get<SphereCollider>().OrNull()?.Center *= turned;
        }

        return base.GetTargetPosition(walker);

        // In metres. Ways lead through doors, so that the one to the other side is longer, also from beside a round house.
        float WayTo(Vector3 place)
        {
            var (length, at) = (0f, walker.Node.Position);
            foreach (var corner in NavMesh.Way(at, Node.PointToWorld(place)))
                (length, at) = (length + Vector3.Distance(at, corner), corner);
            return length;
        }
    }

    protected override Task<bool> RequestMsg(UserElementStatus status) =>
        LumoNetworkManager.Instance.InteractDoor(ElementId, interactionObjectID, status);
}
