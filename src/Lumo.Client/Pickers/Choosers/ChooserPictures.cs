using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.AssetBundles;

namespace Lumo.App.CreatePanel;

/// <summary>
/// The pictures of a chooser, each made once and given back when the chooser closes. A colour filter shows what it
/// makes of the user's own portrait; who has none sees a sample.
/// </summary>
public sealed class ChooserPictures
{
    const string ProfileEnding = "_filtereffect";
    const int PortraitSide = 160;

    readonly Dictionary<ProduceSettingData, Task<Texture?>> _pictures = [];
    readonly List<Texture> _own = [];
    Task<Texture?>? _portrait;
    bool _closed;

    public Task<Texture?> Get(ProduceSettingData data) =>
        _pictures.TryGetValue(data, out var picture) ? picture : _pictures[data] = Make(data);

    public void CleanUp()
    {
        _closed = true;
        _own.ForEach(EngineObject.Destroy);
        foreach (var picture in _pictures.Values)
        {
            if (picture.IsCompletedSuccessfully) AssetManager.Instance.DestroyInstance(picture.Result);
        }
    }

    static bool IsColourFilter(ProduceAssetModel asset) =>
        asset.assetType == (int)AssetInfluenceType.EffectFilter && asset.assetAddress?.EndsWith(ProfileEnding) != true;

    static async Task<Texture?> Load(string? name) =>
        (await AssetManager.Instance.LoadAssetAsync<Texture>(name, AssetLoadMode.Silent)).asset;

    async Task<Texture?> Make(ProduceSettingData data)
    {
        var picture = IsColourFilter(data.assetData)
            ? await Preview(data)
            : await Load(data.thumbnail);
        if (!_closed) return picture;
        AssetManager.Instance.DestroyInstance(picture);
        return null;
    }

    async Task<Texture?> Preview(ProduceSettingData data)
    {
        var (filter, portrait) = (data.assetData, await (_portrait ??= Portrait()));
        if (!portrait) return await Load(data.thumbnail);
        if (string.IsNullOrEmpty(filter.assetAddress)) return portrait;
        var table = await Load(filter.assetAddress);
        if (!table) return null;

        var file = table.ToPng();
        AssetManager.Instance.DestroyInstance(table);
        var strip = await Wait.OnWorker(() => Texture.Decode(file, readable: true));
        if (_closed || !strip)
        {
            EngineObject.Destroy(strip);
            return null;
        }

        var (pixels, width, height) = (portrait.Pixels!, portrait.Width, portrait.Height);
        var (colours, steps) = (strip.Pixels!, strip.Height);
        var share = ParseTool.FloatTryParse(filter.weight, out var weight) ? weight : 1;
        var coloured = await Wait.OnWorker(() => ColourTable.Apply(pixels, colours, steps, share));
        EngineObject.Destroy(strip);
        return Keep(Texture.FromPixels(width, height, coloured));
    }

    /// <summary>Small, and readable.</summary>
    async Task<Texture?> Portrait()
    {
        var data = DataManager.Instance;
        var picture = await data.DownloadProfilePicture(data.userInfo?.avatar, PhotoType.Head, isSelf: true);
        if (!picture) return null;

        var file = picture.ToPng();
        return Keep(await Wait.OnWorker(() => Texture.Decode(file, PortraitSide, readable: true)));
    }

    Texture? Keep(Texture? made)
    {
        if (!made) return null;
        if (!_closed) _own.Add(made);
        else EngineObject.Destroy(made);
        return made.OrNull();
    }
}
