namespace Lumo.AssetBundles;

/// <summary>
/// What a bundle build holds, and the writer of the texts of "manifest" and "preload_asset_list". Names ignore case.
/// </summary>
public class AssetConfiguration : DataAsset
{
    public List<AssetEntry?> preloadAssets = [];
    public List<AssetEntry?> sharedAssets = [];
    public List<AssetEntry?> contentAssets = [];
    public int manifestVersion = 1;
    public List<AssetManager.AssetDescription> manifest = [];

    /// <summary>Does nothing: the configuration is stored by whoever edits it.</summary>
    public void Save()
    {
    }

    public bool IsPreloadAsset(string assetName) => Holds(preloadAssets, assetName);

    public bool IsSharedAsset(string assetName) => Holds(sharedAssets, assetName);

    public bool IsContentAsset(string assetName) => Holds(contentAssets, assetName);

    public AssetManager.AssetDescription? GetAssetDescription(string assetName) =>
        manifest.Find(record => Same(record.assetName, assetName));

    /// <summary>By the entry's own name, which may differ from that of its asset.</summary>
    public EngineObject? GetAsset(string assetName) =>
        preloadAssets.Concat(sharedAssets).Concat(contentAssets).FirstOrDefault(
            entry => Same(entry?.name, assetName))?.asset;

    /// <summary>Drops entries without an asset; false at the first list that names an asset twice.</summary>
    public bool CheckAssets() =>
        Check(preloadAssets, "Preload") && Check(sharedAssets, "Shared") && Check(contentAssets, "Content");

    /// <summary>A known asset keeps the spelling of its name and its lowest program version.</summary>
    public void AddToManifest(AssetManager.AssetDescription desc)
    {
        if (GetAssetDescription(desc.assetName) is { } known)
            (known.crc, known.version, known.location) = (desc.crc, desc.version, desc.location);
        else manifest.Add(desc);
    }

    public string ExportPreloadAssetsConfigAsJson() => JsonText.Write(NamesIn(preloadAssets).ToList());

    public string ExportManifestAsJson() => JsonText.Write(manifest);

    static bool Same(string? a, string b) => string.Equals(a, b, StringComparison.OrdinalIgnoreCase);

    static IEnumerable<string> NamesIn(List<AssetEntry?> entries) =>
        entries.Where(entry => entry?.asset).Select(entry => entry!.asset!.Name);

    static bool Holds(List<AssetEntry?> entries, string assetName) =>
        NamesIn(entries).Any(name => Same(name, assetName));

    static bool Check(List<AssetEntry?> entries, string title)
    {
        var names = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        for (var i = entries.Count - 1; i >= 0; i--)
        {
            var asset = entries[i]?.asset;
            if (!asset)
            {
                entries.RemoveAt(i);
            }
            else if (!names.Add(asset.Name))
            {
                EngineLog.Warn($"{title} Assets has duplicate asset name: {asset.Name}");
                return false;
            }
        }
        return true;
    }

    public class AssetEntry
    {
        public string? name;
        public string? assetID;
        public EngineObject? asset;
        public int version = 1;
        public int minAppVersion;
    }
}
