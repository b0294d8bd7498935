namespace Lumo.App.Tool;

public static class ColorTool
{
    /// <summary>
    /// "#RRGGBB" or "#RRGGBBAA". Fewer than six digits give transparent black; a wrong digit is a format error.
    /// </summary>
    public static Color HexToColor(string text)
    {
        var digits = text.Replace("#", "");
        if (digits.Length < 6) return Color.Clear;
        if (digits.Length != 8) digits = digits[..6];
        return Color.TryHex(digits, out var color) ? color : throw new FormatException($"\"{text}\" is no colour.");
    }
}
