/*
 * Connects world notifications with the avatars of other people. Arrivals and departures go to
 * PlayerLoadMediator. A move goes first into the world model and then to the avatar, if there is
 * one.
 */
using Com.Orvin.Protobuf.World;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

/// <summary>Keeps the avatars of the others where they are in their own programs.</summary>
[RequireCommand(typeof(PlayerInfoChangePushCommand))]
[RequireCommand(typeof(PlayerListChangePushCommand))]
[RequireCommand(typeof(PlayerMovePushCommand))]
[RequireCommand(typeof(PlayerFaceCatchPushCommand))]
[RequireProxy(typeof(ActionStatusPushProxy))]
public class WorldPlayerModule : ControllerModule
{
    /// <summary>Carries every move into the world model.</summary>
    readonly PlayerInfo _updatePlayer = new();

    /// <summary>
    /// Loading runs on without being awaited, so a departure or moves can come before it ends.
    /// </summary>
    [ReceiveNoti(LumoNotification.PLAYER_IN)]
    protected static void OnPlayerJoinIn(PlayerInfo player) => PlayerLoadMediator.PlayerIn(player).Forget();

    [ReceiveNoti(LumoNotification.PLAYER_OUT)]
    protected static void OnPlayerLeaveOut(long userId) => PlayerLoadMediator.PlayerOut(userId);

    [ReceiveNoti(LumoNotification.PLAYER_MOVE)]
    protected void OnPlayerMove(MovePushReq move)
    {
        var userId = (long)move.SenderId;
        // The own avatar is not moved by the server's echo. Location and angle must have exactly
        // three numbers, on which the indexing below relies.
        if (userId == CharacterManager.OwnId || move is not { Location: [_, _, _], Angle: [_, _, _] }) return;
        _updatePlayer.Id = move.SenderId;
        // The same object serves for each move, and AddRange appends: without clearing, a second
        // move would leave six numbers. Whoever keeps a reference sees it change with the next
        // move.
        _updatePlayer.Location.Clear();
        _updatePlayer.Location.AddRange(move.Location);
        _updatePlayer.Angle.Clear();
        _updatePlayer.Angle.AddRange(move.Angle);
        // Done even while the avatar is missing, because PlayerLoadMediator places a newly made
        // avatar by this record.
        WorldManager.Instance.MovePlayer(_updatePlayer, move.MoveStatus);
        CharacterManager.Instance.GetController(userId).OrNull()?.movementController.OrNull()?.ControlNetworkCharacter(new()
        {
            Position = new(move.Location[0], move.Location[1], move.Location[2]),
            Angle = new(move.Angle[0], move.Angle[1], move.Angle[2]),
            MoveStatus = move.MoveStatus,
        });
    }
}
