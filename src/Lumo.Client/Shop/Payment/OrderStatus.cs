using System.Text.Json.Nodes;
using Lumo.App.Data;

namespace Lumo.App.IAP;

/// <summary>How the server says that an order stands.</summary>
static class OrderStatus
{
    /// <summary>Only of a store's purchase: it belongs to another account, and the store keeps it.</summary>
    public const int NotHere = -1;

    public const int Open = 0, Paid = 1, Failed = 2;

    /// <summary>A reply that failed or cannot be read leaves it open.</summary>
    public static int Of(ResultWithCodeAndData<string> reply) =>
        reply.Ok && HttpManager.TryReadRecord(reply.data, out JsonObject? order) ? Of(order) : Open;

    public static int Of(JsonObject order) =>
        order["status"] is JsonValue value && value.TryGetValue(out int status) ? status : Open;
}
