using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Numerics;
using System.Text.Json;
using Lumo.AssetBundles;

namespace Lumo.App.Command;

/// <summary>
/// Reads the arguments of commands. They may come from a stranger, so whatever is wrong is just a "false".
/// </summary>
static class Argument
{
    public static bool Number<T>(string text, out T number) where T : struct, IBinaryInteger<T> =>
        T.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);

    /// <summary>By its exact name or its number.</summary>
    public static bool LoadMode(string text, out AssetLoadMode mode) =>
        Enum.TryParse(text, out mode) && Enum.IsDefined(mode) && !text.Contains(',');

    /// <summary>"null" is no record.</summary>
    public static bool Json<T>(string text, [NotNullWhen(true)] out T? record)
    {
        record = default;
        try
        {
            record = JsonText.Read<T>(text);
            return record != null;
        }
        catch (JsonException)
        {
            return false;
        }
    }
}
