using Lumo.AssetBundles;

namespace Lumo.App.Panel;

public partial class DialogLoading
{
    AssetManager? _source;

    partial void StartListening()
    {
        _source = AssetManager.Instance;
        _source.onLoadingAsset += OnAssetLoading;
        _source.onFinishLoadAsset += OnFinishAssetLoad;
    }

    partial void StopListening()
    {
        if (!_source) return;
        _source.onLoadingAsset -= OnAssetLoading;
        _source.onFinishLoadAsset -= OnFinishAssetLoad;
    }
}
