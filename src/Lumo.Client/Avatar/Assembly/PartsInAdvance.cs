using Lumo.AssetBundles;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Character;

/// <summary>
/// Reads what an avatar will be made of, all side by side, and holds it until disposed. An assembly asks for one part
/// after another, and each that is not in memory costs it several frames. Downloads are left to the assembly.
/// </summary>
public sealed class PartsInAdvance : IDisposable
{
    readonly List<EngineObject> _held = [];
    bool _disposed;

    public PartsInAdvance(CharacterConfig config)
    {
        AssetConfig?[] entries =
            [config.bodyAsset, config.headAsset, .. config.singleUseAssets.Values, .. config.accessoriesAssets];
        foreach (var entry in entries.OfType<AssetConfig>()) HoldPart(entry).Forget();
    }

    public void Dispose()
    {
        _disposed = true;
        foreach (var asset in _held) AssetManager.Instance.OrNull()?.DestroyInstance(asset);
        _held.Clear();
    }

    async Task HoldPart(AssetConfig entry)
    {
        if ((await Hold<CharacterAssetInfoBase>(entry.assetName)).OrNull() is not { } part) return;
        foreach (var property in entry.config)
        {
            if (part.FindConfigInfoEntryByKey(property?.key) is { type: AssetConfigInfoType.type_texture_name })
                Hold<Texture>(property!.value).Forget();
        }
    }

    async Task<T?> Hold<T>(string? name) where T : EngineObject
    {
        var assets = AssetManager.Instance;
        if (string.IsNullOrEmpty(name) || assets.SearchAssetBundleForPath(name) == "") return null;
        if ((await assets.LoadAssetAsync<T>(name, AssetLoadMode.Silent)).asset.OrNull() is not { } asset) return null;

        _held.Add(asset);
        if (_disposed) Dispose();
        return _disposed ? null : asset;
    }
}
