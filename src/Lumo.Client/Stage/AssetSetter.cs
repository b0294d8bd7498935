using Lumo.App;
using Lumo.App.Panel;
using Lumo.AssetBundles;

namespace Lumo;

/// <summary>
/// Changes one kind of thing on the stage to what the user has chosen. The newest choice holds: what an older one
/// brings later is given back. A failure is told to the user.
/// </summary>
/// <param name="failure">The key of the text for a choice that cannot be had.</param>
/// <param name="shown">The address of what is there; empty for nothing.</param>
/// <param name="load">Loads an address; the token tells that it is no longer wanted.</param>
/// <param name="apply">Takes the loaded thing over.</param>
/// <param name="clear">Takes away what is there.</param>
sealed class AssetSetter<T>(
    string failure,
    Func<string> shown,
    Func<string, CancellationToken, Task<AssetLoadResult<T>>> load,
    Action<T, ProduceAssetModel> apply,
    Action clear) where T : EngineObject
{
    readonly NewestWish _wish = new();

    /// <summary>What is still on its way is no longer wanted.</summary>
    public void Forget() => _wish.Drop();

    /// <summary>An empty address takes away what is there.</summary>
    public async Task<bool> Set(ProduceAssetModel? model)
    {
        if (model == null) return Refuse();
        if (model.assetAddress is not { Length: > 0 } address)
        {
            Forget();
            clear();
            return true;
        }

        var overtaken = _wish.For(address);
        if (address == shown()) return true;
        var loading = load(address, overtaken);
        var asset = (await UIDialogManager.Instance.WhileLoading(loading, new() { assets = [address] }, Forget)).asset;
        if (overtaken.IsCancellationRequested)
        {
            AssetManager.Instance.DestroyInstance(asset);
            return address == shown();
        }

        if (!asset) return Refuse();
        apply(asset, model);
        return true;
    }

    bool Refuse()
    {
        UIDialogManager.Instance.Toast(Locale.GetText(failure));
        return false;
    }
}
