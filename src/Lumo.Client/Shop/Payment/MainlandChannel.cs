using Lumo.App.Panel;
using Lumo.App.Payment;

namespace Lumo.App.IAP;

/// <summary>
/// What the mainland's services share: the server makes an order, their app has it paid, and the server is asked until
/// it has delivered. What the app says is never taken for a delivery.
/// </summary>
public abstract class MainlandChannel : IAPChannel
{
    const int BetweenQuestions = 3, Window = 30;
    const double StartSeconds = 0.5;

    /// <summary>Back in the program for so long, the user has finished in an app that reports nothing.</summary>
    const float SilenceSeconds = 4;

    Attempt? _attempt;

    /// <summary>The server's number for the service.</summary>
    protected abstract int PaymentType { get; }

    protected abstract int OffSaleCode { get; }

    protected abstract string AppMissingKey { get; }

    public override bool CanMakePayment() => _attempt == null;

    public override async Task<IAPProductQueryResultData> GetProductsInfo(int type)
    {
        var answer = await FetchProducts(type);
        foreach (var product in answer.products ?? []) product.amountString = CashPrice.Of(product.amount);
        return answer;
    }

    public override async Task<IAPPurchaseResultData> PurchaseProduct(string productId)
    {
        if (_attempt != null) return Ended(IAPPurchaseResult.Purchasing, IAPErrorCode.Busy, LumoNetError.IsPurchaseing);
        var attempt = _attempt = new();
        var watcher = IAPApplicationFocusCallback.Watch(
            () => AskUnlessReported(attempt), SilenceSeconds);
        try
        {
            return await Buy(attempt, productId);
        }
        finally
        {
            watcher.Clear();
            _attempt = null;
        }
    }

    /// <returns>0 when the app has the order.</returns>
    protected abstract int Pay(string order, PayResultCallBack report);

    /// <summary>What a report of the app means; none when only the server knows.</summary>
    protected abstract IAPPurchaseResultData? Read(int report);

    protected static IAPPurchaseResultData Ended(IAPPurchaseResult result, int code, string? text) =>
        new() { result = result, errorCode = code, errorDescribe = text ?? "" };

    async Task<IAPPurchaseResultData> Buy(Attempt attempt, string productId)
    {
        var reply = await HttpManager.Instance.PaymentCreate(PaymentType, productId);
        if (reply.code == LumoNetCode.CLIENTCASHPRODUCTOFFLINE) return Ended(IAPPurchaseResult.OffLine, OffSaleCode, reply.error);
        if (!reply.Ok) return Ended(IAPPurchaseResult.Failed, IAPErrorCode.NotStarted, reply.error);
        if (!HttpManager.TryReadRecord(reply.data, out PaymentCreateData? order)
            || !long.TryParse(order.cashOrderId, out attempt.Order))
            return Ended(IAPPurchaseResult.Failed, IAPErrorCode.NotStarted, LumoNetError.PayFail);

        var started = string.IsNullOrEmpty(order.paymentOrder)
            ? IAPErrorCode.NotStarted
            : Pay(order.paymentOrder, (result, error, id) => Hear(attempt, result, error, id).Forget());
        if (started == IAPErrorCode.NoApp) UIDialogManager.Instance.Toast(Locale.GetText(AppMissingKey), 1);
        if (started != 0) return Ended(IAPPurchaseResult.InitError, IAPErrorCode.NotStarted, LumoNetError.InitPayFail);
        await Wait.Seconds(StartSeconds, real: true);
        return await attempt.Outcome.Task;
    }

    /// <summary>The app's report, which comes on a thread of its own.</summary>
    async Task Hear(Attempt attempt, int result, string? error, string? transactionId)
    {
        await Wait.Frame();
        EngineLog.Info($"result = {result}, transactionId = {transactionId}, error = {error}");
        attempt.IsReported = true;
        if (Read(result) is { } outcome) attempt.Outcome.TrySetResult(outcome);
        else await Ask(attempt);
    }

    void AskUnlessReported(Attempt attempt)
    {
        if (!attempt.IsReported) Ask(attempt).Forget();
    }

    async Task Ask(Attempt attempt)
    {
        for (var elapsed = 0; elapsed < Window && IsSignedIn && !attempt.IsOver; elapsed += BetweenQuestions)
        {
            var reply = await HttpManager.Instance.PaymentQuery(attempt.Order);
            if (attempt.IsOver) return;
            switch (OrderStatus.Of(reply))
            {
                case OrderStatus.Paid:
                    await RefreshBalances();
                    var success = Ended(IAPPurchaseResult.Success, 0, LumoNetError.PaySuccess);
                    success.resultDatas = reply.data!;
                    attempt.Outcome.TrySetResult(success);
                    return;
                case OrderStatus.Failed:
                    attempt.Outcome.TrySetResult(
                        Ended(IAPPurchaseResult.Failed, IAPErrorCode.OrderFailed, LumoNetError.PayFail));
                    return;
            }

            await Wait.Seconds(BetweenQuestions);
        }

        attempt.Outcome.TrySetResult(
            Ended(IAPPurchaseResult.Failed, IAPErrorCode.NoAnswer, LumoNetError.PayConnectFail));
    }

    /// <summary>One purchase. Two questions may run for it; the first final answer counts.</summary>
    sealed class Attempt
    {
        public long Order;
        public bool IsReported;

        public TaskCompletionSource<IAPPurchaseResultData> Outcome { get; } = new();

        public bool IsOver => Outcome.Task.IsCompleted;
    }
}
