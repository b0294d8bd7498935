using Com.Orvin.Protobuf.User;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

/// <summary>
/// What follows for this program when a motion reaches its next stage. What an avatar does is found out by its
/// interaction, which is only told to look again.
/// </summary>
[RequireCommand(typeof(StateSyncActionPushCommand))]
[RequireCommand(typeof(ActionMemberChangePushCommand))]
[RequireCommand(typeof(UserConfigPushCommand))]
[RequireCommand(typeof(ActionStatusPushCommand))]
[RequireProxy(typeof(ActionStatusPushProxy))]
public class WorldActionModule : ControllerModule
{
    const string PayQuestion = "WorldActionModule/StartPayForAction/ShowDialog2Buttons";
    const float FailureSeconds = 2;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    static WorldManager World => WorldManager.Instance;

    [ReceiveNoti(LumoNotification.STARTPAYFORACTION)]
    protected static void StartPayForAction(ResponseAck notice)
    {
        if (notice.data is ActionStatusPushReq push && IsOwn(push.SenderId)) AskForPayment(push).Forget();
    }

    [ReceiveNoti(LumoNotification.STARTPREPAREACTION)]
    protected static void StartPrepareAction(ResponseAck notice)
    {
        if (notice.data is ActionStatusPushReq push) Prepare(push, notice.ack).Forget();
    }

    [ReceiveNoti(LumoNotification.RECEIVEACTIONINVITE)]
    protected static void ReceiveActionInvite(ResponseAck notice)
    {
        if (notice.data is not ActionStatusPushReq push) return;
        EndWaiting(push);
        if (push.ActionItem?.ActionType is not (ActionTypeEnum.Multi or ActionTypeEnum.StatefulMulti)) return;
        if (!Avatar(push.SenderId) || !Avatar(push.DestId)) return;
        Refresh(Avatar(push.SenderId));
        Refresh(Avatar(push.DestId));
        if (push.ActionItem.ActionType == ActionTypeEnum.StatefulMulti)
            Refresh(Avatar(StatefulMultiManager.Instance.GetLastMember(push.TeamId)));
    }

    [ReceiveNoti(LumoNotification.STARTPLAYACTION)]
    protected static void StartPlayAction(ResponseAck notice)
    {
        if (notice.data is not ActionStatusPushReq push) return;
        EndWaiting(push);
        if (Avatar(push.SenderId)) RefreshAll(push);
    }

    [ReceiveNoti(LumoNotification.ACTIONCANCELED)]
    protected static void OnActionCanceled(ResponseAck notice)
    {
        if (notice.data is not ActionStatusPushReq push) return;
        EndWaiting(push);
        if (IsOwn(push.SenderId) && Failed(push.Status) && push.Toast != ""
            && push.ActionItem?.DisplayName != LumoAddFriendMessage.AddFriendName)
            UIDialogManager.Instance.Toast(push.Toast, FailureSeconds);
        RefreshAll(push);
        var other = Avatar(push.DestId).OrNull()?.interactionController;
        if (other && IsOwn(push.SenderId) && World.IsMutual(push))
        {
            // It may have heard of its own offer only in this frame.
            other.UpdateSelfInteraction();
            other.DidClickWayPointCallBack();
        }

        // Nobody walks hand in hand with nobody.
        if (StatefulMultiManager.Instance.GetTeam(push.TeamId) is { Members: [var last] })
            StatefulMultiManager.Instance.LeaveWorldTeam(push.TeamId, last);
    }

    [ReceiveNoti(LumoNotification.ACTIONISLOOP)]
    protected static void OnActionLoop(ResponseAck notice)
    {
        if (notice.data is UserConfigPushReq { ActionRepeat: { } repeats } push)
            World.UpdatePlayer(push.SenderId, PlayerUpdateType.actionLoop, repeats);
    }

    protected override void OnUnload() => Waiting.End();

    static bool IsOwn(ulong userId) => (long)userId == CharacterManager.OwnId;

    static LumoCharaCon? Avatar(ulong userId) => Avatar((long)userId);

    static LumoCharaCon? Avatar(long userId) => CharacterManager.Instance.GetController(userId);

    static bool Failed(ActionStatus status) => status is ActionStatus.SenderPrepareFail
        or ActionStatus.SenderTimeoutCancel or ActionStatus.DestPrepareFail or ActionStatus.DestTimeoutCancel;

    static void Refresh(LumoCharaCon? avatar)
    {
        if (avatar) CharacterManager.Instance.RegisterUpdateCharacter(avatar);
    }

    static void RefreshAll(ActionStatusPushReq push)
    {
        Refresh(Avatar(push.SenderId));
        Refresh(Avatar(push.DestId));
        if (push.TeamId == 0) return;
        foreach (var member in StatefulMultiManager.Instance.GetTeamMembers(push.TeamId)) Refresh(Avatar(member));
    }

    /// <summary>The user who has begun the motion waits no longer, whatever has come of it.</summary>
    static void EndWaiting(ActionStatusPushReq push)
    {
        if (IsOwn(push.SenderId)) Waiting.End(push.EventId);
    }

    static async Task AskForPayment(ActionStatusPushReq push)
    {
        var item = push.ActionItem;
        var currency = Currency.GetCurrenctType(item?.CurrencyType ?? UserPropertyTypePb.Unknown);
        var agreed = await UIDialogManager.Instance.Ask(
            Locale.GetText(PayQuestion),
            Locale.GetText($"{PayQuestion}1", Currency.GetCorrectIcon(currency), item?.Price ?? 0),
            Locale.GetText($"{PayQuestion}2"), Locale.GetText($"{PayQuestion}3"));
        if (!agreed)
        {
            Network.CancelPayForAction(push.EventId);
            return;
        }

        var reply = await Network.AgreePayForAction(push.EventId);
        if (!reply.success) UIDialogManager.Instance.Toast(reply.error);
        else if (reply.data is { CurrencyType: not (UserPropertyTypePb.Coin or UserPropertyTypePb.Diamond) } paid)
            Network.SendNotification(LumoNotification.LEAFCOUNTCHANGE, new LeafRewardChangeInfo(paid.CurrencyLeft));
        else await DataManager.Instance.RefreshConsumablesCoinDiamond();
    }

    static async Task Prepare(ActionStatusPushReq push, ulong seq)
    {
        if (IsOwn(push.SenderId)) Waiting.Begin(push.EventId);
        var ready = World.CheckActionAsset(push.EventId) || await World.UpdateActionAsset(push.EventId);
        Network.PrepareActionResult(ready, push.EventId, seq);
    }

    /// <summary>Shows that it loads, from the beginning of a motion until anything more is heard of it.</summary>
    static class Waiting
    {
        static readonly HashSet<ulong> Events = [];

        static Waiting() => Loop.OnReset(Events.Clear);

        public static void Begin(ulong eventId)
        {
            if (Events.Add(eventId)) UIDialogManager.Instance.ShowLoadingDialog();
        }

        public static void End(ulong eventId)
        {
            if (Events.Remove(eventId)) UIDialogManager.Instance.CloseLoadingDialog();
        }

        public static void End()
        {
            foreach (var eventId in Events.ToArray()) End(eventId);
        }
    }
}
