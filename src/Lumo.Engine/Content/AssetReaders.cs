using System.Xml.Linq;

namespace Lumo.Engine;

/// <summary>
/// Turns files with one of these extensions into an asset, in two halves: <c>Read</c> may run on a worker and must
/// touch no engine object; the function it answers runs on the main thread. Either may throw for unreadable data.
/// </summary>
internal sealed record AssetReader(
    AssetKind Kind, Type Makes, string[] Extensions, Func<AssetFile, Func<EngineObject?>> Read);

/// <summary>
/// Makes an asset of the engine from an XML file with this root element, on the main thread. It may throw.
/// </summary>
internal sealed record XmlAssetReader(string Root, Type Makes, Func<XElement, AssetFile, EngineObject?> Read);

/// <summary>
/// Every form of asset that the engine reads. A new form is one line here. Assets get the name of their file
/// afterwards.
/// </summary>
internal static class AssetReaders
{
    public static readonly AssetReader[] ByExtension =
    [
        new(AssetKind.Texture, typeof(Texture), [".png", ".jpg", ".webp"], ReadPicture),
        new(AssetKind.Model, typeof(SceneObject), [".glb"], ModelFile.Read),
        new(AssetKind.Clip, typeof(AnimClip), [".glb"], ClipFile.Read),
        new(AssetKind.Audio, typeof(SoundClip), [".ogg", ".mp3", ".wav"], SoundFile.Read),
        new(AssetKind.Text, typeof(TextAsset), [".txt", ".json", ".bytes", ""], ReadText),
    ];

    /// <summary>XML files with any other root are templates, scenes or records of the application.</summary>
    public static readonly XmlAssetReader[] ByRoot =
    [
        new(nameof(Material), typeof(Material), MaterialFile.Read),
        new(nameof(PostProfile), typeof(PostProfile), PostProfileFile.Read),
        new(nameof(AnimClip), typeof(AnimClip), ClipFile.Read),
        new(nameof(AnimGraph), typeof(AnimGraph), AnimGraphFile.Read),
        new(nameof(Rig), typeof(Rig), Rig.Read),
        new(nameof(SoundMixer), typeof(SoundMixer), SoundMixer.Read),
        new(nameof(Timeline), typeof(Timeline), Timeline.Read),
    ];

    static Func<EngineObject?> ReadText(AssetFile file) => () => new TextAsset(file.Bytes);

    static Func<EngineObject?> ReadPicture(AssetFile file)
    {
        var texture = Loop.OnMainThread && file.Bundle == null ? Texture.DecodeAhead(file) : Texture.Decode(file.Bytes);
        return () => texture;
    }
}
