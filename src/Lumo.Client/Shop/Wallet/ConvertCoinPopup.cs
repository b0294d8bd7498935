using Lumo.App.Data;
using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>Changes diamonds into another currency, ten at a time.</summary>
public class ConvertCoinPopup : BasePopupPanel
{
    const int Step = 10;
    const float HoldSeconds = 0.5f, RepeatSeconds = 0.1f, ToastSeconds = 2;

    public Button convertButton, cancelButton, addButton, reduceButton;

    /// <summary>The same steps as the plain buttons, again and again while held.</summary>
    public AutoClickButton addButtons, reduceButtons;

    public RichLabel titleText, diamondCountText, coinCountText;
    public Label convertButtonText;

    /// <summary>The sign of what one gets.</summary>
    public RawImage targetIcon;

    ConvertCoinRateData? _rate;

    public int diamondCount { get; private set; } = Step;

    static DataManager Account => DataManager.Instance;

    int Units => (int)(_rate!.rate * diamondCount);

    bool IsShort => Account.GetUserDiamondsCount() < diamondCount;

    public override void OnLoad(object? data)
    {
        cancelButton.Clicked.Add(Close);
        if (data is not ConvertCoinRateData given) return;

        _rate = given;
        given.CanPopCallback?.Invoke(false);
        given.rate = ServerMetaData.Current.GetExchangeRate(CurrencyType.DIAMOND, given.toCurrencyType);
        if (given.rate <= 0)
        {
            Dialogs.ToastNotAvailable();
            Close();
            return;
        }

        var name = Currency.GetCurrencyName(given.toCurrencyType);
        titleText.Text = Locale.GetText(LocaleKey.ConvertCoinPopup_OnLoad_titleText_text, name);
        targetIcon.Texture = Currency.GetCorrectThumbnail(given.toCurrencyType);
        if (given.price >= 0)
        {
            given.price -= Account.GetUserCurrencyCount(given.toCurrencyType);
            diamondCount = Math.Max(Step, (int)Math.Ceiling(given.price / (given.rate * Step)) * Step);
        }

        foreach (var (held, plain, step) in
            new (AutoClickButton, Button, Action)[]
            {
                (addButtons, addButton, AddRate), (reduceButtons, reduceButton, ReduceRate),
            })
        {
            (held.StartTime, held.Cd) = (HoldSeconds, RepeatSeconds);
            held.onClick.Add(step);
            plain.Clicked.Add(step);
        }

        convertButton.Clicked.Add(Convert);
        RefreshCoinAndDiamond();
    }

    public override void OnExit() => _rate?.CanPopCallback?.Invoke(true);

    public void AddRate() => Choose(diamondCount + Step);

    public void ReduceRate() => Choose(Math.Max(diamondCount - Step, Step));

    public void RefreshCoinAndDiamond()
    {
        coinCountText.Text = $"{Units}";
        convertButtonText.Text = IsShort
            ? Locale.GetText(
                LocaleKey.ConvertCoinPopup_RefreshCoinAndDiamond_convertButtonText_text1, Currency.diamondName)
            : Locale.GetText(LocaleKey.ConvertCoinPopup_RefreshCoinAndDiamond_convertButtonText_text);
        diamondCountText.Text = Locale.GetText(
            IsShort
                ? LocaleKey.ConvertCoinPopup_RefreshCoinAndDiamond_diamondCountText_text1
                : LocaleKey.ConvertCoinPopup_RefreshCoinAndDiamond_diamondCountText_text,
            Currency.diamondSprite, diamondCount);
    }

    void Choose(int diamonds)
    {
        diamondCount = diamonds;
        RefreshCoinAndDiamond();
    }

    async Task Convert()
    {
        if (IsShort) LeaveForDiamonds();
        else await Dialogs.WhileLoading(Exchange(_rate!.toCurrencyType, Units));
    }

    void LeaveForDiamonds()
    {
        Close();
        if (_rate!.isDepositPanel) return;
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.MONEY_DIAMOD_ENTER, "environment",
            () => Locale.GetText(LocaleKey.ConvertCoinPopup_OnLoad_AddListener_LogEvent)
                + Currency.GetCurrencyName(_rate.toCurrencyType));
        Funds.TopUp();
    }

    async Task Exchange(CurrencyType target, int units)
    {
        var reply = await HttpManager.Instance.UserPropertyConversion((int)CurrencyType.DIAMOND, (int)target, units);
        if (!reply.Ok)
        {
            Dialogs.Toast(reply.error, ToastSeconds);
            await Account.RefreshConsumablesCoinDiamond();
            if (this) RefreshCoinAndDiamond();
            return;
        }

        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.MONEY_COIN_SUCCESS, "amount", () => $"{units}");
        if (!await Account.RefreshConsumablesCoinDiamond())
            Say(LocaleKey.ConvertCoinPopup_OnLoad_AddListener_Toast, ToastSeconds);
        if (this && !isPopping) Close();
        Dialogs.ShowGetItemDialog(
            Locale.GetText(LocaleKey.ConvertCoinPopup_OnLoad_AddListener_ShowGetItemDialog),
            Locale.GetText(LocaleKey.ConvertCoinPopup_OnLoad_AddListener_ShowGetItemDialog1),
            [new() { currencyType = target, displayName = Currency.GetCurrencyName(target), count = units }], null);
    }
}
