/*
 * Sells through the Google billing plug-in. PurchaseProduct first finishes a purchase left in
 * _doingPurchaseJson, then asks the store for payment and has HandlePurchase question the server
 * until End can close the matter. Purchases that the store still holds arrive in OnQueryPurchases,
 * take the same way and wait in _unreadOrders for GetUnreadOrders. _query marks a look-through
 * that others may wait for, while _found and _awaited keep one purchase from being shown twice.
 * Init has to run first, since it connects the store.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Payment;
using static Lumo.App.Payment.GoogleIAPResultCode;

namespace Lumo.App.IAP;

/// <summary>
/// Sells through a store that keeps each purchase until it is consumed, also over a restart. The server looks at the
/// purchase's token and delivers; only then is it consumed.
/// </summary>
public class IAPChannelGoogleAndroid : IAPChannel
{
    /// <summary>
    /// BetweenQuestions and Window are seconds: 30 with steps of 3 allows at most ten questions
    /// about a purchase.
    /// </summary>
    const int TryReconnectCount = 3, Tries = 3, BetweenQuestions = 3, Window = 30;
    const string PackageName = "com.orvin.kuvo";
    /// <summary>
    /// Both in seconds of real time: for looking through held purchases, and for one answer of the
    /// plug-in.
    /// </summary>
    const double LongestQuery = 10, LongestAnswer = 300;

    /// <summary>
    /// Answers that end a purchase at once, without the server being asked.
    /// </summary>
    static readonly Dictionary<GoogleIAPResultCode, (IAPPurchaseResult Result, string Text)> Refusals = new()
    {
        [USER_CANCELED] = (IAPPurchaseResult.Canceled, LocaleKey.LumoNetError_PayCancel),
        [SERVICE_UNAVAILABLE] =
            (IAPPurchaseResult.InitError, LocaleKey.IAPChannelGoogleAndroid_OnPaymentCallBack_tempRet_errorDescribe),
        [BILLING_UNAVAILABLE] =
            (IAPPurchaseResult.InitError, LocaleKey.IAPChannelGoogleAndroid_OnPaymentCallBack_tempRet_errorDescribe1),
        [ITEM_UNAVAILABLE] =
            (IAPPurchaseResult.InitError, LocaleKey.IAPChannelGoogleAndroid_OnPaymentCallBack_tempRet_errorDescribe2),
        [DEVELOPER_ERROR] =
            (IAPPurchaseResult.Failed, LocaleKey.IAPChannelGoogleAndroid_OnPaymentCallBack_tempRet_errorDescribe3),
        [ERROR] = (IAPPurchaseResult.Failed, LocaleKey.LumoNetError_PayUnknowError),
        [ITEM_ALREADY_OWNED] =
            (IAPPurchaseResult.Failed, LocaleKey.IAPChannelGoogleAndroid_OnPaymentCallBack_tempRet_errorDescribe4),
        [ITEM_NOT_OWNED] =
            (IAPPurchaseResult.Failed, LocaleKey.IAPChannelGoogleAndroid_OnPaymentCallBack_tempRet_errorDescribe5),
    };

    bool _isInit;
    int _reconectedCount;

    /// <summary>Each is shown once, however often the store names it.</summary>
    readonly HashSet<string> _found = [];

    /// <summary>Those that the user has waited for: their own purchase shows them.</summary>
    readonly HashSet<string> _awaited = [];

    /// <summary>Looks through what the store still holds, while somebody waits for it.</summary>
    TaskCompletionSource? _query;

    /// <summary>What it has found, until somebody asks.</summary>
    List<IAPPurchaseResultData> _unreadOrders = [];

    /// <summary>A purchase that the server has given no last word on: it goes before any new one.</summary>
    string _doingPurchaseJson = "";

    static LumoPaymentGoogle Store => LumoPaymentGoogle.Instance;

    public override void Init()
    {
        // Set only when the store reports OK, so a call after a failed start tries again.
        if (_isInit) return;

        // Once connected, the plug-in tells by itself what it holds.
        _query = new();
        // _query is already set, so whoever wants products or unread orders from now on waits for
        // the store's first report.
        Store.Init(OnInitEnd, OnConnectionStateChange, (code, text) => OnQueryPurchases(code, text).Forget());
    }

    public override bool CanMakePayment() =>
        Store.GetConnectionState() == (int)SERVICE_CONNECTED && Store.GetPaymentResult() == (int)BILLING_PREPARE;

    public override async Task<IAPProductQueryResultData> GetProductsInfo(int type)
    {
        var answer = await FetchProducts(type);
        if (answer.products is not { } products) return answer;

        var prices = await FetchPrices(products);
        // No price at all after the tries means that the store is out of reach, and nothing is
        // listed. If only some are missing, those products show a price made from the server's
        // amount.
        if (prices.Count == 0)
        {
            EngineLog.Warn("GetProductsInfo:QuerySkuDetails from google failed......");
            return new() { result = IAPProductQueryResult.ServiceUnavailable };
        }

        foreach (var product in products)
            product.amountString = prices.GetValueOrDefault(product.id ?? "") ?? CashPrice.Of(product.amount);
        // Lets the held purchases be looked through first, but for 10 seconds at most; then the
        // products are returned anyway.
        if (_query is { } query) await Task.WhenAny(query.Task, Wait.Seconds(LongestQuery, real: true));
        return answer;
    }

    public override async Task<IAPPurchaseResultData> PurchaseProduct(string productId)
    {
        // One payment at a time: the store is still busy with another.
        if (Store.GetPaymentResult() == (int)BILLING_DOING)
            return new()
            {
                result = IAPPurchaseResult.Purchasing, errorCode = IAPErrorCode.Busy,
                errorDescribe = LumoNetError.IsPurchaseing,
            };

        if (_doingPurchaseJson != "")
        {
            SayEarlierPurchase();
            var earlier = await UIDialogManager.Instance.WhileLoading(FinishPurchase());
            // While the earlier purchase has no last word, or when it has just been delivered, its
            // outcome is returned and no new payment starts. Only when it was closed without
            // success does the new one go on.
            if (_doingPurchaseJson != "" || earlier.result == IAPPurchaseResult.Success) return earlier;
        }

        var (code, info) = await Answer(report => Store.Pay(
            productId, GoogleIAPSkuType.INAPP, $"{DataManager.Instance.userInfo?.id}", report));
        if (Refusals.TryGetValue(code, out var refusal))
        {
            // Not awaited: the refusal goes back at once, and the owned purchase is finished on
            // its own.
            if (code == ITEM_ALREADY_OWNED) FinishOwned().Forget();
            // The store's code is moved below the others: a code with the number 1 becomes -10.
            return new()
            {
                productId = productId, result = refusal.Result, errorCode = -9 - (int)code,
                errorDescribe = Locale.GetText(refusal.Text),
            };
        }

        // Codes that are neither refusals nor one of these three, such as the SERVICE_TIMEOUT from
        // Answer, leave nothing to follow up here.
        if (code is not (BILLING_PENDING or BILLING_PURCHASED or UNKNOWN)) return NoLastWord(productId);
        // Kept before the server is asked, so that the next PurchaseProduct can take it up again
        // if no last word comes now.
        _doingPurchaseJson = info ?? "";
        return await FinishPurchase();
    }

    public override Task<List<IAPPurchaseResultData>>? GetUnreadOrders() => FetchUnreadOrders();

    static void SayEarlierPurchase() => UIDialogManager.Instance.Toast(
        Locale.GetText(LocaleKey.IAPChannelGoogleAndroid_OnPaymentCallBack_Toast), 2);

    static IAPPurchaseResultData NoLastWord(string? productId = "") => Failed(
        productId, IAPErrorCode.NoAnswer, LumoNetError.PayConnectFail);

    static IAPPurchaseResultData Failed(string? productId, int code, string text) => new()
    {
        productId = productId ?? "", result = IAPPurchaseResult.Failed, errorCode = code, errorDescribe = text,
    };

    /// <summary>The plug-in's one answer, on the main thread. One that never comes counts as "not connected".</summary>
    static async Task<(GoogleIAPResultCode Code, string? Info)> Answer(Action<OnGoogleIAPCallBack> ask)
    {
        var answer = new TaskCompletionSource<(GoogleIAPResultCode, string?)>();
        // TrySetResult ignores a second call, so an answer given twice does not throw.
        ask((code, info) => answer.TrySetResult((code, info)));
        using var stop = new CancellationTokenSource();
        await Task.WhenAny(answer.Task, Wait.Seconds(LongestAnswer, real: true, stop.Token));
        // Ends the timer, which would otherwise run on for up to 300 seconds after an early
        // answer.
        await stop.CancelAsync();
        await Wait.Frame();
        // Looked at only after the frame, so an answer that arrives just then still counts.
        return answer.Task.IsCompleted ? await answer.Task : (SERVICE_TIMEOUT, null);
    }

    static async Task<Dictionary<string, string>> FetchPrices(IAPProduct[] products)
    {
        var ids = string.Join('|', products.Select(product => product.id));
        Dictionary<string, string> prices = [];
        for (var i = 0; i < Tries && prices.Count == 0; i++)
        {
            var (code, text) = await Answer(reply => Store.QuerySkuDetails(GoogleIAPSkuType.INAPP, ids, reply));
            // An error or an unreadable text uses up one of the three tries, and the next follows
            // without a pause.
            if (code != OK || !HttpManager.TryReadRecord(text, out GoogleSkuDetail[]? details)) continue;
            foreach (var detail in details) prices[detail.productId ?? ""] = detail.price ?? "";
        }

        return prices;
    }

    /// <summary>Whether the store agreed changes nothing: the server has given its last word.</summary>
    static async Task TryToFinalProcess(string purchaseJson)
    {
        // Up to three tries, ended by the first OK. After that the caller goes on regardless.
        for (var i = 0; i < Tries; i++)
        {
            var (code, _) = await Answer(reply => Store.FinalProcessPayment(purchaseJson, reply));
            if (code == OK) return;
        }
    }

    /// <summary>The texts of one purchase, or of several in a list.</summary>
    static IEnumerable<string> PurchasesIn(string text)
    {
        if (!text.TrimStart().StartsWith('[')) return [text];
        // An entry may be a string that holds the purchase, or an object, which is written back as
        // JSON. Either way HandlePurchase gets text. An unreadable list gives no purchases.
        return HttpManager.TryReadRecord(text, out JsonArray? list)
            ? [.. list.Select(purchase => purchase?.GetValueKind() == JsonValueKind.String
                ? (string)purchase!
                : $"{purchase?.ToJsonString()}")]
            : [];
    }

    void OnInitEnd(GoogleIAPResultCode code, string? info)
    {
        if (code == OK)
        {
            _isInit = true;
            return;
        }

        EngineLog.Warn("Init Failed...");
        ReConnect();
    }

    void OnConnectionStateChange(GoogleIAPResultCode code, string? info)
    {
        if (code == OK) return;
        EngineLog.Warn(code == SERVICE_DISCONNECTED ? "Service disconnected..." : "Cant Connect Service...");
        ReConnect();
    }

    void ReConnect()
    {
        // Failed starts and lost connections draw on the same three attempts, and the count is not
        // set back after a success.
        if (_reconectedCount >= TryReconnectCount) return;
        _reconectedCount++;
        Store.StartConnection(OnConnectionStateChange);
    }

    async Task OnQueryPurchases(GoogleIAPResultCode code, string? text)
    {
        await Wait.Frame();
        // Remembered, because FetchUnreadOrders may clear or replace _query during the waits
        // below.
        var query = _query;
        try
        {
            if (code != OK || string.IsNullOrWhiteSpace(text)) return;
            // Add is false for a text already known, so one step both filters and marks. It runs
            // lazily: a purchase is marked only when its turn comes.
            foreach (var purchase in PurchasesIn(text).Where(_found.Add))
            {
                var outcome = await HandlePurchase(purchase);
                // Forgotten again without a success, so that a later report of the store gives it
                // another try.
                if (outcome.result != IAPPurchaseResult.Success) _found.Remove(purchase);
                // Checked after the wait, so a purchase that the user began to wait for meanwhile
                // is left to FinishPurchase.
                if (!_awaited.Contains(purchase)) _unreadOrders.Add(outcome);
            }
        }
        finally
        {
            // If this query is still current, its outcomes stay until they are asked for. If it
            // was given up, or the store reported unasked, the manager is told to fetch them.
            if (query != null && _query == query) _query = null;
            else if (_unreadOrders.Count > 0) IAPManager.Instance.GetOrderUnread().Forget();
            // Comes after _query is settled, and also after an exception, so nobody waits for a
            // look-through that has ended.
            query?.TrySetResult();
        }
    }

    async Task<List<IAPPurchaseResultData>> FetchUnreadOrders()
    {
        // The store is asked only when no look-through is open and nothing is collected. Its
        // answer arrives through OnQueryPurchases.
        if (_query == null && _unreadOrders.Count == 0)
        {
            _query = new();
            Store.QueryPurchases(GoogleIAPSkuType.INAPP);
        }

        if (_query is { } query)
        {
            await Task.WhenAny(query.Task, Wait.Seconds(LongestQuery, real: true));

            // What it finds later is shown then. The server, if asked meanwhile, would tell of the same.
            if (!query.Task.IsCompleted) _unreadOrders.Add(new() { result = IAPPurchaseResult.Purchasing });
        }

        // Tells a look-through still running that it was given up, so its finally block calls the
        // manager. The list is swapped for an empty one, so each outcome is handed out once.
        _query = null;
        (var orders, _unreadOrders) = (_unreadOrders, []);
        return orders;
    }

    /// <summary>The user has paid for it before: the purchase only has to be brought to its end.</summary>
    async Task FinishOwned()
    {
        await Wait.Seconds(1);
        SayEarlierPurchase();
        await UIDialogManager.Instance.WhileLoading(IAPManager.Instance.GetOrderUnread());
    }

    async Task<IAPPurchaseResultData> FinishPurchase()
    {
        // A copy, since End empties the field before the outcome is back.
        var purchase = _doingPurchaseJson;
        // Marked before the wait, because the store may report the same purchase meanwhile.
        // Without success the mark goes, and a later look-through may show it.
        _awaited.Add(purchase);
        var outcome = await HandlePurchase(purchase);
        if (outcome.result != IAPPurchaseResult.Success) _awaited.Remove(purchase);
        return outcome;
    }

    /// <summary>Asks the server until it has a last word on the purchase.</summary>
    async Task<IAPPurchaseResultData> HandlePurchase(string purchaseJson)
    {
        if (!HttpManager.TryReadRecord(purchaseJson, out GooglePurchaseInfo? purchase)
            || purchase.GetToken() is not { Length: > 0 } token)
        {
            EngineLog.Error("支付数据为空！！！");
            // Without a token the server cannot be asked. Were it kept, it would stand before
            // every new purchase.
            if (_doingPurchaseJson == purchaseJson) _doingPurchaseJson = "";
            return NoLastWord();
        }

        var productId = purchase.GetProductId() ?? "";
        // Signing out ends the questions early. Only the pauses are counted, not the time that the
        // replies take.
        for (var elapsed = 0; elapsed < Window && IsSignedIn; elapsed += BetweenQuestions)
        {
            var reply = await HttpManager.Instance.PaymentVerifyGoogle(PackageName, productId, token);
            if (OrderStatus.Of(reply) is OrderStatus.Paid or OrderStatus.Failed or OrderStatus.NotHere)
                return await End(purchaseJson, productId, reply);

            await Wait.Seconds(BetweenQuestions, real: true);
        }

        EngineLog.Info("支付执行失败");
        // _doingPurchaseJson is left alone and the store is not told to finish, so the purchase
        // can be taken up again.
        return NoLastWord(productId);
    }

    /// <param name="lastWord">The server's, on this purchase.</param>
    async Task<IAPPurchaseResultData> End(
        string purchaseJson, string productId, ResultWithCodeAndData<string> lastWord)
    {
        var status = OrderStatus.Of(lastWord);
        // Paid and failed purchases are both finished in the store. One that is NotHere is not, so
        // the store keeps it.
        if (status != OrderStatus.NotHere) await TryToFinalProcess(purchaseJson);
        if (status == OrderStatus.Paid) await RefreshBalances();
        // Compared first, because End also serves held purchases while a different one may stand
        // in the field.
        if (_doingPurchaseJson == purchaseJson) _doingPurchaseJson = "";
        return status switch
        {
            OrderStatus.Paid => new()
            {
                productId = productId, result = IAPPurchaseResult.Success,
                errorDescribe = LumoNetError.PaySuccess, resultDatas = lastWord.data!,
            },
            OrderStatus.Failed => Failed(productId, IAPErrorCode.OrderFailed, LumoNetError.PayFail),
            _ => Failed(productId, IAPErrorCode.Canceled, LumoNetError.PayFail),
        };
    }
}
