namespace Orvin.Framework.Config;

/// <summary>
/// Configuration records as text and back; none for a missing record, an empty text or another format than JSON.
/// </summary>
public static class ConfigHelper
{
    public const string FileGroupPath = "Configs/";

    public static string? ConfigToString<T>(T? config, ConfigDataType dataType) where T : class =>
        config is not null && dataType == ConfigDataType.Json ? Utility.Json.ToJson(config) : null;

    public static T? StringToConfig<T>(string? dataStr, ConfigDataType dataType) where T : class =>
        (T?)StringToConfig(dataStr, dataType, typeof(T));

    public static object? StringToConfig(string? dataStr, ConfigDataType dataType, Type configType) =>
        !string.IsNullOrEmpty(dataStr) && dataType == ConfigDataType.Json
            ? Utility.Json.ToObject(configType, dataStr)
            : null;
}
