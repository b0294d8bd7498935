namespace Orvin.Foundation.Common;

/// <summary>The engine's reader and writer; the asynchronous forms have ended when they return.</summary>
public class DefaultJsonHelper : Utility.Json.IJsonHelper
{
    public string ToJson<T>(T obj) => JsonText.Write(obj);

    public string ToJson(object? obj) => JsonText.Write(obj);

    public T? ToObject<T>(string json) => JsonText.Read<T>(json);

    public object? ToObject(Type objectType, string json) => JsonText.Read(objectType, json);

    public Task<string> ToJsonAsync<T>(T obj) => Task.FromResult(ToJson(obj));

    public Task<string> ToJsonAsync(object? obj) => Task.FromResult(ToJson(obj));

    public Task<T?> ToObjectAsync<T>(string json) => Task.FromResult(ToObject<T>(json));

    public Task<object?> ToObjectAsync(Type objectType, string json) => Task.FromResult(ToObject(objectType, json));
}
