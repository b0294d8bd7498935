/*
 * Starts payments through the WeChat plug-in, which Init looks up once and keeps.
 */
namespace Lumo.App.Payment;

public class LumoPaymentWechat : Singleton<LumoPaymentWechat>
{
    public const string PlugInClass = "com.orvin.lumowechatpay.LumoWechatPay";

    const int NoPlugIn = -6;

    IPlugIn? _lumoWechatObject;

    public void Init() => _lumoWechatObject ??= PlugIns.Find(PlugInClass)?.Call("getInstance") as IPlugIn;

    public bool isInstallWechat()
    {
        // Makes the question possible before anyone else has called Init.
        Init();
        _lumoWechatObject?.Call("SetActivity", this);
        // Without the plug-in the answer is null, which counts as not installed.
        return _lumoWechatObject?.Call("isInstallWeChat") is true;
    }

    /// <returns>0 when the payment has begun.</returns>
    public int Pay(string orderInfo, PayResultCallBack callBack)
    {
        _lumoWechatObject?.Call("SetActivity", this);
        // Does not call Init itself; with no plug-in, or an answer that is no int, the result is
        // -6.
        return _lumoWechatObject?.Call("Pay", orderInfo, callBack) as int? ?? NoPlugIn;
    }
}
