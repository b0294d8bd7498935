using Orvin.Foundation.Common;

namespace Lumo;

/// <summary>
/// Like the default helper, except that the asynchronous forms carry a failure in their task instead of throwing it.
/// </summary>
public class AppJsonHelper : DefaultJsonHelper, Utility.Json.IJsonHelper
{
    public new async Task<string> ToJsonAsync<T>(T obj) => await base.ToJsonAsync(obj);

    public new async Task<string> ToJsonAsync(object? obj) => await base.ToJsonAsync(obj);

    public new async Task<T?> ToObjectAsync<T>(string json) => await base.ToObjectAsync<T>(json);

    public new async Task<object?> ToObjectAsync(Type objectType, string json) =>
        await base.ToObjectAsync(objectType, json);
}
