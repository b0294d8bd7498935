using System.Text.Json;

namespace Lumo.App.Data;

public static class ResultReading
{
    /// <summary>The record that a reply holds as JSON. One that cannot be read has failed.</summary>
    public static ResultWithCodeAndData<T> Read<T>(this ResultWithCodeAndData<string> reply) where T : class
    {
        var result = new ResultWithCodeAndData<T> { success = reply.success, code = reply.code, error = reply.error };
        if (!reply.Ok) return result;
        try
        {
            result.data = JsonText.Read<T>(reply.data ?? "");
        }
        catch (JsonException e)
        {
            EngineLog.Warn($"A reply is no {typeof(T).Name}: {e.Message}");
            (result.code, result.error) = (LumoNetCode.SerializeFailed, LumoNetError.SerializeFailed);
        }

        return result;
    }
}
