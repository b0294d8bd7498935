using System.Xml.Linq;

namespace Lumo.Engine;

/// <summary>The bytes of one asset, from the resource folder or from a bundle.</summary>
/// <param name="Origin">Names the file in messages.</param>
internal sealed record AssetFile(string Name, string Origin, byte[] Bytes, Bundle? Bundle = null)
{
    /// <summary>An asset that this one names: of the same bundle, else a picture of the style or a resource. Main thread.</summary>
    public T? Find<T>(string name) where T : EngineObject => Find(typeof(T), name) as T;

    /// <inheritdoc cref="Find{T}"/>
    public EngineObject? Find(Type type, string name)
    {
        if (Bundle != null && Bundle.LoadNow(name) is var own && own != null) return AssetLoader.As(type, own);
        if (type == typeof(Font)) return Font.ByName(name);
        if (Assets.Icon(type, name) is var icon && icon != null) return icon;
        return Assets.Folder.PathOf(name) is { } path ? Assets.Load(type, path) : null;
    }

    /// <summary>The same, but a missing asset is a fault of this file.</summary>
    public EngineObject Require(Type type, string name) => Find(type, name) is var asset && asset != null
        ? asset
        : throw new MarkupException($"There is no {(type == typeof(Sprite) || type == typeof(Texture) ? "icon or picture" : type.Name)} \"{name}\".");

    /// <summary>Lets a part of this asset, such as a mesh of a model, end with its bundle. Main thread.</summary>
    public T Own<T>(T part) where T : EngineObject
    {
        if (Bundle != null) Bundle.Own(part);
        return part;
    }
}

/// <summary>
/// Turns files with one of these extensions into an asset, in two halves: <c>Read</c> may run on a worker and must touch no engine
/// object; the function it answers runs on the main thread. Either may throw for unreadable data.
/// </summary>
internal sealed record AssetReader(AssetKind Kind, Type Makes, string[] Extensions, Func<AssetFile, Func<EngineObject?>> Read);

/// <summary>Makes an asset of the engine from an XML file with this root element, on the main thread. It may throw.</summary>
internal sealed record XmlAssetReader(string Root, Type Makes, Func<XElement, AssetFile, EngineObject?> Read);

/// <summary>Every form of asset that the engine reads. A new form is one line here. Assets get the name of their file afterwards.</summary>
internal static class AssetReaders
{
    public static readonly AssetReader[] ByExtension =
    [
        new(AssetKind.Texture, typeof(Texture), [".png", ".jpg", ".webp"], ReadPicture),
        new(AssetKind.Model, typeof(SceneObject), [".glb"], ModelFile.Read),
        new(AssetKind.Clip, typeof(AnimClip), [".glb"], ClipFile.Read),
        new(AssetKind.Text, typeof(TextAsset), [".txt", ".json", ".bytes", ""], file => () => new TextAsset(file.Bytes)),
    ];

    /// <summary>XML files with any other root are templates, scenes or records of the application.</summary>
    public static readonly XmlAssetReader[] ByRoot =
    [
        new(nameof(Material), typeof(Material), MaterialFile.Read),
        new(nameof(PostProfile), typeof(PostProfile), PostProfileFile.Read),
        new(nameof(AnimClip), typeof(AnimClip), ClipFile.Read),
        new(nameof(AnimGraph), typeof(AnimGraph), AnimGraphFile.Read),
        new(nameof(Rig), typeof(Rig), Rig.Read),
        new(nameof(Timeline), typeof(Timeline), Timeline.Read),
    ];

    static Func<EngineObject?> ReadPicture(AssetFile file)
    {
        var texture = Texture.Decode(file.Bytes);
        return () => texture;
    }
}
