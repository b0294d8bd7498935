using System.Globalization;

namespace Orvin.Foundation.Common;

/// <summary>General helpers; the nested classes hold those of one subject each.</summary>
public static partial class Utility
{
    static readonly Dictionary<string, string> ColorNames = new(StringComparer.OrdinalIgnoreCase)
    {
        ["red"] = "FF0000",
        ["cyan"] = "00FFFF",
        ["blue"] = "0000FF",
        ["darkblue"] = "00008B",
        ["lightblue"] = "ADD8E6",
        ["purple"] = "800080",
        ["yellow"] = "FFFF00",
        ["lime"] = "00FF00",
        ["fuchsia"] = "FF00FF",
        ["white"] = "FFFFFF",
        ["silver"] = "C0C0C0",
        ["grey"] = "808080",
        ["gray"] = "808080",
        ["black"] = "000000",
        ["orange"] = "FFA500",
        ["brown"] = "A52A2A",
        ["maroon"] = "800000",
        ["green"] = "008000",
        ["olive"] = "808000",
        ["navy"] = "000080",
        ["teal"] = "008080",
        ["aqua"] = "00FFFF",
        ["magenta"] = "FF00FF",
    };

    public static T GetOrAddComponent<T>(SceneObject obj) where T : Component => obj.Get<T>().OrNull() ?? obj.Add<T>();

    public static bool Includes(int mask, int layer) => (mask & 1 << layer) != 0;

    /// <summary>
    /// The names from below the root down to the object; starts with "/" when the root is not above it.
    /// </summary>
    public static string GetPath(Node? current, Node? root)
    {
        if (current == null) return "";
        return current.Parent == root ? current.Name : $"{GetPath(current.Parent, root)}/{current.Name}";
    }

    public static void SetLayerRecursively(Node? current, int layer) =>
        ForEach(current, node => node.Object.Layer = layer);

    /// <summary>Depth first, the object itself included.</summary>
    public static Node? FindChildRecursively(Node? current, string name)
    {
        if (current == null) return null;
        if (current.Name == name) return current;
        for (var i = 0; i < current.Count; i++)
        {
            var found = FindChildRecursively(current.Child(i), name);
            if (found != null) return found;
        }
        return null;
    }

    /// <summary>Depth first, the object before its children.</summary>
    public static void ForEach(Node? current, Action<Node> action)
    {
        if (current == null) return;
        action(current);
        for (var i = 0; i < current.Count; i++) ForEach(current.Child(i), action);
    }

    public static DestT[] ConvertArray<SrcT, DestT>(SrcT[] source, Func<SrcT, DestT>? convert = null)
    {
        convert ??= item => (DestT)Convert.ChangeType(item, typeof(DestT), CultureInfo.InvariantCulture)!;
        return [.. source.Select(convert)];
    }

    /// <summary>"#" with 3, 4, 6 or 8 digits, or a basic colour name; transparent black for anything else.</summary>
    public static Color HexStringToColor(string? hex)
    {
        var digits = hex is ['#', ..] ? hex[1..] : ColorNames.GetValueOrDefault(hex ?? "", "");
        return Color.TryHex(digits, out var color) ? color : Color.Clear;
    }

    /// <summary>RRGGBBAA without "#".</summary>
    public static string ColorToHexString(Color color) => color.ToHex();

    public static string PrintObject<T>(T instance) => $"{{Type:{TypeCache<T>.TypeName},{Json.ToJson(instance)}}}";

    public static string PrintEnum<TEnum>(TEnum value) where TEnum : struct, Enum => value.ToString();
}
