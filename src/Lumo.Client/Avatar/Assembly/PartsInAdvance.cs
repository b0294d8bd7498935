using Lumo.AssetBundles;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Character;

/// <summary>
/// Reads what an avatar will be made of, all side by side, and holds it until disposed. An assembly asks for one part
/// after another, and each that is not in memory costs it several frames.
/// </summary>
public sealed class PartsInAdvance : IDisposable
{
    readonly List<EngineObject> _held = [];
    readonly bool _download;
    bool _disposed;

    /// <summary>Unless told else, downloads are left to the assembly.</summary>
    public PartsInAdvance(CharacterConfig config, bool download = false) : this(
        [config.bodyAsset, config.headAsset, .. config.singleUseAssets.Values, .. config.accessoriesAssets], download)
    {
    }

    public PartsInAdvance(IEnumerable<AssetConfig?> entries, bool download)
    {
        _download = download;
        AreThere = HoldAll(entries);
    }

    /// <summary>Ends when all is read that can be had. True if no part is missing.</summary>
    public Task<bool> AreThere { get; }

    public void Dispose()
    {
        _disposed = true;
        foreach (var asset in _held) AssetManager.Instance.OrNull()?.DestroyInstance(asset);
        _held.Clear();
    }

    async Task<bool> HoldAll(IEnumerable<AssetConfig?> entries) =>
        !(await Task.WhenAll(entries.OfType<AssetConfig>().Select(HoldPart))).Contains(false);

    async Task<bool> HoldPart(AssetConfig entry)
    {
        // Takes its turn in the queue of the loop: to begin with all parts of a crowd at once would hold up a frame.
        await Task.Yield();
        if ((await Hold<CharacterAssetInfoBase>(entry.assetName)).OrNull() is not { } part) return false;
        await Task.WhenAll(
            from property in entry.config
            where part.FindConfigInfoEntryByKey(property?.key) is { type: AssetConfigInfoType.type_texture_name }
            select Hold<Texture>(property!.value));
        return true;
    }

    async Task<T?> Hold<T>(string? name) where T : EngineObject
    {
        var assets = AssetManager.Instance;
        if (string.IsNullOrEmpty(name) || (!_download && assets.SearchAssetBundleForPath(name) == "")) return null;
        if ((await assets.LoadAssetAsync<T>(name, AssetLoadMode.Silent)).asset.OrNull() is not { } asset) return null;

        _held.Add(asset);
        if (_disposed) Dispose();
        return _disposed ? null : asset;
    }
}
