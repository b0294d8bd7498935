/*
 * Sells one more avatar slot in steps that AddCardSlot runs in turn. FetchOffer refreshes the
 * balances and gets the price, Accepts asks the user, and Buy pays and returns the new number of
 * slots. A step that answers null or false ends the sale. Too few diamonds lead to Funds.TopUp,
 * whether noticed here beforehand or reported by the server.
 */
using Lumo.App.Data;
using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>Sells places for further avatars.</summary>
static class AvatarSlots
{
    const float ToastSeconds = 3;

    static HttpManager Http => HttpManager.Instance;

    static DataManager Account => DataManager.Instance;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>Names the price and sells one more place, or leads to where the money is.</summary>
    /// <returns>How many places the account has then; none when nothing was bought.</returns>
    public static async Task<int?> AddCardSlot()
    {
        if (await Dialogs.WhileLoading(FetchOffer()) is not { } offer) return null;
        var currency = (CurrencyType)offer.currencyType;
        // Relies on the balances that FetchOffer has just refreshed, so this must come after it.
        // An equal balance is enough: 100 for a price of 100.
        var isEnough = Account.GetUserCurrencyCount(currency) >= offer.price;
        if (!await Accepts(offer.price, currency, isEnough)) return null;
        // Coins go to the server even when they are short, and it decides; only short diamonds
        // stop here. At a price of 100, 80 coins still reach Buy, while 80 diamonds lead to the
        // top-up.
        if (isEnough || currency == CurrencyType.COIN) return await Dialogs.WhileLoading(Buy(offer));
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.MONEY_DIAMOD_ENTER, "environment",
            () => Locale.GetText(LocaleKey.RoleCardController_AddCardSlot_ShowDialog2ButtonsMultiContent_LogEvent));
        Funds.TopUp();
        return null;
    }

    /// <summary>None, and the user knows why, when nothing is on offer.</summary>
    static async Task<BodySlotData?> FetchOffer()
    {
        // Without fresh balances there is no offer, since the comparison with the price would rest
        // on old numbers.
        if (!await Account.RefreshConsumablesCoinDiamond())
            return Refuse(Locale.GetText(LocaleKey.RoleCardController_AddCardSlot_Toast1));
        var answer = await Http.FetchBodySlotPurchase();
        if (answer is not { Ok: true, data: { } offer }) return Refuse(answer.error);
        // Other currencies are refused here because Accepts treats whatever is not COIN as
        // diamonds.
        return (CurrencyType)offer.currencyType is CurrencyType.COIN or CurrencyType.DIAMOND
            ? offer
            : Refuse(Locale.GetText(LocaleKey.RoleCardController_AddCardSlot_Toast));

        // Returns a typed null, so a caller can show the reason and leave in one expression.
        static BodySlotData? Refuse(string? reason)
        {
            Dialogs.Toast(reason, ToastSeconds);
            return null;
        }
    }

    static Task<bool> Accepts(int price, CurrencyType currency, bool isEnough)
    {
        // Diamonds first, and too few of them before enough. The last of the four texts has no sign.
        var row = (currency == CurrencyType.COIN ? 2 : 0) + (isEnough ? 1 : 0);
        var text = Locale.KeyAt(LocaleKey.RoleCardController_AddCardSlot_Add, row);
        return Dialogs.Ask(
            Text(0), row == 3 ? Locale.GetText(text, price) : Locale.GetText(text, Currency.GetCorrectIcon(currency), price),
            Text(1), Text(2));

        // Each row owns three texts in a series of twelve. Enough coins make row 3, so its texts
        // are 9, 10 and 11; too few diamonds make row 0 with 0, 1 and 2. New texts must keep this
        // order.
        string Text(int index) => Locale.GetText(
            Locale.KeyAt(LocaleKey.RoleCardController_AddCardSlot_ShowDialog2ButtonsMultiContent, 3 * row + index),
            Currency.GetCurrencyName(currency));
    }

    static async Task<int?> Buy(BodySlotData offer)
    {
        var answer = await Http.PurchaseUserBodySlot<PayloadAndUserPropertyDT0V1>(offer.price, offer.currencyType);
        if (answer is not { Ok: true, data: { } bought })
        {
            // The balance may look sufficient here and still be refused by the server; this code
            // opens the top-up in place of a toast.
            if (answer.code == LumoNetCode.TooFewDiamonds) Funds.TopUp();
            else Dialogs.Toast(answer.error, ToastSeconds);
            return null;
        }

        // Brings the balances up to date after paying. Its result is ignored, because the slot is
        // already bought and the new number must still be returned.
        await Account.RefreshConsumablesCoinDiamond();
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.PINCH_CHARACTERCARD_COUNT, "num_slot", () => $"{bought.bodySlotCount}");
        Dialogs.ShowGetItemDialog(
            Locale.GetText(LocaleKey.RoleCardController_PurchaseBodySlot_ShowGetItemDialog),
            Locale.GetText(LocaleKey.RoleCardController_PurchaseBodySlot_ShowGetItemDialog1),
            [new() { displayName = bought.displayName, icon = bought.type, count = 1 }], null);
        return bought.bodySlotCount;
    }
}
