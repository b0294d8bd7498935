/*
 * Builds the requests for the mall's lists and items, for purchases, for the user's balances and
 * their conversion, and for the rename card. The closing call has to match the form of the
 * server's reply: AsText, AsRecord and the AsEnvelope family read it differently, so it cannot be
 * swapped freely. GetShopElementList sends nothing itself but reshapes the result of
 * GetShopItemList. Calls that spend a balance mostly carry Booked, while plain reads do not.
 */
using Lumo.App;
using Lumo.App.Data;
using static Lumo.ApiRequest;

namespace Lumo;

// The mall, the balances and the rename card.
public partial class HttpManager
{
    /// <summary>
    /// The lower bound for lastId is 1 here, not 0 as in most lists, so both 0 and -1 ask for the
    /// first page. A negative applyGender gives no gender filter, while 0 is still sent.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetProductList(long lastId, int pageSize, int applyGender) =>
        Post("/product/list", ("lastId", AtLeast(1, lastId)), ("applyGender", AtLeast(0, applyGender))).AsText();

    /// <summary>Refusals come in the envelope; the headers of a failure are not read.</summary>
    public Task<ResultWithCodeAndData<ProductDetailData>> GetProduct(long mallItemId) =>
        Post("/mall/", ("mallItemId", mallItemId)).LogBody()
            .As(reply => GetDefaultResultWithWhatever<ProductDetailData>(reply.Text),
                readFailure: StatusFailure<ProductDetailData>);

    /// <summary>
    /// Asks for a product on another path than GetProduct(long), which takes a mall item. The
    /// second argument only selects this overload; its value is not sent.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetProduct(long productId, int temp) =>
        Post("/product/", ("productId", productId)).AsText();

    public Task<ResultWithCodeAndData<string>> GetCategoryList() => Post("/mall/categories").AsEnvelopeText();

    /// <summary>A third category counts only together with a second one.</summary>
    public Task<ResultWithCodeAndData<List<ShopItemData>>> GetShopItemList(
        int pageNo, int pageSize, int bodyType, string? primaryCategory, string? secondCategory,
        string? thirdCategory) =>
        Post("/mall/items", ("pageNo", pageNo), ("pageSize", pageSize), ("bodyType", AtLeast(0, bodyType)),
            ("secondCategory", UnlessEmpty(secondCategory)),
            ("thirdCategory", string.IsNullOrEmpty(secondCategory) ? null : UnlessEmpty(thirdCategory)))
            .AsEnvelope<List<ShopItemData>>();

    /// <summary>
    /// Gives a page of the mall as elements, the form that can hold mall items as well as gacha
    /// entrances. Each item from GetShopItemList is wrapped in order, so the page has as many
    /// elements as the list had items.
    /// </summary>
    public async Task<ResultWithCodeAndData<ShopElementsResult>> GetShopElementList(
        int page, string? lastVirtualCode, int pageSize, int bodyType,
        string? primaryCategory, string? secondCategory, string? thirdCategory)
    {
        var items = await GetShopItemList(page, pageSize, bodyType, primaryCategory, secondCategory, thirdCategory);
        // The data can be null, after a failure for one, so an empty list stands in and the
        // conversion cannot throw on it.
        var elements = (items.data ?? []).ConvertAll(
            item => new ShopElementData { type = ShopElementData.ElementType_MallItem, mallItem = item });
        // A failure gives null data, not an empty page, so callers can tell the two apart. A
        // success without data gives a page with no elements.
        var data = items.success ? new ShopElementsResult { elements = elements } : null;
        // Success, code and error are carried over unchanged, because the type of the data differs
        // and the result cannot be passed on as it is.
        return new() { success = items.success, code = items.code, error = items.error, data = data };
    }

    /// <summary>A negative id sends nothing and gives no result.</summary>
    public async Task<ResultWithCodeAndData<string>?> PurchaseItem(long productId) =>
        productId < 0 ? null : await Post("product/purchase", ("productId", productId)).AsText();

    /// <summary>"A0407": too few coins; "A0411": too few diamonds.</summary>
    public Task<ResultWithCodeAndData<string>> PurchaseItem(long mallItemId, int price, string currencyType) =>
        Post("mall/purchase", ("mallItemId", mallItemId), ("price", price), ("currencyType", currencyType))
            .Booked().LogStatus().LogBody().AsEnvelopeText();

    public Task<ResultWithCodeAndData<string>> GetUserItems() => Post("user/product/list").AsText();

    /// <summary>
    /// The user's balances, read into a record instead of being left as text.
    /// </summary>
    public Task<ResultWithCodeAndData<UserAssetConsumble>> GetUserConsumables() =>
        Post("user/property").AsRecord<UserAssetConsumble>();

    /// <summary>The amount is that of the currency obtained.</summary>
    public Task<ResultWithCodeAndData<string>> UserPropertyConversion(
        int consumePropertyType, int targetPropertyType, int targetPropertyAmount) =>
        Post("/user/property/conversion",
            ("consumePropertyType", consumePropertyType), ("targetPropertyType", targetPropertyType),
            ("targetPropertyAmount", targetPropertyAmount)).Booked().AsEnvelopeText();

    /// <summary>
    /// Only reads the rate for a pair of currencies. The order matters: the first is the one given
    /// away, the second the one obtained.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> ConversionRate(int consumePropertyType, int targetPropertyType) =>
        Get("/user/property/conversion/rate",
            ("consumePropertyType", consumePropertyType), ("targetPropertyType", targetPropertyType)).AsEnvelopeText();

    public Task<ResultWithCodeAndData<RenameCardData>> GetRenameCardInfo() =>
        Get("user/rename/card/info").AsEnvelope<RenameCardData>();

    /// <summary>
    /// Sends no price or id; it is Booked like the other purchases that change a balance.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> PurchaseRenameCard() =>
        Post("user/rename/card/purchase").Booked().AsEnvelopeText();

    /// <summary>
    /// GetProduct uses this to read a failed reply. It builds the result from the HTTP status
    /// alone: a 503 gives the code "503", and the error is ConnectionUnstable whatever the status
    /// was. The address and status are logged as a warning first.
    /// </summary>
    static ResultWithCodeAndData<T> StatusFailure<T>(WebCall reply)
    {
        DebugTool.Log(DebugTool.Format.warning, reply.Address, $"[{reply.Status}, {LumoNetError.ConnectionUnstable}]");
        return new() { code = $"{reply.Status}", error = LumoNetError.ConnectionUnstable };
    }
}
