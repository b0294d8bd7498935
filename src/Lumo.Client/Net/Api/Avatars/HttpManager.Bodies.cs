using Lumo.App.Data;
using static Lumo.ApiRequest;

namespace Lumo;

// The account's avatars and their slots.
public partial class HttpManager
{
    const int BodySaveSeconds = 60;

    /// <summary>The JSON of a <see cref="UserBodyParameter"/>; without an id, of the current one.</summary>
    public Task<ResultWithCodeAndData<string>> GetBody(string? bodyId) =>
        Post("/body/get", ("bodyId", UnlessEmpty(bodyId))).AsText();

    public Task<ResultWithCodeAndData<bool>> SetBody(long bodyId) => Post("/body/set", ("bodyId", bodyId)).AsDone();

    public Task<ResultWithCodeAndData<string>> GetBodyList() => Get("/body/list").AsText();

    public Task<ResultWithCodeAndData<string>> AddBodyCard(
        string body, string bodyThumbnail, int bodyType, int style) =>
        Post("/body/add", ("body", body), ("bodyThumbnail", bodyThumbnail), ("bodyType", bodyType), ("style", style))
            .Once().AsText();

    /// <summary>The form holds "body", "bodyThumbnail" and "bodyId".</summary>
    public Task<ResultWithCodeAndData<bool>> UpdateBodyParameter(WwwForm www) =>
        Post("/body/update", www).Within(BodySaveSeconds).AsDone();

    public Task<ResultWithCodeAndData<string>> UpdateBodyParameter(
        long bodyId, string body, string bodyThumbnail, int bodyType = -1, int renderingStyle = -1) =>
        Post("/body/update",
            ("bodyId", bodyId), ("body", body), ("bodyThumbnail", bodyThumbnail), ("bodyType", AtLeast(0, bodyType)),
            ("style", AtLeast(0, renderingStyle))).Within(BodySaveSeconds).AsText();

    public Task<ResultWithCodeAndData<bool>> DeleteRoleCard(string bodyId) =>
        Post("/body/delete", ("bodyId", bodyId)).LogBody().AsDone();

    /// <summary>The number of slots, used ones included.</summary>
    public Task<ResultWithCodeAndData<string>> FetchBodySlot() => Get("/body/slot/count").AsText();

    public Task<ResultWithCodeAndData<BodySlotData>> FetchBodySlotPurchase() =>
        Get("/user/body-slot/").AsEnvelope<BodySlotData>();

    /// <summary>The next one has another price, also when nobody knows yet that this one was bought.</summary>
    public Task<ResultWithCodeAndData<T>> PurchaseUserBodySlot<T>(int price, int currencyType) =>
        Post("/user/body-slot/purchase", ("price", price), ("currencyType", currencyType))
            .Booked("slot").LogStatus().AsEnvelope<T>();

    /// <inheritdoc cref="PurchaseItem(long)"/>
    public Task<ResultWithCodeAndData<string>?> PurchaseBodySlotRequest(long productId) => PurchaseItem(productId);
}
