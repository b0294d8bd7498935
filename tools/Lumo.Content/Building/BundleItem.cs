namespace Lumo.Content.Building;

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
