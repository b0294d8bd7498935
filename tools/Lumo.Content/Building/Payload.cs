using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Lumo.Content.Building;

/// <summary>
/// The bytes of an output, together with all that they depend on. They are fetched only when that has changed.
/// </summary>
/// <param name="Inputs">Full paths of the files that are read.</param>
/// <param name="Recipe">Whatever else decides the result.</param>
sealed record Payload(IReadOnlyList<string> Inputs, string Recipe, Func<byte[]> Bytes)
{
    static readonly JsonSerializerOptions JsonForm = new()
    {
        IncludeFields = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
    };

    public static Payload File(string path) => new([path], "", () => System.IO.File.ReadAllBytes(path));

    public static Payload Text(string text) => new([], text, () => Encoding.UTF8.GetBytes(text));

    /// <summary>Public fields and properties under their own names.</summary>
    public static Payload Json(object value) => Text(JsonSerializer.Serialize(value, JsonForm));

    /// <summary>
    /// For costly work. It runs on any thread, and again whenever an input, the recipe or this tool has changed.
    /// </summary>
    public static Payload Made(IReadOnlyList<string> inputs, string recipe, Func<byte[]> make) =>
        new(inputs, recipe + typeof(Payload).Module.ModuleVersionId, make);
}
