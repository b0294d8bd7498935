using Lumo.AssetBundles;

namespace Lumo.App.Panel;

/// <summary>Textures from the bundles by name. Whoever asks gets nothing until one has come, and asks again.</summary>
public class BasicTextureProvider : ITextureProvider
{
    const int Attempts = 2;

    public Texture? emptyTexture;

    readonly Dictionary<string, Texture?> _patternTextures = new(StringComparer.OrdinalIgnoreCase);
    bool _canceled;

    public Texture? GetTextureByName(string name)
    {
        if (name == "") return emptyTexture;
        if (!_patternTextures.ContainsKey(name)) LoadTexture(name).Forget();
        return _patternTextures[name];
    }

    /// <summary>Once for each name, also when it fails.</summary>
    public async Task LoadTexture(string name)
    {
        if (!_patternTextures.TryAdd(name, null)) return;
        Texture? texture = null;
        for (var i = 0; i < Attempts && !texture; i++)
            texture = (await AssetManager.Instance.LoadAssetAsync<Texture>(name, AssetLoadMode.Silent)).asset;
        if (_canceled) AssetManager.Instance.DestroyInstance(texture);
        else _patternTextures[name] = texture;
    }

    public void Cleanup()
    {
        _canceled = true;
        foreach (var texture in _patternTextures.Values) AssetManager.Instance.DestroyInstance(texture);
        _patternTextures.Clear();
    }
}
