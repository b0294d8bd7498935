namespace Lumo.AssetBundles;

public enum AssetLoadMode
{
    Normal,
    Silent,
    Force,

    /// <summary>As silent, and a copy on this device is good without asking the host whether it is current.</summary>
    Local,
}

public enum AssetDownloadResult { success, failed, canceled }

public delegate void OnStartLoadAsset(string assetName);

public delegate void OnLoadingAsset(string assetName, float progress);

public delegate void OnFinishLoadAsset(string assetName, bool success);

/// <summary>The end of a load: code 0 with the asset, or a failure code.</summary>
public class AssetLoadResult<T>(int code, T? asset = default)
{
    public int code = code;
    public T? asset = asset;
}
