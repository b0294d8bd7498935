using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.AssetBundles;

namespace Lumo.App.CreatePanel;

/// <summary>
/// The pictures of a chooser, each made once and given back when the chooser closes. A colour filter shows what it
/// makes of the user's own portrait.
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
        foreach (var picture in _pictures.Values)
        {
            if (picture.IsCompletedSuccessfully) GiveBack(picture.Result);
        }
    }

    static bool IsColourFilter(ProduceAssetModel asset) =>
        asset.assetType == (int)AssetInfluenceType.EffectFilter && asset.assetAddress?.EndsWith(ProfileEnding) != true;

    static async Task<Texture?> Load(string? name) =>
        (await AssetManager.Instance.LoadAssetAsync<Texture>(name, AssetLoadMode.Silent)).asset;

    async Task<Texture?> Make(ProduceSettingData data)
    {
        var picture = IsColourFilter(data.assetData)
            ? await Preview(data.assetData)
            : await Load(data.thumbnail);
        if (!_closed) return picture;
        GiveBack(picture);
        return null;
    }

    async Task<Texture?> Preview(ProduceAssetModel filter)
    {
        var portrait = await (_portrait ??= Portrait());
        if (!portrait || string.IsNullOrEmpty(filter.assetAddress)) return portrait;
        var table = await Load(filter.assetAddress);
        if (!table) return null;

        var share = ParseTool.FloatTryParse(filter.weight, out var weight) ? weight : 1;
        var colours = table.ToPng();
        AssetManager.Instance.DestroyInstance(table);
        var pixels = await Wait.OnWorker(() => ColourTable.Apply(portrait.Pixels!, colours, share));
        return Keep(Texture.FromPixels(portrait.Width, portrait.Height, pixels));
    }

    /// <summary>Small, and readable.</summary>
    async Task<Texture?> Portrait()
    {
        var data = DataManager.Instance;
        var picture = await data.DownloadProfilePicture(data.userInfo?.avatar, PhotoType.Head, isSelf: true);
        if (!picture) return Keep(Texture.FromPixels(1, 1, [255, 255, 255, 255]));

        var file = picture.ToPng();
        return Keep(await Wait.OnWorker(() => Texture.Decode(file, PortraitSide, readable: true)));
    }

    Texture? Keep(Texture? made)
    {
        if (made) _own.Add(made);
        return made;
    }

    void GiveBack(Texture? picture)
    {
        if (!picture) return;
        if (_own.Contains(picture)) EngineObject.Destroy(picture);
        else AssetManager.Instance.DestroyInstance(picture);
    }
}
