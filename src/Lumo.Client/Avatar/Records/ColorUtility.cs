using System.Text.Json;

namespace Lumo.Character;

/// <summary>
/// Colours as value texts of appearance entries: hexadecimal digits, or JSON for those brighter than white.
/// </summary>
public static class ColorUtility
{
    public static readonly Color notAColor = new(-255, -255, -255);

    public static bool GetColorFromValue(string? value, out Color color)
    {
        value ??= "";
        if (value.TrimStart().StartsWith('{')) return ReadJson(value, out color);
        if (Color.TryHex(value.TrimStart('#'), out color)) return true;
        color = notAColor;
        return false;
    }

    public static string GetColorValue(Color color) => color.R > 1 || color.G > 1 || color.B > 1
        ? new LumoColor(color.R, color.G, color.B, color.A).ToJsonString()
        : color.ToHex();

    static bool ReadJson(string value, out Color color)
    {
        try
        {
            color = JsonText.Read<LumoColor>(value)!.ToColor();
            return true;
        }
        catch (JsonException e)
        {
            AvatarLog.Failure(e);
            color = Color.White;
            return false;
        }
    }
}
