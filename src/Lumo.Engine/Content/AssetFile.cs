namespace Lumo.Engine;

/// <summary>The bytes of one asset, from the resource folder or from a bundle.</summary>
/// <param name="Origin">Names the file in messages.</param>
internal sealed record AssetFile(string Name, string Origin, byte[] Bytes, Bundle? Bundle = null)
{
    /// <summary>
    /// An asset that this one names: of the same bundle, else a picture of the style or a resource. Main thread.
    /// </summary>
    public T? Find<T>(string name) where T : EngineObject => Find(typeof(T), name) as T;

    /// <inheritdoc cref="Find{T}"/>
    public EngineObject? Find(Type type, string name)
    {
        if (Bundle != null && Bundle.LoadNow(name) is var own && own != null) return AssetLoader.As(type, own);
        if (type == typeof(Font)) return Font.ByName(name);
        if (type == typeof(SoundGroup)) return SoundMixer.Group(name, Find<SoundMixer>);
        if (Assets.Icon(type, name) is var icon && icon != null) return icon;
        return Assets.Folder.PathOf(name) is { } path ? Assets.Load(type, path) : null;
    }

    /// <summary>The same, but a missing asset is a fault of this file.</summary>
    public EngineObject Require(Type type, string name)
    {
        var asset = Find(type, name);
        if (asset != null) return asset;
        var kind = type == typeof(Sprite) || type == typeof(Texture) ? "icon or picture" : type.Name;
        throw new MarkupException($"There is no {kind} \"{name}\".");
    }

    /// <summary>Lets a part of this asset, such as a mesh of a model, end with its bundle. Main thread.</summary>
    public T Own<T>(T part) where T : EngineObject
    {
        if (Bundle != null) Bundle.Own(part);
        return part;
    }
}
