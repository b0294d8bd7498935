using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>The places for outfits: how many are free, and how to get more.</summary>
/// <param name="shown">Shows the number of free ones.</param>
sealed class OutfitSlots(Label shown)
{
    const float ToastSeconds = 2;

    /// <summary>None before the server has told it.</summary>
    public int? Free { get; private set; }

    /// <summary>The popup that changes diamonds into coins is open.</summary>
    public bool IsConverting { get; private set; }

    static HttpManager Http => HttpManager.Instance;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>The list beside it says when there is no connection.</summary>
    public async Task GetCustomizeSuitCount()
    {
        var answer = await Http.GetUserSuitCount();
        if (answer is { Ok: true, data: { } slots }) Free = slots.remainCount;
        else if (answer.IsRefused) Dialogs.Toast(answer.error, ToastSeconds);
        if (shown && Free != null) shown.Text = $"{Free}";
    }

    /// <summary>Names the price, and sells one more or leads to where the money is.</summary>
    public async Task AddSlot()
    {
        var answer = await Dialogs.WhileLoading(Http.UserSuitPurchaseInfo());
        if (answer is not { Ok: true, data: { } offer })
        {
            Dialogs.Toast(answer.error, ToastSeconds);
            return;
        }

        var currency = offer.currencyType == (int)CurrencyType.COIN ? CurrencyType.COIN : CurrencyType.DIAMOND;
        if (!await Accepts(offer, currency)) return;
        if (offer.hasEnoughCurrency) await Dialogs.WhileLoading(Buy(offer));
        else await Funds.GetMore(currency, offer.price, canPop => IsConverting = !canPop);
    }

    static Task<bool> Accepts(CustomizeSuitPurchaseInfo offer, CurrencyType currency) => Dialogs.Ask(
        Locale.GetText(LocaleKey.CustomizeSuitPanel_AddSlot_ShowDialog2ButtonsMultiContent),
        Locale.GetText(
            offer.hasEnoughCurrency
                ? LocaleKey.CustomizeSuitPanel_AddSlot_content
                : LocaleKey.CustomizeSuitPanel_AddSlot_content1,
            Currency.GetCorrectIcon(currency), offer.price),
        Locale.GetText(LocaleKey.CustomizeSuitPanel_AddSlot_ShowDialog2ButtonsMultiContent1),
        offer.hasEnoughCurrency
            ? Locale.GetText(LocaleKey.CustomizeSuitPanel_AddSlot_button1Text)
            : Locale.GetText(LocaleKey.CustomizeSuitPanel_AddSlot_button1Text1, Currency.GetCurrencyName(currency)));

    async Task Buy(CustomizeSuitPurchaseInfo offer)
    {
        var answer = await Http.UserSuitPurchase(offer.currencyType, offer.price);
        if (answer.Ok)
        {
            await GetCustomizeSuitCount();
            await DataManager.Instance.RefreshConsumablesCoinDiamond();
        }

        if ((answer.Ok ? answer.data : answer.error) is { } outcome) Dialogs.Toast(outcome, ToastSeconds);
    }
}
