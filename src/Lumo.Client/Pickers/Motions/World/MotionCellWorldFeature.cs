/*
 * Asks the server to begin a chosen motion and acts on its answer. Apply turns away a riding
 * avatar, ends the motion if it is already under way with the list's partner, and refuses while
 * the avatar acts with somebody. Otherwise Begin sends the request, and the code of the reply
 * decides whether it has begun, has to be paid for through Buy, or does not happen. The partner is
 * the destId of the list's MotionWorldDataSource, where 0 means alone.
 */
using Com.Orvin.Protobuf.User;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Data;
using Lumo.App.InteractPanel;
using Lumo.App.Panel;
using Lumo.NativeServices;
using ActionLockStatus = Lumo.App.Data.ActionLockStatus;
using Lumo.Character;

namespace Lumo.App.CreatePanel;

/// <summary>
/// A motion in a world, where the server begins it for everybody: of the own avatar, of its team, or with whom the list
/// is for.
/// </summary>
public class MotionCellWorldFeature : PricedMotionCell
{
    const string Questions = LocaleKey.MotionCellWorldFeature_WorldClickEvent_ShowDialog2Buttons;
    const float MessageSeconds = 2;

    /// <summary>Over the lasting motion that the own avatar is in with the other.</summary>
    public TerminateClickEvent terminationIcon;

    MotionWorldDataSource _source;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    /// <summary>The server begins and ends it, also for who just walks off.</summary>
    protected override bool IsThere =>
        CharacterManager.Instance.GetController().OrNull()?.interactionController.OrNull()
            ?.interactionData.actionReq?.ActionItem?.Id == (ulong)data.id;

    static ulong Me => (ulong)(DataManager.Instance.userInfo?.id ?? 0);

    public override void SetData(CreateAMD_CommonData asset, WebTextureLoader pictures, UIScrollView list)
    {
        // ShowMark and Apply read the partner from here, so it is set before the base class works
        // with the new data.
        _source = list.Get<MotionWorldDataSource>()!;
        base.SetData(asset, pictures, list);
    }

    /// <summary>Also what stands in its way, and whether it can be ended.</summary>
    public override void ShowMark()
    {
        base.ShowMark();
        var (action, partner) = (Action, _source.destId);

        // What only friends can do is not for sale to others.
        ShowLock(isForSale: partner == 0 || action.actionLockStatus == ActionLockStatus.CAN_UNLOCK);
        // The icon gets its ids even when hidden, because Apply may call its End directly.
        terminationIcon.Init((ulong)action.id, (ulong)partner, partner != 0 && IsUnderWayWith(partner));
    }

    protected override async Task<bool> Apply(ProduceAssetModel model)
    {
        var avatar = CharacterManager.Instance.GetController().OrNull()?.interactionController;
        if (avatar && avatar.IsRiding) return false;
        // Comes before the general check below, which could otherwise answer with a message where
        // choosing the motion again should end it. The result is false, since nothing new has
        // begun.
        if (IsUnderWayWith(_source.destId))
        {
            await terminationIcon.End();
            return false;
        }

        if (avatar && avatar.ActsWithOther)
        {
            Dialogs.Toast(LumoLocalMessage.IsDoingMotion, MessageSeconds);
            return false;
        }

        var action = Action;
        var reply = await Begin(action, (ulong)_source.destId);
        switch (reply.code)
        {
            case "0": return true;
            // The event id ties the payment to this request; a reply without data gives 0.
            case LumoNetCode.WORLD_ACTION_PAY_CURRENCY: return await Buy(action, reply.data?.EventId ?? 0);
            case "407" or "411" or "414":
                Log(LumoAnalyticConsts.PANEL_CLICK_LOCKED_ACTION, "action", action);
                // Uses the second set of texts. Whatever the user answers, nothing is paid here
                // and the motion does not begin.
                if (await Ask(action, first: 4)) Dialogs.Toast(reply.error, MessageSeconds);
                return false;
            case "800":
                Dialogs.Toast(Locale.GetText(LocaleKey.MotionCellWorldFeature_WorldClickEvent_Toast), MessageSeconds);
                return false;
            // No message for these two codes.
            case LumoNetCode.MotionAsked or LumoNetCode.TogetherAlready: return false;
            default:
                Dialogs.Toast(reply.error, MessageSeconds);
                return false;
        }
    }

    /// <summary>Who leads a team begins for all of it; its other members act for themselves.</summary>
    static Task<ResultWithCodeAndData<ClickActionResp>> Begin(ActionMetaData action, ulong partner)
    {
        // The team's id is sent only if the own avatar leads it. A member who does not lead, or
        // somebody without a team, sends 0.
        var team = StatefulMultiManager.Instance.CheckInTeam((long)Me, out var own) && own.IsLedBy((long)Me) ? own.teamID : 0;
        var id = (ulong)action.id;
        // A motion for one goes out without a partner and is the only kind that takes the loop
        // preference.
        if (action.actionType == ActionType.SINGLE)
            return Network.ClickUseAction(id, 0, team, LumoNetworkManager.LoopPreference);

        Log(LumoAnalyticConsts.PANEL_INVITE_DUAL_ACTION, "action_name", action);
        // A MULTI motion goes out with team 0 even from a leader; the remaining kinds carry the
        // team's id.
        return Network.ClickUseAction(id, partner, action.actionType == ActionType.MULTI ? 0 : team, isLoop: false);
    }

    static async Task<bool> Buy(ActionMetaData action, ulong eventId)
    {
        Log(LumoAnalyticConsts.PANEL_CLICK_LOCKED_ACTION, "action", action);
        if (!await Ask(action, first: 0))
        {
            // A no is told to the server too, under the event id that a yes would have used.
            Network.CancelPayForAction(eventId);
            return false;
        }

        var reply = await Network.AgreePayForAction(eventId);
        if (!reply.success)
        {
            Dialogs.Toast(reply.error);
            return false;
        }

        Log(LumoAnalyticConsts.PANEL_UNLOCK_ACTION, "action", action);
        MotionWorldDataSource.Unlock(action.id);
        // For a currency other than coins and diamonds the reply itself holds what is left, and a
        // notice passes it on. For those two, or without data, the balance is fetched anew, and
        // the motion does not wait for it.
        if (reply.data is { CurrencyType: not (UserPropertyTypePb.Coin or UserPropertyTypePb.Diamond) } paid)
            Network.SendNotification(LumoNotification.LEAFCOUNTCHANGE, new LeafRewardChangeInfo(paid.CurrencyLeft));
        else DataManager.Instance.RefreshConsumablesCoinDiamond().Forget();
        return true;
    }

    /// <param name="first">The number of the question among the texts.</param>
    static Task<bool> Ask(ActionMetaData action, int first)
    {
        // With first 0 the texts 0 to 3 are used, with first 4 the texts 4 to 7. The second of
        // each set is a format that takes the currency icon and the price.
        return Dialogs.Ask(
            Text(0), string.Format(Text(1), Currency.GetCorrectIcon(action.currencyType), action.price),
            Text(2), Text(3));

        string Text(int number) => Locale.GetText(Locale.KeyAt(Questions, first + number));
    }

    static void Log(string what, string key, ActionMetaData action) =>
        LumoAnalyticService.Instance.LogEvent(what, key, () => action.displayName ?? "");

    /// <summary>
    /// Holds only for a STATEFUL_MULTI motion, when the own avatar is in a team that does the same
    /// motion and has the partner as a member. The ids compared are those of the first amdList
    /// entries, not of the action itself.
    /// </summary>
    bool IsUnderWayWith(long partner) =>
        Action is { actionType: ActionType.STATEFUL_MULTI, amdList: [var asset, ..] }
        && StatefulMultiManager.Instance.CheckInTeam((long)Me, out var team)
        && team.actionItemSimplePb.AmdList is [var motion, ..] && motion.Id == asset.id
        && team.Members.Contains(partner);
}
