using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Google.Protobuf.Collections;
using Lumo.Character;
using Lumo.Interaction;

namespace Lumo.App.Produce;

// Who is on the map, and what they sit on.
public partial class WorldManager
{
    Dictionary<ulong, LocalPlayerData> _curPlayers = [];
    readonly Dictionary<ulong, LocalElementData> _curElements = [];

    /// <summary>The user too.</summary>
    public IReadOnlyCollection<LocalPlayerData> Players => _curPlayers.Values;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    LocalPlayerData? Own => CharacterManager.OwnId is { } own ? GetPlayer((ulong)own) : null;

    /// <summary>Forgets players, things and actions.</summary>
    public void ClearWolrdData()
    {
        _curPlayers.Clear();
        _curElements.Clear();
        _curActions.Clear();
    }

    public LocalPlayerData? GetPlayer(ulong userId) => _curPlayers.GetValueOrDefault(userId);

    public void RebuildPlayers(IReadOnlyList<PlayerInfo> players)
    {
        _curPlayers = [];
        foreach (var player in players) _curPlayers.TryAdd(player.Id, new(player));
        CharacterManager.Instance.DiffCharacters(_curPlayers.Keys, out var gone);
        foreach (var player in players) Network.SendNotification(LumoNotification.PLAYER_IN, player);
        foreach (var userId in gone) Network.SendNotification(LumoNotification.PLAYER_OUT, userId);
    }

    /// <param name="info">For a move: the id and the new place are enough.</param>
    /// <param name="type">What has happened.</param>
    /// <param name="extra">As <see cref="PlayerUpdateType"/> says.</param>
    public void UpdatePlayer(PlayerInfo info, PlayerUpdateType type, object? extra = null)
    {
        switch (type)
        {
            case PlayerUpdateType.add:
                _curPlayers.TryAdd(info.Id, new(info));
                Network.SendNotification(LumoNotification.PLAYER_IN, info);
                break;
            case PlayerUpdateType.move when extra is MoveStatus status:
                MovePlayer(info, status);
                break;
            case PlayerUpdateType.leave or PlayerUpdateType.actionLoop:
                UpdatePlayer(info.Id, type, extra);
                break;
        }
    }

    public void UpdatePlayer(ulong userId, PlayerUpdateType type, object? extra = null)
    {
        if (type == PlayerUpdateType.actionLoop && extra is bool loops)
        {
            // Of somebody who is new here the avatar comes later.
            GetPlayer(userId)?.repeatsActions = loops;
            if (AvatarOf(userId).OrNull() is { } avatar) avatar.interactionController.OrNull()?.SelfIsLoop = loops;
        }
        else if (type == PlayerUpdateType.leave)
        {
            // The others who took part find out when they next look at their actions.
            if (_curPlayers.Remove(userId, out var player))
            {
                foreach (var action in player.participationActions.ConvertAll(GetActionByEventID))
                {
                    if (action?.actionData.SenderId == userId) _curActions.Remove(action.actionData.EventId);
                }
            }

            Network.SendNotification(LumoNotification.PLAYER_OUT, (long)userId);
        }
    }

    public LocalElementData? GetElementData(ulong elementId) => _curElements.GetValueOrDefault(elementId);

    public void RebuildElements(IEnumerable<RoomElementInfo> infos)
    {
        _curElements.Clear();
        foreach (var player in _curPlayers.Values) player.ElementAndSeat = null;
        foreach (var info in infos) UpdateElementData(info);
        foreach (var player in _curPlayers.Values) player.hasSatDown = player.ElementAndSeat != null;
    }

    /// <summary>Who takes a seat ends what they did before.</summary>
    public void UpdateElementData(RoomElementInfo info)
    {
        if (GetElementData(info.Id) is { } known) known.elementInfo = info;
        else _curElements[info.Id] = new(info);
        FreeSeats(info.Id);
        foreach (var seat in info.SeatInfo)
        {
            if (GetPlayer(seat.UserId) is not { } player) continue;
            EndActions(player, action => action.Plays || action.actionData.SenderId == seat.UserId);
            player.ElementAndSeat = [info.Id, seat.SeatId];
        }
    }

    public void RemoveElementData(ulong elementId)
    {
        _curElements.Remove(elementId);
        FreeSeats(elementId);
    }

    /// <summary>
    /// The user begins to walk to something by itself, and stops whatever else it does. Without a target the walk is over.
    /// </summary>
    public void SetPathFind(InteractionBaseController? target, Action? onFinish)
    {
        if (Own is not { } own) return;
        if (!target)
        {
            own.DropWalk();
            return;
        }

        // Else one tap during a ride would throw the user out of it.
        if (CharacterManager.Instance.GetController().OrNull() is { interactionController.IsRiding: true }) return;

        AnnounceWalk(MoveStatus.Start);
        own.pathfindTarget = target;
        own.onFinishPathFind = () =>
        {
            AnnouncePlace(MoveStatus.ForwardOnly);
            own.DropWalk();
            if (CharacterManager.Instance.GetController().OrNull() is { } avatar)
                avatar.interactionController.OrNull()?.UpdateSelfInteraction();
            onFinish?.Invoke();
        };
        EndActions(own, action =>
        {
            if (action.actionData.SenderId == own.playerInfo.Id) return true;
            if (action.Plays) Network.CancelAction(action.actionData.EventId, 0).Forget();
            return action.Plays;
        });
        own.ElementAndSeat = null;
    }

    static LumoCharaCon? AvatarOf(ulong userId) => CharacterManager.Instance.GetController((long)userId);

    /// <summary>A leader tells the places of the whole line.</summary>
    static void AnnounceWalk(MoveStatus status)
    {
        if (CharacterManager.Instance.GetController().OrNull()?.movementController.OrNull()?.Line is { } line)
            line.SendPlaces(status);
        else AnnouncePlace(status);
    }

    static void AnnouncePlace(MoveStatus status)
    {
        if (CharacterManager.Instance.GetController().OrNull() is { } avatar)
            avatar.movementController!.SendPose(avatar.Node.Angles, status);
    }

    /// <summary>
    /// Who walks off, or is led off by the hand, ends what walking ends, for all who take part. The own user too.
    /// </summary>
    public void SetOff(ulong userId)
    {
        if (GetPlayer(userId) is { } player) EndActions(player, action => EndsByWalking(action, userId));
    }

    /// <summary>Whoever walks gets up.</summary>
    public void MovePlayer(PlayerInfo info, MoveStatus status)
    {
        if (GetPlayer(info.Id) is not { } player) return;
        var moved = player.isMoving;
        Replace(player.playerInfo.Angle, info.Angle);
        Replace(player.playerInfo.Location, info.Location);
        player.SetMoveState(status);

        // Moves that follow the first are no news to the server either: some may be older than a motion that has just begun.
        if (status == MoveStatus.Start) SetOff(info.Id);
        if (status is MoveStatus.Start or MoveStatus.Moving) player.ElementAndSeat = null;

        if (moved != player.isMoving) RefreshLine(info.Id);

        static void Replace(RepeatedField<float> old, RepeatedField<float> now)
        {
            old.Clear();
            old.AddRange(now);
        }
    }

    static bool EndsByWalking(LocalActionData action, ulong walker) => action.Type == ActionTypeEnum.Multi && action.Plays
        || action.actionData.SenderId == walker && !(action.Type == ActionTypeEnum.StatefulMulti && action.Plays);

    /// <summary>The player's avatar finds out anew what it does, and with it the line that it walks in.</summary>
    static void RefreshLine(ulong userId)
    {
        if (!StatefulMultiManager.Instance.CheckInTeam((long)userId, out var team))
        {
            if (AvatarOf(userId).OrNull() is { } avatar) avatar.interactionController.OrNull()?.UpdateSelfInteraction();
            return;
        }

        foreach (var member in team.Members)
        {
            if (CharacterManager.Instance.GetController(member).OrNull() is { } avatar)
                avatar.interactionController.OrNull()?.UpdateSelfInteraction();
        }
    }

    void FreeSeats(ulong elementId)
    {
        foreach (var player in _curPlayers.Values)
        {
            if (player.SitsOn(elementId)) player.ElementAndSeat = null;
        }
    }
}
