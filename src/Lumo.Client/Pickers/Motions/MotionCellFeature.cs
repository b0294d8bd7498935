/*
 * Lets the own avatar use a motion once it is clear that it may. Apply sends a locked motion
 * through Buy, which asks the user, pays and unlocks it, and any other through MayUse, which asks
 * the server. The base class applies the motion only after a yes, and only if the user still wants
 * it.
 */
using System.Text.Json.Nodes;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo.App.CreatePanel;

/// <summary>A motion for the own avatar. One that costs something is offered for sale first.</summary>
public class MotionCellFeature : PricedMotionCell
{
    static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>Also whether it has to be bought first.</summary>
    public override void ShowMark()
    {
        base.ShowMark();
        ShowLock(isForSale: true);
    }

    protected override async Task<bool> Apply(ProduceAssetModel model)
    {
        // Action reads the cell's present data each time, so it is taken once, before the awaits,
        // during which the cell may get other data.
        var action = Action;
        model.is_loop = LumoNetworkManager.LoopPreference;
        // Turns false when WhileLoading runs the callback below; a yes from the server then no
        // longer counts.
        var wanted = true;
        var allowed = IsLocked(action)
            ? await Buy(action) : await Dialogs.WhileLoading(MayUse(action), null, () => wanted = false);
        return allowed && wanted && await base.Apply(model);
    }

    static async Task<bool> MayUse(ActionMetaData action)
    {
        var reply = await HttpManager.Instance.CreateActionClick(action.id);
        if (reply is not { Ok: true, data: { } envelope })
        {
            Dialogs.Toast(reply.error);
            return false;
        }

        // That the request went through is not yet a yes: the envelope has a code of its own, and
        // only \"0\" allows the motion. With any other code the user sees its description.
        var answer = JsonNode.Parse(envelope)!;
        if ($"{answer["code"]}" == "0") return true;
        Dialogs.Toast($"{answer["desc"]}");
        return false;
    }

    static async Task<bool> Buy(ActionMetaData action)
    {
        Log(LumoAnalyticConsts.PANEL_CLICK_LOCKED_ACTION, action);
        if (!await Dialogs.Ask(
            Locale.GetText(LocaleKey.MotionCellWorldFeature_PurchaseAniamtion_ShowDialog2Buttons),
            Locale.GetText(LocaleKey.MotionCellWorldFeature_PurchaseAniamtion_ShowDialog2Buttons1,
                Currency.GetCorrectIcon(action.currencyType), action.price),
            Locale.GetText(LocaleKey.MotionCellWorldFeature_PurchaseAniamtion_ShowDialog2Buttons2),
            Locale.GetText(LocaleKey.MotionCellWorldFeature_PurchaseAniamtion_ShowDialog2Buttons3))) return false;

        var reply = await Dialogs.WhileLoading(HttpManager.Instance.CreateActionPay(action.id, "ON"));
        if (!reply.Ok)
        {
            // With this code the error text is not shown alone but set into a localized sentence.
            Dialogs.Toast(reply.code == LumoNetCode.NotEnoughForMotion
                ? Locale.GetText(LocaleKey.MotionCellWorldFeature_PurchaseAniamtion_ShowDialog2Buttons_Toast, reply.error)
                : reply.error);
            return false;
        }

        Log(LumoAnalyticConsts.PANEL_UNLOCK_ACTION, action);

        // Each living list changes its own record of the motion and redraws. The balance is
        // fetched without waiting, so the motion can begin before it arrives.
        MotionWorldDataSource.Unlock(action.id);
        DataManager.Instance.RefreshConsumablesCoinDiamond().Forget();
        return true;
    }

    static void Log(string what, ActionMetaData action) =>
        LumoAnalyticService.Instance.LogEvent(what, "action", () => action.displayName ?? "");
}
