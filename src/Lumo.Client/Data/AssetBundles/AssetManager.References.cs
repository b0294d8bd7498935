namespace Lumo.AssetBundles;

// A bundle stays loaded while anything that was handed out from it has not been given back.
public partial class AssetManager
{
    internal readonly Dictionary<string, AssetBundleImage> loadedBundles = [];
    internal readonly Dictionary<EngineObject, AssetBundleImage> loadedBundlesReference = [];

    /// <summary>One list entry for each reference taken, so a shared asset may stand there several times.</summary>
    internal readonly Dictionary<AssetBundleImage, List<EngineObject>> loadedBundleRefernceTable = [];

    /// <summary>
    /// Gives back what a load or an instantiation handed out, once for each time. Copies are destroyed; shared assets
    /// and templates go with their bundle's last reference. An object that was destroyed by other means keeps its
    /// bundle loaded.
    /// </summary>
    public void DestroyInstance(EngineObject? assetInstance)
    {
        if (!assetInstance || IsPreloaded(assetInstance)) return;
        RemoveAssetBundleReferenceAndTryUnloadAssetBundle(assetInstance);
        if (SceneObjectOf(assetInstance).OrNull() is { IsTemplate: false } copy) Destroy(copy);
    }

    public void AddAssetBundleReference(AssetBundleImage? assetBundle, EngineObject? obj)
    {
        if (assetBundle == null || !obj) return;
        loadedBundles.TryAdd(assetBundle.name, assetBundle);
        loadedBundlesReference[obj] = assetBundle;
        loadedBundleRefernceTable.TryAdd(assetBundle, []);
        loadedBundleRefernceTable[assetBundle].Add(obj);
    }

    /// <summary>Never unloads.</summary>
    public void RemoveAssetBundleReference(EngineObject? obj) => DropReference(obj);

    /// <returns>Whether the bundle was unloaded.</returns>
    public bool RemoveAssetBundleReferenceAndTryUnloadAssetBundle(EngineObject? obj) =>
        TryUnloadAssetBundle(DropReference(obj));

    public bool CheckAssetBundleNeedUnload(AssetBundleImage? assetBundle) =>
        assetBundle != null && loadedBundleRefernceTable.GetValueOrDefault(assetBundle) is null or [];

    /// <summary>
    /// Unloads a bundle that nothing refers to. Its templates go with the last copy that shares their meshes.
    /// </summary>
    public bool TryUnloadAssetBundle(AssetBundleImage? assetBundle)
    {
        if (assetBundle == null || !CheckAssetBundleNeedUnload(assetBundle)) return false;
        loadedBundleRefernceTable.Remove(assetBundle);
        if (TryGetLoadedAssetBundleInfo(assetBundle.name) == assetBundle) loadedBundles.Remove(assetBundle.name);

        var shared = assetBundle.allAssets.Where(asset => asset is not (SceneObject or Component));
        foreach (var asset in shared.Reverse())
            Assets.Unload(asset);
        assetBundle.allAssets.Clear();
        if (assetBundle.stream != null) EngineLog.Info("Dispose: " + assetBundle.name);
        assetBundle.Close(withObjects: true);
        return true;
    }

    public AssetBundleImage? TryGetLoadedAssetBundleInfo(string assetName) =>
        loadedBundles.GetValueOrDefault(assetName.ToLowerInvariant());

    public EngineObject? TryGetFromPreloadedAssets(string assetName)
    {
        var name = assetName.ToLowerInvariant();
        if (preloadedAssets.TryGetValue(name, out var asset) && !asset) preloadedAssets.Remove(name);
        return asset.OrNull();
    }

    static SceneObject? SceneObjectOf(EngineObject? obj) =>
        obj is Component component ? component.Object : obj as SceneObject;

    bool IsPreloaded(EngineObject obj) => preloadedAssets.ContainsValue(obj);

    AssetBundleImage? DropReference(EngineObject? obj)
    {
        if (!obj || IsPreloaded(obj) || !loadedBundlesReference.TryGetValue(obj, out var bundle)) return null;
        var references = loadedBundleRefernceTable.GetValueOrDefault(bundle) ?? [];
        references.Remove(obj);
        if (!references.Contains(obj)) loadedBundlesReference.Remove(obj);
        return bundle;
    }

    /// <summary>A loaded bundle. Only one that holds scenes keeps its file open once its assets are loaded.</summary>
    public class AssetBundleImage
    {
        /// <summary>The asset's name in lower case.</summary>
        public string name = "";

        /// <summary>As the freshness check reported it; 0 when none ran.</summary>
        public long version;

        public Bundle? assetBundle;
        public bool isStreamingSceneBundle;
        public Stream? stream;
        public List<EngineObject> allAssets = [];

        internal void Close(bool withObjects)
        {
            assetBundle.OrNull()?.Close(withObjects);
            stream?.Dispose();
            (assetBundle, stream) = (null, null);
        }
    }
}
