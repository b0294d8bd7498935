using Lumo.App.Data;
using Lumo.App.UI;

namespace Lumo.App.Panel;

/// <summary>Shows coins and diamonds, with the ways to more of them.</summary>
public class ConsumbleGroup : Component
{
    public RichLabel coinText, diamondText;
    public Button buttonAddCoins, buttonAddDiamonds;
    public ExchangeRateConvert rateConfig;

    (int Coins, int Diamonds, LanguageCode Language)? _shown;

    protected ITopUpPage? TopUpPage => InParents<ITopUpPage>();

    public void AddCoinsOnClick() => EnterConvertPopup();

    public void EnterConvertPopup()
    {
        Funds.LogEntry(LumoAnalyticConsts.MONEY_COIN_ENTER);
        Convert(this, CurrencyType.COIN);
    }

    public virtual void AddDiamondOnClick()
    {
        Funds.LogEntry(LumoAnalyticConsts.MONEY_DIAMOD_ENTER);
        if (InParents<BasePanel>() != null && TopUpPage == null) Funds.TopUp();
    }

    /// <summary>Offers diamonds for this currency, from a bar that may stand on the top-up page.</summary>
    internal static void Convert(Component bar, CurrencyType currency)
    {
        var page = bar.InParents<ITopUpPage>();
        Funds.Convert(new()
        {
            toCurrencyType = currency,
            isDepositPanel = page != null,
            CanPopCallback = page == null ? null : page.SetCanPopPanel,
        });
    }

    protected override void OnCreated()
    {
        if (!rateConfig) rateConfig = UIDefaultResources.Instance.rateConfig;
        buttonAddCoins.Clicked.Add(AddCoinsOnClick);
        buttonAddDiamonds.Clicked.Add(AddDiamondOnClick);
    }

    protected override void OnFrame()
    {
        var account = DataManager.Instance;
        var now = (account.GetUserCoinsCount(), account.GetUserDiamondsCount(), Locale.Language);
        if (_shown == now) return;
        _shown = now;
        coinText.Text = rateConfig.GetConfig(ExchangeRateConvert.ConvertType.Currency, now.Item1);
        diamondText.Text = rateConfig.GetConfig(ExchangeRateConvert.ConvertType.Currency, now.Item2);
    }
}
