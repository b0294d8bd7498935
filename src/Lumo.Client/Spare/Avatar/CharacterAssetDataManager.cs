using Lumo.AssetBundles;

namespace Lumo.Character;

/// <summary>Keeps the data assets of parts once they were asked for.</summary>
public class CharacterAssetDataManager : MonoSingleton<CharacterAssetDataManager>
{
    readonly Dictionary<string, CharacterAssetData> _data = [];

    public async Task<CharacterAssetData?> GetAssetData(string? assetName)
    {
        if (string.IsNullOrEmpty(assetName)) return null;
        var key = assetName.ToLowerInvariant();
        if (_data.GetValueOrDefault(key).OrNull() is { } known) return known;

        var result =
            await AssetManager.Instance.LoadAssetAsync<CharacterAssetData>(key + "_data", AssetLoadMode.Silent);
        return result.asset ? _data[key] = result.asset : null;
    }
}
