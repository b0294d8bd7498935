using Lumo.AssetBundles;

namespace Lumo.App.Panel;

public partial class DialogLoading
{
    AssetManager? source;

    partial void StartListening()
    {
        source = AssetManager.Instance;
        source.onLoadingAsset += OnAssetLoading;
        source.onFinishLoadAsset += OnFinishAssetLoad;
    }

    partial void StopListening()
    {
        if (!source) return;
        source.onLoadingAsset -= OnAssetLoading;
        source.onFinishLoadAsset -= OnFinishAssetLoad;
    }
}
