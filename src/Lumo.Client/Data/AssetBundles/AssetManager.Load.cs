using Lumo.App.Panel;

namespace Lumo.AssetBundles;

public partial class AssetManager
{
    const float AlreadyOpen = 1, Opening = 2;

    // Names that differ only in case mean one bundle, so they must wait for each other too.
    internal readonly Dictionary<string, AssetLoadingInfo> loadQueue = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// The shared asset of that name, from memory, the package, the cache or the content host. A component type is
    /// looked up on the template. Failures come as an <see cref="AssetCode"/>. Give the asset back with
    /// <see cref="DestroyInstance"/>.
    /// </summary>
    public async Task<AssetLoadResult<T>> LoadAssetAsync<T>(
        string? assetName, AssetLoadMode loadMode = AssetLoadMode.Force,
        CancellationToken cancellationToken = default) where T : EngineObject
    {
        var (code, asset) = await Load(assetName, typeof(T), loadMode, cancellationToken);
        return new(code, (T?)asset);
    }

    /// <summary>
    /// A copy of the asset, behind the loading dialog unless silent. Give it back with <see cref="DestroyInstance"/>.
    /// </summary>
    public async Task<AssetLoadResult<T>> InstantiateAsync<T>(
        string? assetName, Node? parent, AssetLoadMode loadMode = AssetLoadMode.Force,
        CancellationToken cancellationToken = default)
        where T : class
    {
        if (!typeof(T).IsAssignableTo(typeof(EngineObject)))
        {
            EngineLog.Warn("Cannot instantiate objects that is not Object");
            return new(AssetCode.NotAnObject);
        }

        var showsDialog = loadMode is AssetLoadMode.Normal or AssetLoadMode.Force;
        if (showsDialog) UIDialogManager.Instance.ShowLoadingDialog();
        try
        {
            var (code, original) = await Load(assetName, typeof(T), loadMode, cancellationToken);
            return new(code, original ? CopyOf(original, assetName!, parent) as T : null);
        }
        finally
        {
            if (showsDialog) UIDialogManager.Instance.CloseLoadingDialog();
        }
    }

    /// <summary>0 to 1 while it downloads, 2 while it is read, -1 when no load of it is under way.</summary>
    public float GetAssetLoadProgress(string? assetName) =>
        loadQueue.GetValueOrDefault(assetName ?? "")?.progress ?? -1;

    /// <summary>The text of a text asset, which is given back at once. None when it cannot be had.</summary>
    internal async Task<string?> LoadText(string assetName)
    {
        if ((await LoadAssetAsync<TextAsset>(assetName)).asset.OrNull() is not { } asset) return null;
        var text = asset.Text;
        DestroyInstance(asset);
        return text;
    }

    static EngineObject? ConvertTo(Type type, EngineObject? asset) =>
        !asset ? null : type.IsInstanceOfType(asset) ? asset : SceneObjectOf(asset).OrNull()?.Get(type);

    static void Raise<T>(T? handlers, Action<T> call) where T : Delegate
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                call(handler);
            }
            catch (Exception e)
            {
                EngineLog.Exception(e);
            }
        }
    }

    void ExecuteOnStart(string assetName) => Raise(onStartLoadAsset, handler => handler(assetName));

    void ExecuteOnFinish(string assetName, bool success) =>
        Raise(onFinishLoadAsset, handler => handler(assetName, success));

    // Runs every frame of a download, so without a closure.
    void ExecuteOnLoadProgress(string assetName, AssetLoadingInfo? info, float progress)
    {
        info?.progress = progress;
        try
        {
            onLoadingAsset?.Invoke(assetName, progress);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e);
        }
    }

    EngineObject CopyOf(EngineObject original, string assetName, Node? parent)
    {
        try
        {
            var copy = Copy(original, parent.OrNull());
            AddAssetBundleReference(
                TryGetLoadedAssetBundleInfo(assetName) ?? loadedBundlesReference.GetValueOrDefault(original), copy);
            return copy;
        }
        finally
        {
            DestroyInstance(original);
        }
    }

    async Task<(int Code, EngineObject? Asset)> Load(
        string? assetName, Type type, AssetLoadMode mode, CancellationToken stop)
    {
        if (string.IsNullOrEmpty(assetName)) return (AssetCode.EmptyName, null);
        ExecuteOnStart(assetName);
        var asset = ConvertTo(type, TryGetFromPreloadedAssets(assetName));
        var code = AssetCode.Ok;
        if (!asset)
        {
            while (loadQueue.ContainsKey(assetName)) await Task.Yield();
            var job = new LoadJob(assetName, mode, loadQueue[assetName] = new(), stop);
            try
            {
                (code, asset) = await LoadFromBundle(job, type);
            }
            finally
            {
                loadQueue.Remove(assetName);
            }
        }
        ExecuteOnFinish(assetName, code == AssetCode.Ok);
        return (code, asset);
    }

    async Task<(int Code, EngineObject? Asset)> LoadFromBundle(LoadJob job, Type type)
    {
        if (TryGetLoadedAssetBundleInfo(job.Name) is { } loaded)
        {
            ExecuteOnLoadProgress(job.Name, job.Info, AlreadyOpen);
            job.Info.progress = Opening;
            return Take(loaded, type);
        }

        var cachedCopy = CachePath(job.Name);
        var hadCopy = File.Exists(cachedCopy);
        var (code, image) = await Open(job);

        // A damaged copy is gone by now, so the second try fetches the bundle anew.
        if (code is AssetCode.NotOpened or AssetCode.Check.Unreadable && hadCopy && !File.Exists(cachedCopy))
            (code, image) = await Open(job);
        if (code != AssetCode.Ok) return (code, null);
        loadedBundles[image.name] = image;
        return Take(image, type);
    }

    async Task<(int Code, AssetBundleImage Image)> Open(LoadJob job)
    {
        var image = new AssetBundleImage { name = job.Name.ToLowerInvariant() };
        var code = AssetCode.NotOpened;
        try
        {
            var found = await FindCurrentFile(job, image);
            code = found == AssetCode.Ok ? await ReadBundle(job, image) : found;
            return (code, image);
        }
        finally
        {
            if (code != AssetCode.Ok) image.Close(withObjects: true);
        }
    }

    async Task<int> ReadBundle(LoadJob job, AssetBundleImage image)
    {
        ExecuteOnLoadProgress(job.Name, job.Info, Opening);
        try
        {
            image.stream = new LumoAssetBundleStream(image.stream, encryptAssetBundle, autoDispose: true);
            image.assetBundle = await Bundle.Open(image.stream, job.Stop);
        }
        catch (IOException e)
        {
            EngineLog.Warn($"The bundle of {job.Name} cannot be opened: {e.Message}");
        }
        if (image.assetBundle.OrNull() is not { } bundle)
            return job.Stop.IsCancellationRequested ? AssetCode.Canceled : Damaged(job, AssetCode.NotOpened);

        bundle.Name = image.name;
        image.isStreamingSceneBundle = bundle.HoldsScenes;
        if (bundle.HoldsScenes) return AssetCode.Ok;

        foreach (var name in bundle.AssetNames)
        {
            if (job.Stop.IsCancellationRequested) return AssetCode.Canceled;
            if ((await bundle.Load(name)).OrNull() is not { } asset) return Damaged(job, AssetCode.NotOpened);
            image.allAssets.Add(asset);
            if (asset is Material) await Wait.FrameEnd();
        }
        image.Close(withObjects: false);
        return AssetCode.Ok;
    }

    (int Code, EngineObject? Asset) Take(AssetBundleImage image, Type type)
    {
        var named = image.isStreamingSceneBundle
            ? type.IsAssignableFrom(typeof(SceneObject)) ? NewPlaceholder(image.name) : null
            : image.allAssets.Find(asset => asset && asset.Name.Equals(image.name, StringComparison.OrdinalIgnoreCase));
        if (ConvertTo(type, named).OrNull() is { } wanted)
        {
            AddAssetBundleReference(image, wanted);
            return (AssetCode.Ok, wanted);
        }

        // Nobody has got anything to give back, so it would stay for good.
        if (named) EngineLog.Info(named.GetType().Name);
        TryUnloadAssetBundle(image);
        return (AssetCode.WrongType, null);
    }

    /// <summary>Stands for a bundle of scenes, which can be loaded by name until this is given back.</summary>
    static SceneObject NewPlaceholder(string name)
    {
        var placeholder = new SceneObject(name) { Hidden = true };
        placeholder.Keep();
        return placeholder;
    }

    /// <summary>How far a load is: 0 to 1 of the download; above 1 its data is complete.</summary>
    public class AssetLoadingInfo
    {
        public float progress;
    }

    sealed record LoadJob(string Name, AssetLoadMode Mode, AssetLoadingInfo Info, CancellationToken Stop);
}
