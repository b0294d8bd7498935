using Lumo.App.IAP;

namespace Lumo;

/// <summary>Tries a way to pay: a press of its button buys the smallest product.</summary>
public class IAPAndroidTest : Component
{
    const string Product = "com.orvin.kuvo.diamondtier1";

    public string channelName = "alipay";

    protected override void OnStarted()
    {
        IAPManager.Instance.Init();
        Get<Button>().OrNull()?.Clicked.Add(() => IAPManager.Instance.MakePurchase(channelName, Product));
    }
}
