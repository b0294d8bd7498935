using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.Character;
using Lumo.Interaction;

namespace Lumo.App.Produce;

/// <summary>Somebody who is on the map; the user too.</summary>
public class LocalPlayerData(PlayerInfo info)
{
    /// <summary>The server's record. Its place and angle follow the player.</summary>
    public PlayerInfo playerInfo = info;

    /// <summary>Events, in the order in which the player came into them. Some may be over already.</summary>
    public readonly List<ulong> participationActions = [];

    /// <summary>What the player does alone is done again and again.</summary>
    public bool repeatsActions;

    public bool isMoving;
    public MoveStatus moveStatus;

    /// <summary>Element and seat; none while the player sits nowhere.</summary>
    public ulong[]? ElementAndSeat;

    /// <summary>Sat there before the user came, who must not see the player sit down.</summary>
    public bool hasSatDown;

    /// <summary>What the user walks to by itself, and what happens on arriving.</summary>
    public InteractionBaseController? pathfindTarget;

    public Action? onFinishPathFind;

    public Vector3 Position => Vector(playerInfo.Location);

    /// <summary>At once to where the player is.</summary>
    public void Place(LumoCharaCon avatar) =>
        avatar.movementController!.SetPositionAndRotation(Position, Vector(playerInfo.Angle), true);

    public void SetMoveState(MoveStatus status)
    {
        if (status is not (MoveStatus.Start or MoveStatus.Moving or MoveStatus.End)) return;
        DropWalk();
        isMoving = status != MoveStatus.End;
    }

    public void DropWalk() => (pathfindTarget, onFinishPathFind) = (null, null);

    public bool SitsOn(ulong elementId) => ElementAndSeat?[0] == elementId;

    static Vector3 Vector(IReadOnlyList<float> numbers) =>
        numbers is [var x, var y, var z, ..] ? new Vector3(x, y, z) : Vector3.Zero;
}
