using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Lumo.App.Data;

namespace Lumo;

// From a finished request to a result record. A reply that cannot be read is the code "E_1", never an exception.
public partial class HttpManager
{
    static readonly JsonSerializerOptions _compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static ResultWithCodeAndData<T> GetDefaultResult<T>() =>
        new() { code = LumoNetCode.Default, error = LumoNetError.Default };

    public static ResultWithCodeAndData<T> GetDefaultResultWithWhatever<T>(string jsonText) =>
        ProcessHttpResult(jsonText, JsonText.Read<T>);

    public static ResultWithCodeAndData<string> GetDefaultResultWithString(string jsonText) =>
        ProcessHttpResult(jsonText, text => text);

    /// <summary>
    /// Reads an envelope {code, desc, data}. An array, or an object without "code", is the payload as a whole.
    /// </summary>
    public static ResultWithCodeAndData<T> ProcessHttpResult<T>(string jsonText, Func<string, T?> onProcessDataFunc) =>
        OrUnreadable(() =>
        {
            var text = jsonText.Trim();
            var envelope = text.StartsWith('[') ? null : ObjectOf(text);
            if (envelope?.ContainsKey("code") != true) return Accepted(onProcessDataFunc(text));
            if (Refusal<T>(envelope) is { } refusal) return refusal;
            var payload = envelope.TryGetPropertyValue("data", out var data) ? PayloadText(data) : "";
            return Accepted(onProcessDataFunc(payload));
        });

    /// <summary>Reads an envelope and nothing else, and keeps the payload of a refusal too.</summary>
    public static ResultWithCodeAndData<string> ParseResultWithFallbackData(string jsonText) => OrUnreadable(() =>
    {
        var envelope = ObjectOf(jsonText);
        var result = Refusal<string>(envelope) ?? Accepted("");
        var data = envelope["data"];
        var kept = data?.GetValueKind() is JsonValueKind.Array or JsonValueKind.Object or JsonValueKind.String;
        result.data = kept ? PayloadText(data) : "";
        return result;
    });

    public Task<ResultWithCodeAndData<T>> HttpRequest_ProcessJsonData<T>(
        string pathUrl, HttpParam? paras, HttpMethodType methodType) =>
        HttpRequest_Process(pathUrl, paras, methodType, JsonText.Read<T>);

    public Task<ResultWithCodeAndData<string>> HttpRequest_ProcessString(
        string pathUrl, HttpParam? paras, HttpMethodType methodType) =>
        HttpRequest_Process(pathUrl, paras, methodType, text => text);

    public async Task<ResultWithCodeAndData<T>> HttpRequest_Process<T>(
        string pathUrl, HttpParam? paras, HttpMethodType methodType, Func<string, T?> onProcessDataFunc)
    {
        using var reply = await HttpRequestCommon(pathUrl, paras, methodType)
            ?? throw new ArgumentOutOfRangeException(nameof(methodType));
        return reply.Status == 200 ? ProcessHttpResult(reply.Text, onProcessDataFunc) : Failure<T>(reply);
    }

    /// <summary>For payloads that were kept as text. What cannot be read, or is nothing, is logged and answers false.</summary>
    internal static bool TryReadRecord<T>(string? text, [NotNullWhen(true)] out T? record) where T : class
    {
        record = null;
        try
        {
            record = JsonText.Read<T>(text ?? "");
        }
        catch (JsonException e)
        {
            LogUnreadable(e);
        }

        return record != null;
    }

    internal static void LogUnreadable(Exception e)
    {
        EngineLog.Warn(e.Message);
        EngineLog.Warn(e.StackTrace ?? "");
    }

    /// <summary>Without one, what was asked for may be there, or done, all the same.</summary>
    internal static bool IsAnswer(WebCall reply) => reply.Status == 200 || !string.IsNullOrEmpty(reply.Reply(user_code));

    /// <summary>
    /// The result of any status but 200: the server's code and message where it sent one, else the status.
    /// </summary>
    internal static ResultWithCodeAndData<T> Failure<T>(WebCall reply)
    {
        var result = new ResultWithCodeAndData<T>();
        (result.code, result.error) = WebUtility.UrlDecode(reply.Reply(user_msg)) is { Length: > 0 } message
            ? (reply.Reply(user_code), message)
            : ($"{reply.Status}", LumoNetError.ConnectionUnstable);
        DebugTool.Log(DebugTool.Format.warning, reply.Address, $"[{result.code}, {result.error}]");
        return result;
    }

    static ResultWithCodeAndData<T> Accepted<T>(T? data) =>
        new() { success = true, code = LumoNetCode.HTTPOK, data = data };

    /// <summary>None when the envelope's code is "0".</summary>
    static ResultWithCodeAndData<T>? Refusal<T>(JsonObject envelope)
    {
        var (code, desc) = (TextOf("code"), TextOf("desc"));
        return code == LumoNetCode.OK ? null : new() { code = code, error = desc };

        string? TextOf(string name) =>
            envelope.ContainsKey(name)
                ? (string?)envelope[name]
                : throw new JsonException($"The envelope lacks \"{name}\".");
    }

    static JsonObject ObjectOf(string text) =>
        JsonText.Tree(text) as JsonObject ?? throw new JsonException("The reply is no JSON object.");

    static string PayloadText(JsonNode? data) =>
        data?.GetValueKind() == JsonValueKind.String ? (string)data! : data?.ToJsonString(_compact) ?? "null";

    static ResultWithCodeAndData<T> OrUnreadable<T>(Func<ResultWithCodeAndData<T>> read)
    {
        try
        {
            return read();
        }
        catch (Exception e)
        {
            LogUnreadable(e);
            return new() { code = LumoNetCode.SerializeFailed, error = LumoNetError.SerializeFailed };
        }
    }
}
