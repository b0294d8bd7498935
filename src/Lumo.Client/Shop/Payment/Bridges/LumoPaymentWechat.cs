namespace Lumo.App.Payment;

public class LumoPaymentWechat : Singleton<LumoPaymentWechat>
{
    public const string PlugInClass = "com.orvin.lumowechatpay.LumoWechatPay";

    const int NoPlugIn = -6;

    IPlugIn? lumoWechatObject;

    public void Init() => lumoWechatObject ??= PlugIns.Find(PlugInClass)?.Call("getInstance") as IPlugIn;

    public bool isInstallWechat()
    {
        Init();
        lumoWechatObject?.Call("SetActivity", this);
        return lumoWechatObject?.Call("isInstallWeChat") is true;
    }

    /// <returns>0 when the payment has begun.</returns>
    public int Pay(string orderInfo, PayResultCallBack callBack)
    {
        lumoWechatObject?.Call("SetActivity", this);
        return lumoWechatObject?.Call("Pay", orderInfo, callBack) as int? ?? NoPlugIn;
    }
}
