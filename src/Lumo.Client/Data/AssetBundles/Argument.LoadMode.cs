using Lumo.AssetBundles;

namespace Lumo.App.Command;

static partial class Argument
{
    /// <summary>By its exact name or its number.</summary>
    public static bool LoadMode(string text, out AssetLoadMode mode) =>
        Enum.TryParse(text, out mode) && Enum.IsDefined(mode) && !text.Contains(',');
}
