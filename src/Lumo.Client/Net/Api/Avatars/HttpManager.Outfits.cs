/*
 * Sends the calls for role suits under "/body/suit" and for saved outfits under "/user/suit". Each
 * method builds one request, returns its task without awaiting it and keeps no state, so paging
 * cursors and ids are the caller's to hold. Calls ending in AsEnvelope give a typed record, while
 * those ending in AsEnvelopeText leave the JSON to the caller.
 */
using Lumo.App.Data;
using static Lumo.ApiRequest;

namespace Lumo;

// The catalogue's role suits, and the outfits that the user saved.
public partial class HttpManager
{
    /// <summary>A page of the role suits that the user has begun to collect.</summary>
    public Task<ResultWithCodeAndData<string>> GetRoleSuitList(int pageSize, long lastVirtualId = 0) =>
        Post("/body/suit/list/personal", ("lastId", lastVirtualId), ("pageSize", pageSize)).AsEnvelopeText();

    /// <summary>
    /// The cursor starts at -1 and passes through UnlessFirst, whereas GetRoleSuitList starts at 0
    /// and sends its cursor unchanged as "lastId"; don't swap the two start values.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetRoleSuitMallList(long lastVirtualId = -1, int pageSize = 6) =>
        Post("/body/suit/list/mall", ("lastVirtualId", UnlessFirst(lastVirtualId)), ("pageSize", pageSize))
            .LogBody().AsEnvelopeText();

    public Task<ResultWithCodeAndData<BodySuitTabData>> GetBodySuit(long suitId) =>
        Post("/body/suit/", ("suitId", suitId)).AsEnvelope<BodySuitTabData>();

    public Task<ResultWithCodeAndData<SuitCharacterConfigData>> GetSuitConfig(long suitId) =>
        Post("/body/suit/get-body-config", ("suitId", suitId)).AsEnvelope<SuitCharacterConfigData>();

    public Task<ResultWithCodeAndData<BodySuitItemData>> GetSuitItems(long suitId) =>
        Post("/body/suit/items", ("suitId", suitId)).AsEnvelope<BodySuitItemData>();

    /// <summary>
    /// A chapter's id is what GetSuitTaleContent takes as taleId; check its unlock for 1 first.
    /// </summary>
    public Task<ResultWithCodeAndData<List<StoryData>>> GetSuitTale(long suitId) =>
        Post("/body/suit/tale", ("suitId", suitId)).AsEnvelope<List<StoryData>>();

    public Task<ResultWithCodeAndData<string>> GetSuitTaleContent(long taleId) =>
        Post("/body/suit/tale/content", ("taleId", taleId)).AsEnvelopeText();

    /// <summary>
    /// The cursor goes out exactly as given, so a -1 would reach the server as -1.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetUserSuitList(int pageSize, long lastId, int showAll, int bodyType) =>
        Get("/user/suit/list", ("pageSize", pageSize), ("lastId", lastId), ("showAll", showAll), ("bodyType", bodyType))
            .AsEnvelopeText();

    public Task<ResultWithCodeAndData<CustomizeSuitSlot>> GetUserSuitCount() =>
        Get("/user/suit/count").AsEnvelope<CustomizeSuitSlot>();

    public Task<ResultWithCodeAndData<string>> GetUserSuitConfig(long suitId) =>
        Get("/user/suit/", ("suitId", suitId)).AsEnvelopeText();

    /// <summary>
    /// Carries Once() like AddBodyCard and SaveCombineList, which also add a record; renaming and
    /// deleting go without it.
    /// </summary>
    public Task<ResultWithCodeAndData<CustomizeSuitData>> SaveCustomSuit(
        string suitConfig, string name, int bodyType, string thumbnail) =>
        Post("/user/suit/save",
            ("suitConfig", UnlessEmpty(suitConfig)), ("name", UnlessEmpty(name)), ("bodyType", bodyType),
            ("thumbnail", UnlessEmpty(thumbnail))).Once().AsEnvelope<CustomizeSuitData>();

    /// <summary>
    /// Sends just the name, so a changed configuration or thumbnail cannot be stored this way.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> UpdateCustomSuit(long suitId, string name) =>
        Post("/user/suit/name/update", ("suitId", suitId), ("name", UnlessEmpty(name))).AsEnvelopeText();

    public Task<ResultWithCodeAndData<string>> DeleteCustomSuit(long suitId) =>
        Post("/user/suit/delete", ("suitId", suitId)).AsEnvelopeText();

    /// <summary>
    /// Supplies the price and currencyType for UserSuitPurchase. That method takes the currency
    /// first, PurchaseUserBodySlot the price first, and both are ints, so a swap still compiles.
    /// </summary>
    public Task<ResultWithCodeAndData<CustomizeSuitPurchaseInfo>> UserSuitPurchaseInfo() =>
        Get("/user/suit/purchase/info").AsEnvelope<CustomizeSuitPurchaseInfo>();

    /// <summary>Buys one more outfit slot.</summary>
    public Task<ResultWithCodeAndData<string>> UserSuitPurchase(int currencyType, int price) =>
        Post("/user/suit/purchase", ("currencyType", currencyType), ("price", price)).Booked().AsEnvelopeText();
}
