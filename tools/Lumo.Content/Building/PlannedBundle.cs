namespace Lumo.Content.Building;

/// <summary>Where a bundle goes. The numbers are the manifest's.</summary>
enum Location { Packaged, Host }

/// <summary>One asset of a bundle. The extension, with its dot, chooses the engine's reader.</summary>
sealed record BundleItem(string Name, AssetKind Kind, string Extension, Payload Payload)
{
    /// <summary>Named like the file unless told.</summary>
    public static BundleItem File(string path, AssetKind kind, string? name = null) =>
        new(name ?? Path.GetFileNameWithoutExtension(path), kind, Path.GetExtension(path), Payload.File(path));

    public static BundleItem Json(string name, object value) => new(name, AssetKind.Text, ".json", Payload.Json(value));

    /// <summary>A template, scene, material or record that the step has put together.</summary>
    public static BundleItem Xml(string name, AssetKind kind, string xml) => new(name, kind, ".xml", Payload.Text(xml));
}

/// <summary>A place in the sources, for messages.</summary>
readonly record struct Origin(string File, int Line = 1)
{
    public static implicit operator Origin(string file) => new(file);

    public static implicit operator Origin(TableLine line) => new(line.File, line.Number);

    public ContentFault Fault(string reason) => new(File, Line, reason);

    public override string ToString() => $"{File}({Line})";
}

/// <summary>Items in load order; the last is the main asset and gives the bundle its name.</summary>
sealed record PlannedBundle(Origin Origin, Location Location, IReadOnlyList<BundleItem> Items)
{
    public string Name => Items[^1].Name;
}
