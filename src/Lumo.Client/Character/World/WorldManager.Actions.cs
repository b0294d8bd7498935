/*
 * Keeps the current actions by event id and settles which older ones a new one ends. UpdateAction
 * stores the push, then Join adds it to the participants who are on the map and lets FateOf judge
 * their older actions. EndActions carries the verdict out, through RemoveAction where the action
 * ends for everybody. Players hold their own lists of event ids, which may lag behind: an id whose
 * action is gone stays until ActionAt meets it.
 */
using System.Diagnostics.CodeAnalysis;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.Produce;

// The motions that players play alone, in pairs or in a line, and how they end one another.
public partial class WorldManager
{
    const float ToastSeconds = 2;

    readonly Dictionary<ulong, LocalActionData> _curActions = [];

    /// <summary>What becomes of an older action of somebody who takes part in a new one.</summary>
    enum Fate
    {
        Stays,

        /// <summary>It goes on without them.</summary>
        Leaves,

        /// <summary>
        /// It is over for all who take part, not only for the player who was judged.
        /// </summary>
        Ends,
    }

    public LocalActionData? GetActionByEventID(ulong eventId) => _curActions.GetValueOrDefault(eventId);

    /// <summary>The user's actions, the newest first. The last in a line also sees whom its leader invites.</summary>
    public List<LocalActionData> GetActionDatas(ulong userId)
    {
        var actions = new List<LocalActionData>();
        if (GetPlayer(userId) is not { } player) return actions;
        for (var i = player.participationActions.Count - 1; i >= 0; i--)
        {
            if (ActionAt(player, i, out var action)) actions.Add(action);
        }

        // The leader's invitation is listed under the leader, not under the last member, so it is
        // fetched from there. The nested call does not go round again, because a leader fails the
        // leaderID test.
        if (StatefulMultiManager.Instance.CheckInTeam((long)userId, out var team) && team.leaderID != (long)userId
            && StatefulMultiManager.Instance.GetLastMember(team.teamID) == (long)userId)
        {
            actions.AddRange(GetActionDatas((ulong)team.leaderID).Where(action => action.Type == ActionTypeEnum.StatefulMulti
                && action.actionData.Status == ActionStatus.BeginWaitAccept));
        }

        return actions;
    }

    public void RebuildActions(IEnumerable<ActionStatusPushReq> pushes)
    {
        // Ids in the players' lists are not touched here; ActionAt drops them later.
        _curActions.Clear();
        foreach (var push in pushes) UpdateAction(push, 0);
    }

    /// <param name="push">The new status of an action.</param>
    /// <param name="ack">The number of the push, with which it is answered later.</param>
    public void UpdateAction(ActionStatusPushReq push, ulong ack)
    {
        if (push.ActionItem == null)
        {
            EngineLog.Warn($"The action {push.EventId} came without its motion.");
            return;
        }

        // A known action keeps its object, and with it the motion that it has loaded or is
        // loading.
        if (_curActions.TryGetValue(push.EventId, out var action)) action.UpdateData(push);
        else _curActions[push.EventId] = action = new(push);
        action.ack = ack;

        // An id may come twice, for instance when the sender is also a team member. Join does not
        // list an event a second time, so this does no harm.
        List<ulong> players = [push.SenderId, push.DestId];
        if (action.Type == ActionTypeEnum.Single)
        {
            if (push.TeamId != 0)
                players.AddRange(StatefulMultiManager.Instance.GetTeamMembers(push.TeamId).Select(id => (ulong)id));
            UpdatePlayer(push.SenderId, PlayerUpdateType.actionLoop, push.IsRepeated);
        }

        // Backwards, so that RemoveAt does not shift ids still to be visited. Whoever is not on
        // the map drops out.
        for (var i = players.Count - 1; i >= 0; i--)
        {
            if (GetPlayer(players[i]) is { } player) Join(player, action);
            else players.RemoveAt(i);
        }

        action.participationPlayers = players;
    }

    /// <summary>
    /// Whoever takes part finds out anew what to do. Also stops the user on the way to whoever has invited it.
    /// </summary>
    public void RemoveAction(ulong eventId)
    {
        // Taken out before anything else, so a second call for the same event does nothing.
        if (!_curActions.Remove(eventId, out var action)) return;
        var sender = AvatarOf(action.actionData.SenderId).OrNull()?.GetInteractionBaseController();
        foreach (var userId in action.participationPlayers)
        {
            if (GetPlayer(userId) is not { } player) continue;
            var avatar = AvatarOf(userId).OrNull();
            if (avatar) CharacterManager.Instance.RegisterUpdateCharacter(avatar);
            // This player was walking to the sender, whose offer no longer stands.
            if (sender && player.pathfindTarget == sender)
            {
                if (avatar) sender.PathFindOver();
                SetPathFind(null, null);
                if (action.Type == ActionTypeEnum.Multi) ToastCancelled(action.actionData.ActionItem);
            }

            player.participationActions.Remove(eventId);
        }
    }

    /// <summary>Whom the offer was for holds out the same to who made it, so the server has ended it.</summary>
    public bool IsMutual(ActionStatusPushReq offer) => offer.Status == ActionStatus.SenderActivelyCancel
        && _curActions.Values.Any(action => action is { Type: ActionTypeEnum.Multi, actionData: var other }
            && other.Status == ActionStatus.BeginWaitAccept && other.ActionItem.Id == offer.ActionItem?.Id
            && (other.SenderId, other.DestId) == (offer.DestId, offer.SenderId));

    public bool CheckActionAsset(ulong eventId) => GetActionByEventID(eventId)?.CheckAsset() == true;

    /// <summary>Loads the motion.</summary>
    public Task<bool> UpdateActionAsset(ulong eventId)
    {
        if (GetActionByEventID(eventId) is { } action) return action.UpdateAsset();
        DebugTool.Log(DebugTool.Format.error, "WorldManager.UpdateActionAsset", $"m_CurActions didnot exit eventID:{eventId}");
        return Task.FromResult(false);
    }

    /// <summary>The user has left a line of people.</summary>
    public void LostTeam(ulong userId, ulong teamId)
    {
        // 0 means no team. Without this check it would match the TeamId of actions that belong to
        // no line.
        if (GetPlayer(userId) is not { } player || teamId == 0) return;
        // Without its sender the action ends for all; another member only drops out of it.
        EndActions(player, action => action.actionData.TeamId == teamId
            ? action.actionData.SenderId == userId ? Fate.Ends : Fate.Leaves
            : Fate.Stays);
    }

    static void ToastCancelled(ActionItemSimplePb? item)
    {
        var befriends = item?.DisplayName == LumoAddFriendMessage.AddFriendName;
        UIDialogManager.Instance.Toast(
            befriends ? LumoNetMessage.SenderCancelAddFriendMsg : LumoNetMessage.SenderCancelMsg, ToastSeconds);
    }

    /// <summary>
    /// Judges one older action of userId against the new one, by the new one's type, its status and
    /// whether userId sends it.
    /// </summary>
    static Fate FateOf(LocalActionData old, LocalActionData action, ulong userId)
    {
        var push = action.actionData;
        var (sends, sent) = (push.SenderId == userId, old.actionData.SenderId == userId);
        var sameLine = old.actionData.TeamId == push.TeamId;
        // Spares only offers by others that do not play yet. If 9 has invited 7 and 7 starts a
        // motion alone, sent and Plays are both false and the invitation stays; had 7 sent it, it
        // would end.
        var endsIfActive = sent || old.Plays ? Fate.Ends : Fate.Stays;
        switch (action.Type)
        {
            case ActionTypeEnum.StatefulMulti when sends:
                return sameLine ? Fate.Stays : endsIfActive;
            case ActionTypeEnum.StatefulMulti when push.DestId == userId && action.Plays && !sameLine:
                // The user is now led in another line. An older pair or line action that does not
                // play yet goes on without them.
                return old.Plays || old.Type == ActionTypeEnum.Single ? Fate.Ends : Fate.Leaves;
            case ActionTypeEnum.StatefulMulti:
                return Fate.Stays;
            case ActionTypeEnum.Multi:
                // Being asked changes nothing; once the pair plays, whoever was asked loses older
                // actions, waiting invitations included.
                return sends ? endsIfActive : action.Plays ? Fate.Ends : Fate.Stays;
            default:
                if (!action.Plays) return Fate.Stays;
                if (old.Type == ActionTypeEnum.Single) return Fate.Ends;
                // A motion for one leaves the action of the same line alone, so the line holds
                // together.
                return old.Type == ActionTypeEnum.StatefulMulti && sameLine ? Fate.Stays : endsIfActive;
        }
    }

    void Join(LocalPlayerData player, LocalActionData action)
    {
        var (eventId, userId) = (action.actionData.EventId, player.playerInfo.Id);
        if (!player.participationActions.Contains(eventId)) player.participationActions.Add(eventId);
        // Whoever is only invited may go on walking or sitting until the motion plays.
        if (action.actionData.SenderId == userId || action.Plays)
        {
            player.DropWalk();
            player.ElementAndSeat = null;
            if (player == Own) JoyStick.HaltCurrent();
        }

        // The new action is already in the list, so it must be spared by hand.
        EndActions(player, old => old == action ? Fate.Stays : FateOf(old, action, userId));
    }

    /// <summary>
    /// For callers who only know end or keep; Leaves cannot come out of this one.
    /// </summary>
    void EndActions(LocalPlayerData player, Func<LocalActionData, bool> ends) =>
        EndActions(player, action => ends(action) ? Fate.Ends : Fate.Stays);

    void EndActions(LocalPlayerData player, Func<LocalActionData, Fate> decide)
    {
        // From the end, because ActionAt, RemoveAction and Leaves all take ids out of this list.
        for (var i = player.participationActions.Count - 1; i >= 0; i--)
        {
            if (!ActionAt(player, i, out var action)) continue;
            var fate = decide(action);
            if (fate == Fate.Ends) RemoveAction(action.actionData.EventId);
            if (fate == Fate.Leaves) player.participationActions.RemoveAt(i);
        }
    }

    /// <summary>An action that is over is dropped from the player's list here. Walk the list from its end.</summary>
    bool ActionAt(LocalPlayerData player, int index, [NotNullWhen(true)] out LocalActionData? action)
    {
        action = null;
        // RemoveAction may have shortened the list since the caller chose its index.
        if (index >= player.participationActions.Count) return false;
        action = GetActionByEventID(player.participationActions[index]);
        if (action == null) player.participationActions.RemoveAt(index);
        return action != null;
    }
}
