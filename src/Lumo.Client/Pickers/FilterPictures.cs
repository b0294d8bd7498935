/*
 * Shows what a colour filter does by applying its table to a small copy of the user's profile
 * picture. Get hands out one task per asset address, and Make awaits the shared portrait, loads
 * the table and colours the pixels on a worker. The portrait and the coloured pictures pass
 * through Keep, which notes them for Dispose, or destroys them at once if Dispose has already run.
 */
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.AssetBundles;

namespace Lumo.App.CreatePanel;

/// <summary>
/// What the colour filters make of the user's own portrait. Each picture is made once, and goes when this is disposed.
/// </summary>
public sealed class FilterPictures : IDisposable
{
    const int PortraitSide = 160;

    readonly Dictionary<string, Task<Texture?>> _pictures = [];
    readonly List<Texture> _own = [];
    Task<Texture?>? _portrait;
    bool _closed;

    public static bool Serve(ProduceAssetModel asset) =>
        asset.assetType == (int)AssetInfluenceType.EffectFilter && !OnStage.IsProfile(asset.assetAddress);

    /// <returns>None for a user without a portrait, and for a filter that cannot be had.</returns>
    public Task<Texture?> Get(ProduceAssetModel filter)
    {
        var address = filter.assetAddress ?? "";
        // The task is stored before it finishes, so cells that ask for the same filter meanwhile
        // share one picture. A result of null is kept as well and not tried again. A weight that
        // cannot be read counts as 1.
        if (!_pictures.TryGetValue(address, out var picture))
            picture = _pictures[address] = Make(address, ParseTool.FloatTryParse(filter.weight, out var share) ? share : 1);
        return picture;
    }

    public void Dispose()
    {
        _closed = true;
        _own.ForEach(EngineObject.Destroy);
    }

    async Task<Texture?> Make(string address, float share)
    {
        // One portrait task serves all filters; the first call starts it, and later ones await the
        // same.
        var portrait = await (_portrait ??= Portrait());
        if (!portrait || address == "") return portrait.OrNull();
        // Read before the next await, because Dispose may destroy the portrait while the table
        // loads.
        var (pixels, width, height) = (portrait.Pixels!, portrait.Width, portrait.Height);
        var table = (await AssetManager.Instance.LoadAssetAsync<Texture>(address, AssetLoadMode.Silent)).asset;
        if (!table) return null;
        var coloured = await Wait.OnWorker(() => ColourTable.Apply(pixels, table.ReadPixels(), table.Height, share));
        AssetManager.Instance.DestroyInstance(table);
        return Keep(Texture.FromPixels(width, height, coloured));
    }

    /// <summary>Small, and readable.</summary>
    async Task<Texture?> Portrait()
    {
        var account = DataManager.Instance;
        var picture = await account.DownloadProfilePicture(account.userInfo?.avatar, PhotoType.Head, isSelf: true);
        return picture
            ? Keep(await Wait.OnWorker(() => Texture.Decode(picture.ToPng(), PortraitSide, readable: true))) : null;
    }

    Texture? Keep(Texture? made)
    {
        if (!made) return null;
        if (!_closed) _own.Add(made);
        else EngineObject.Destroy(made);
        return made.OrNull();
    }
}
