/*
 * Builds the requests for products sold for money, from the tabs and lists to the orders and the
 * checks of store payments. PaymentCreate starts a payment for a product, PaymentQuery asks about
 * an order by its id, and the two verify methods hand the server the proof from the app store.
 * Replies are read as envelopes, except that of PaymentVerifyIOS.
 */
using System.Text;
using Lumo.App.Data;
using Lumo.App.Panel;
using static Lumo.ApiRequest;

namespace Lumo;

// What money buys, and its orders.
public partial class HttpManager
{
    /// <summary>
    /// The type in each returned tab is the number that PaymentGetProductList takes.
    /// </summary>
    public Task<ResultWithCodeAndData<List<ExpenseTabData>>> ProduceTabInfo() =>
        Post("/cash/product/tab").AsEnvelope<List<ExpenseTabData>>();

    /// <summary>Type 0 diamonds, 1 bonus packs, 2 monthly cards.</summary>
    public Task<ResultWithCodeAndData<string>> PaymentGetProductList(int type) =>
        Post("/cash/product/list", ("type", type)).AsEnvelopeText();

    public Task<ResultWithCodeAndData<ExpenseDetailData>> CashDetailProductInfo(string productId) =>
        Post("/cash/product/detail", ("productId", UnlessEmpty(productId))).AsEnvelope<ExpenseDetailData>();

    public Task<ResultWithCodeAndData<string>> GetPromotionDescription() =>
        Post("/cash/product/promotion/description").AsEnvelopeText();

    public Task<ResultWithCodeAndData<MoonCardLoginPrivilegeData>> GetPrivilege() =>
        Post("/cash/product/sign/privilege").AsEnvelope<MoonCardLoginPrivilegeData>();

    /// <summary>A paid order whose outcome the user has not been shown.</summary>
    public Task<ResultWithCodeAndData<string>> GetOrderUnread() => Post("/cash/order/unread").AsEnvelopeText();

    /// <summary>
    /// UnlessEmpty keeps an empty product id from going out as a value, as in the other calls here
    /// that use it.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> PaymentCreate(int paymentType, string cashProductId) =>
        Post("/payment/create", ("paymentType", paymentType), ("cashProductId", UnlessEmpty(cashProductId)))
            .AsEnvelopeText();

    /// <summary>
    /// Takes the id of the order, not that of the product given to PaymentCreate.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> PaymentQuery(long cashOrderId) =>
        Post("/payment/query", ("cashOrderId", cashOrderId)).AsEnvelopeText();

    public Task<ResultWithCodeAndData<string>> PaymentVerifyGoogle(
        string appPackageName, string productId, string token) =>
        Post("/payment/google/verify",
            ("appPackageName", UnlessEmpty(appPackageName)), ("productId", UnlessEmpty(productId)),
            ("token", UnlessEmpty(token))).AsEnvelopeText();

    /// <summary>
    /// Sends a JSON body through PostJson, where PaymentVerifyGoogle sends form fields, and reads
    /// the reply with AsText.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> PaymentVerifyIOS(string receipt, string transactionId)
    {
        // In this $$ literal single braces are plain text and double ones enclose values. It puts
        // no quotes around the values, so JsonText.Write has to supply quotes and escapes: "t1"
        // and "r1" give {"transactionId":"t1", "receipt":"r1"}.
        var body = $$"""{"transactionId":{{JsonText.Write(transactionId)}}, "receipt":{{JsonText.Write(receipt)}}}""";
        return PostJson("/payment/apple/verify", Encoding.UTF8.GetBytes(body)).AsText();
    }
}
