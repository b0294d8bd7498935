/*
 * Connects the Alipay plug-in to MainlandChannel by supplying the payment type, the error code and
 * text key, the call that opens the payment and the meaning of its reports.
 */
using Lumo.App.Payment;

namespace Lumo.App.IAP;

public class IAPChannelAliPayAndroid : MainlandChannel
{
    /// <summary>Reports of the app. The first three leave the last word to the server.</summary>
    const int Paid = 9000, Processing = 8000, Pending = 6004;
    const int Refused = 4000, Repeated = 5000, Canceled = 6001, NoConnection = 6002;

    protected override int PaymentType => 0;

    protected override int OffSaleCode => IAPErrorCode.OffSale;

    protected override string AppMissingKey => LocaleKey.IAPChannelAliPayAndroid_PurchaseProduct_Toast;

    public override void Init() => LumoPaymentAliPay.Instance.Init();

    protected override int Pay(string order, PayResultCallBack report) =>
        LumoPaymentAliPay.Instance.Pay(order, report);

    /// <summary>
    /// Null means that the report settles nothing: even 9000 is not taken as a success here. A 6001
    /// ends as Canceled, and a number not listed ends as PurchaseError.
    /// </summary>
    protected override IAPPurchaseResultData? Read(int report) => report switch
    {
        Paid or Processing or Pending => null,
        Refused or Repeated or NoConnection =>
            Ended(IAPPurchaseResult.Failed, IAPErrorCode.PaymentFailed, LumoNetError.PayFail),
        Canceled => Ended(IAPPurchaseResult.Canceled, IAPErrorCode.Canceled, LumoNetError.PayCancel),
        _ => Ended(IAPPurchaseResult.PurchaseError, IAPErrorCode.OrderFailed, LumoNetError.PayUnknowError),
    };
}
