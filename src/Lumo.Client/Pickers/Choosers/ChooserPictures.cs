using Lumo.AssetBundles;

namespace Lumo.App.CreatePanel;

/// <summary>
/// The pictures of a chooser, each made once and given back when the chooser closes. A colour filter shows what it
/// makes of the user's own portrait; who has none sees a sample.
/// </summary>
public sealed class ChooserPictures
{
    readonly Dictionary<ProduceSettingData, Task<Texture?>> _pictures = [];
    readonly FilterPictures _filters = new();
    bool _closed;

    public async Task<Texture?> Get(ProduceSettingData data)
    {
        var picture = FilterPictures.Serve(data.assetData) ? await _filters.Get(data.assetData) : null;
        return picture ? picture : await Stored(data);
    }

    public void CleanUp()
    {
        _closed = true;
        _filters.Dispose();
        foreach (var picture in _pictures.Values)
        {
            if (picture.IsCompletedSuccessfully) AssetManager.Instance.DestroyInstance(picture.Result);
        }
    }

    Task<Texture?> Stored(ProduceSettingData data) =>
        _pictures.TryGetValue(data, out var picture) ? picture : _pictures[data] = Load(data.thumbnail);

    async Task<Texture?> Load(string? name)
    {
        var picture = (await AssetManager.Instance.LoadAssetAsync<Texture>(name, AssetLoadMode.Silent)).asset;
        if (!_closed) return picture;
        AssetManager.Instance.DestroyInstance(picture);
        return null;
    }
}
