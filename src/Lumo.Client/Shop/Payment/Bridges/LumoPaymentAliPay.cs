namespace Lumo.App.Payment;

/// <summary>A payment app's one report, with its own code. It may come on any thread.</summary>
public delegate void PayResultCallBack(int result, string? error, string? transactionId);

public class LumoPaymentAliPay : Singleton<LumoPaymentAliPay>
{
    public const string PlugInClass = "com.orvin.lumoalipay.LumoAliPay";

    const int NoOrder = -3, NoPlugIn = -6;

    IPlugIn? _lumoAliPayObject;

    public void Init() => _lumoAliPayObject ??= PlugIns.Find(PlugInClass)?.Call("getInstance") as IPlugIn;

    /// <returns>0 when the payment has begun.</returns>
    public int Pay(string orderInfo, PayResultCallBack callback)
    {
        if (string.IsNullOrEmpty(orderInfo)) return NoOrder;
        _lumoAliPayObject?.Call("SetActivity", this);
        return _lumoAliPayObject?.Call("Pay", orderInfo, callback) as int? ?? NoPlugIn;
    }
}
