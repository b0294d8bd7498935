using Lumo.App.Data;
using Lumo.App.UI;

namespace Lumo.App.Panel;

/// <summary>One balance, with the way to more of it.</summary>
public class ConsumbleCurrencyItem : Component
{
    public CurrencyType currencyType;
    public Label currencyText;
    public Button addCurrencyButton;
    public RawImage sign;

    /// <summary>The name under which presses are counted.</summary>
    public string umEventId = "";

    int _showCount;

    public void OnClickAdd()
    {
        Funds.LogEntry(umEventId);
        if (currencyType == CurrencyType.DIAMOND) ShowDiamondBuy();
        else EnterConvertPopup();
    }

    public void ShowDiamondBuy()
    {
        if (InParents<ITopUpPage>() is { } page) page.RefreshPanel();
        else Funds.TopUp();
    }

    public void EnterConvertPopup() => ConsumbleGroup.Convert(this, currencyType);

    protected override void OnCreated()
    {
        addCurrencyButton.Clicked.Clear();
        addCurrencyButton.Clicked.Add(OnClickAdd);
        currencyText.Text = $"{_showCount}";
        sign.Texture = Currency.GetCorrectThumbnail(currencyType);
    }

    protected override void OnFrame()
    {
        var count = DataManager.Instance.GetUserCurrencyCount(currencyType);
        if (count == _showCount) return;
        _showCount = count;
        currencyText.Text = UIDefaultResources.Instance.rateConfig.GetConfig(ExchangeRateConvert.ConvertType.Currency, count);
    }
}
