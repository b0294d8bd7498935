/*
 * Connects the WeChat plug-in to MainlandChannel and adds one condition, that the app is
 * installed. CanMakePayment and PurchaseProduct both check this before they turn to the base
 * class, which uses Pay to open the app and Read to judge its report.
 */
using Lumo.App.Payment;

namespace Lumo.App.IAP;

/// <summary>Pays through an app that has to be there.</summary>
public class IAPChannelWechatPayAndroid : MainlandChannel
{
    const int Paid = 0, Refused = -1, Canceled = -2;

    protected override int PaymentType => 1;

    protected override int OffSaleCode => IAPErrorCode.NotStarted;

    protected override string AppMissingKey => LocaleKey.IAPChannelWechatPayAndroid_PurchaseProduct_Toast;

    public override void Init() => LumoPaymentWechat.Instance.Init();

    public override bool CanMakePayment() => LumoPaymentWechat.Instance.isInstallWechat() && base.CanMakePayment();

    /// <summary>
    /// Without the app the base flow is not started, and the outcome is an InitError with the code
    /// NoApp.
    /// </summary>
    public override async Task<IAPPurchaseResultData> PurchaseProduct(string productId) =>
        LumoPaymentWechat.Instance.isInstallWechat()
            ? await base.PurchaseProduct(productId)
            : Ended(IAPPurchaseResult.InitError, IAPErrorCode.NoApp, LumoNetError.NoAPP);

    protected override int Pay(string order, PayResultCallBack report) =>
        LumoPaymentWechat.Instance.Pay(order, report);

    /// <summary>
    /// Only 0 gives null, which leaves the outcome open. -1 ends as Failed, -2 as Canceled, and any
    /// other number, say -5, as PurchaseError.
    /// </summary>
    protected override IAPPurchaseResultData? Read(int report) => report switch
    {
        Paid => null,
        Refused => Ended(IAPPurchaseResult.Failed, IAPErrorCode.PaymentFailed, LumoNetError.PayFail),
        Canceled => Ended(IAPPurchaseResult.Canceled, IAPErrorCode.Canceled, LumoNetError.PayCancel),
        _ => Ended(IAPPurchaseResult.PurchaseError, IAPErrorCode.OrderFailed, LumoNetError.PayUnknowError),
    };
}
