/*
 * Wraps the framework's number parsers with one fixed culture, in which a point marks decimals and
 * a comma only groups digits. The try forms answer false and set 0 for text they can't read, null
 * included; the others throw.
 */
using System.Globalization;

namespace Lumo;

/// <summary>
/// Numbers from text, whatever the device's language. The try forms accept every style, the others only the type's
/// usual one.
/// </summary>
public static class ParseTool
{
    /// <summary>
    /// Lets an int read "1,234" as 1234, "(5)" as -5 and "1e3" as 1000, but no hexadecimal.
    /// </summary>
    const NumberStyles numberStyles = NumberStyles.Any;

    static readonly CultureInfo cultureInfo = CultureInfo.InvariantCulture;

    public static bool IntTryParse(string? text, out int value) =>
        int.TryParse(text, numberStyles, cultureInfo, out value);

    /// <summary>
    /// Takes only blanks around the digits and a leading sign, so "1,234" throws here though
    /// IntTryParse reads it.
    /// </summary>
    public static int IntParse(string text) => int.Parse(text, cultureInfo);

    public static bool FloatTryParse(string? text, out float value) =>
        float.TryParse(text, numberStyles, cultureInfo, out value);

    /// <summary>
    /// Grouping commas pass here: "1,5" becomes 15, not 1.5.
    /// </summary>
    public static float FloatParse(string text) => float.Parse(text, cultureInfo);

    public static bool DecimalTryParse(string? text, out decimal value) =>
        decimal.TryParse(text, numberStyles, cultureInfo, out value);

    public static decimal DecimalParse(string text) => decimal.Parse(text, cultureInfo);

    public static bool LongTryParse(string? text, out long value) =>
        long.TryParse(text, numberStyles, cultureInfo, out value);

    public static long LongParse(string text) => long.Parse(text, cultureInfo);

    public static bool UintTryParse(string? text, out uint value) =>
        uint.TryParse(text, numberStyles, cultureInfo, out value);

    public static uint UintParse(string text) => uint.Parse(text, cultureInfo);

    public static bool DouleTryParse(string? text, out double value) =>
        double.TryParse(text, numberStyles, cultureInfo, out value);

    public static double DouleParse(string text) => double.Parse(text, cultureInfo);
}
