using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text.Json;

namespace Lumo.App.Command;

/// <summary>
/// Reads the arguments of commands. They may come from a stranger, so whatever is wrong is just a "false".
/// </summary>
static partial class Argument
{
    public static bool Number<T>(string text, out T number) where T : struct, IBinaryInteger<T> =>
        T.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);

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
