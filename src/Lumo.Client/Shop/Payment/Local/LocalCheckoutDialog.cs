using Lumo.App.IAP;

namespace Lumo.App.Panel;

/// <summary>How the user left the pretend checkout.</summary>
public enum CheckoutChoice { Pay, Fail, Cancel, Silence }

/// <summary>What is to be paid.</summary>
public class CheckoutOrder
{
    public string? product, price, channel;
}

/// <summary>Stands in for the windows of payment services, and says that no money moves.</summary>
public class LocalCheckoutDialog : BaseDialog
{
    public Label productText, priceText;
    public Button payButton, failButton, cancelButton, silenceButton;

    bool _chosen;

    public override bool IsAwaited => true;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    /// <param name="canBeSilent">The service may end without telling the program how.</param>
    public void Offer(CheckoutOrder order, bool canBeSilent, Action<CheckoutChoice> choose)
    {
        (productText.Text, priceText.Text) = (order.product ?? "", $"{CashPrice.Sign}{order.price}");
        silenceButton.Object.Active = canBeSilent;
        foreach (var (button, choice) in new[]
        {
            (payButton, CheckoutChoice.Pay), (failButton, CheckoutChoice.Fail),
            (cancelButton, CheckoutChoice.Cancel), (silenceButton, CheckoutChoice.Silence),
        })
        {
            button.Clicked.Add(() =>
            {
                if (_chosen) return;
                _chosen = true;
                choose(choice);
                OnClick((int)choice);
            });
        }
    }
}
