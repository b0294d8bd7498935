namespace Orvin.Foundation.Common;

public static partial class Utility
{
    /// <summary>
    /// JSON through an exchangeable helper. The asynchronous forms carry every failure in their task.
    /// </summary>
    public static class Json
    {
        static IJsonHelper? _jsonHelper = new DefaultJsonHelper();

        static Json() => Loop.OnReset(() => _jsonHelper = new DefaultJsonHelper());

        public interface IJsonHelper
        {
            string ToJson<T>(T obj);

            string ToJson(object? obj);

            T? ToObject<T>(string json);

            object? ToObject(Type objectType, string json);

            Task<string> ToJsonAsync<T>(T obj);

            Task<string> ToJsonAsync(object? obj);

            Task<T?> ToObjectAsync<T>(string json);

            Task<object?> ToObjectAsync(Type objectType, string json);
        }

        public static void SetJsonHelper(IJsonHelper? helper) => _jsonHelper = helper;

        public static string ToJson<T>(T obj) => CheckValid().ToJson(obj);

        public static string ToJson(object? obj) => CheckValid().ToJson(obj);

        public static T? ToObject<T>(string json) => CheckValid().ToObject<T>(json);

        public static object? ToObject(Type objectType, string json) => CheckValid().ToObject(objectType, json);

        public static async Task<string> ToJsonAsync<T>(T obj) => await CheckValid().ToJsonAsync(obj);

        public static async Task<string> ToJsonAsync(object? obj) => await CheckValid().ToJsonAsync(obj);

        public static async Task<T?> ToObjectAsync<T>(string json) => await CheckValid().ToObjectAsync<T>(json);

        public static async Task<object?> ToObjectAsync(Type objectType, string json) =>
            await CheckValid().ToObjectAsync(objectType, json);

        static IJsonHelper CheckValid() => _jsonHelper ?? throw new FrameworkException("JSON helper is invalid.");
    }
}
