using Lumo.AssetBundles;

namespace Lumo.App.Panel;

/// <summary>
/// The picture of a part or pattern on a cell. It holds the texture from the bundles that it shows, and gives back
/// those that arrive when the cell shows something else.
/// </summary>
/// <param name="image">On an active cell, since others are destroyed without notice.</param>
public sealed class AssetThumbnail(RawImage image)
{
    public const float EmptyAlpha = 0.4f;

    Texture? _held, _empty;
    string? _wanted;

    /// <param name="assetName">Empty for nothing. The present picture stays until the new one has come.</param>
    /// <param name="empty">For nothing, and for assets without a picture.</param>
    public async Task Show(string? assetName, Texture? empty)
    {
        (assetName, _empty) = (assetName ?? "", empty);
        if (_wanted == assetName && _held) return;
        _wanted = assetName;
        var texture = assetName == "" ? null : await Load(assetName);
        if (image && _wanted == assetName) Take(texture);
        else AssetManager.Instance.DestroyInstance(texture);
    }

    public void Release()
    {
        _wanted = null;
        Take(null);
    }

    static async Task<Texture?> Load(string assetName) =>
        (await AssetManager.Instance.LoadAssetAsync<Texture>(assetName + "_thumbnail", AssetLoadMode.Silent)).asset;

    void Take(Texture? texture)
    {
        if (image)
        {
            image.Texture = texture ? texture : _empty;
            image.Color = Color.White with { A = texture ? 1 : EmptyAlpha };
        }

        if (_held) AssetManager.Instance.DestroyInstance(_held);
        _held = texture;
    }
}
