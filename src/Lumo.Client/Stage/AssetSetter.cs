using Lumo.App.Panel;
using Lumo.AssetBundles;

namespace Lumo;

/// <summary>
/// Changes one kind of thing on the stage to what the user has chosen. The last choice counts: what an earlier one
/// brings later is given back. A failure is told to the user.
/// </summary>
/// <param name="failure">The key of the text for a choice that cannot be had.</param>
/// <param name="shown">The address of what is there; empty for nothing.</param>
sealed class AssetSetter<T>(
    string failure,
    Func<string> shown,
    Func<string, Task<AssetLoadResult<T>>> load,
    Action<T, ProduceAssetModel> apply,
    Action clear) where T : EngineObject
{
    int _choice;

    /// <summary>What is still on its way is no longer wanted.</summary>
    public void Forget() => _choice++;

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

        if (address == shown()) return true;
        var choice = ++_choice;
        var asset = (await UIDialogManager.Instance.WhileLoading(load(address), new() { assets = [address] })).asset;
        if (choice != _choice)
        {
            AssetManager.Instance.DestroyInstance(asset);
            return false;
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
