using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Interaction;

namespace Lumo.App.Produce;

/// <summary>
/// The clips of motions as the own avatar does them, by the names of their assets. They are held until it is disposed.
/// </summary>
sealed class MotionClips : IDisposable
{
    readonly Dictionary<string, InteractionAssetData> _motions = [];
    bool _disposed;

    /// <summary>None while it is not loaded.</summary>
    public AnimClip? this[string name] => _motions.GetValueOrDefault(name).OrNull()
        ?.SingleClip(CharacterManager.Instance.SelfAssetController.OrNull()?.GetBodyType());

    /// <returns>Whether all of them are there.</returns>
    public async Task<bool> Load(IEnumerable<string> names)
    {
        var wanted = names.Distinct().ToList();
        foreach (var name in wanted.Where(name => !_motions.ContainsKey(name)))
        {
            var motion = (await AssetManager.Instance.LoadAssetAsync<InteractionAssetData>(name, AssetLoadMode.Silent))
                .asset;
            if (motion && (_disposed || !_motions.TryAdd(name, motion))) AssetManager.Instance.DestroyInstance(motion);
        }

        return wanted.TrueForAll(name => this[name]);
    }

    public void Dispose()
    {
        _disposed = true;
        foreach (var motion in _motions.Values) AssetManager.Instance.OrNull()?.DestroyInstance(motion);
        _motions.Clear();
    }
}
