using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.App;

/// <summary>The particle effect of the stage. It and a profile of effects on the camera never stay together.</summary>
public class ProduceEffectParticle
{
    const int MostCopies = 5;

    readonly List<ParticlesControllerBase> _particles = [];
    readonly AssetSetter<ParticlesControllerBase> _setter;

    public ProduceEffectParticle() => _setter = new(
        LocaleKey.ProduceEffectParticle_SetNewEffect_Toast,
        () => CurrendParticle,
        (address, overtaken) => AssetManager.Instance.InstantiateAsync<ParticlesControllerBase>(
            address, App.Instance.assetLoadRoot, AssetLoadMode.Silent, overtaken),
        (effect, model) => SetEffectParticle(CopiesOf(effect), model.assetAddress!),
        ClearEffect);

    /// <summary>The address of the effect; empty when there is none.</summary>
    public string CurrendParticle { get; private set; } = "";

    /// <summary>An empty address takes the effect away. A failure is told to the user.</summary>
    public Task<bool> SetNewEffect(ProduceAssetModel? parseData) => _setter.Set(parseData);

    /// <summary>Takes the copies over; the first one is given back to its bundle later.</summary>
    public void SetEffectParticle(IReadOnlyList<ParticlesControllerBase>? copies, string assetName)
    {
        if (copies is null or []) return;
        ClearEffect();
        CurrendParticle = assetName;
        _particles.AddRange(copies);
        foreach (var (index, particle) in copies.Index())
        {
            particle.PlayParticle(index);
            if (particle.activeTo == EffectActiveTo.character)
                particle.BindTarget(CharacterManager.Instance.GetLocalCharacterObject());
            particle.SetSortOrder(1);
        }
    }

    public void ClearEffect()
    {
        _setter.Forget();
        AssetManager.Instance.DestroyInstance(_particles.FirstOrDefault());
        foreach (var copy in _particles.Skip(1)) EngineObject.Destroy(copy.OrNull()?.Object);
        _particles.Clear();
        CurrendParticle = "";
        LocalAssetManager.Instance.M_Camera.OrNull()?.ClearEffectFilter();
    }

    internal static List<ParticlesControllerBase> CopiesOf(ParticlesControllerBase first)
    {
        var count = Math.Clamp(first.m_CreateCount, 1, MostCopies);
        return [first, .. Enumerable.Range(1, count - 1).Select(_ => EngineObject.Copy(first, first.Node.Parent))];
    }
}
