using Lumo.AssetBundles;
using Lumo.Interaction;

namespace Lumo.App.Produce;

/// <summary>
/// Has an avatar do a motion in place of what its animator shows when this is made. The graph of the animator stays as it
/// is.
/// </summary>
public class ProduceActionsController
{
    readonly Animator _animator;
    readonly ClipOverrides _overrideController;
    readonly AnimClip _defaultAnim;
    readonly float _defaultSpeed;
    readonly AssetSetter<InteractionAssetData> _setter;
    InteractionAssetData? _motion;

    public ProduceActionsController(Animator animator)
    {
        (_animator, _defaultSpeed, _defaultAnim) = (animator, animator.Speed, animator.Placeholder()!);
        animator.Graph = _overrideController = new ClipOverrides(animator.Graph!);
        _setter = new(LocaleKey.ProduceActionsController_SetNewAction_Toast, () => CurrentAnim, Load, Take, ReturnDefault);
    }

    /// <summary>The asset of the motion; empty while there is none.</summary>
    public string CurrentAnim { get; private set; } = "";

    /// <summary>Only for what the avatar does by itself: a motion places hands and feet as it wants them.</summary>
    public bool UseIK { get; private set; } = true;

    /// <summary>Begins a motion anew that it does already. A failure is told to the user, and changes nothing.</summary>
    public async Task<bool> SetNewAction(ProduceAssetModel? parseData)
    {
        if (!await _setter.Set(parseData)) return false;
        RestartCurrent(0);
        return true;
    }

    /// <summary>Gives back the motion that it did before.</summary>
    public bool ChangeAnimationClip(AnimClip? clip)
    {
        if (!clip) return false;
        UseIK = clip == _defaultAnim;
        AssetManager.Instance.DestroyInstance(_motion);
        (_motion, CurrentAnim) = (null, "");
        _overrideController[_defaultAnim.Name] = clip;
        ContinueCurrent();
        return true;
    }

    public void ReturnDefault() => ChangeAnimationClip(_defaultAnim);

    public void ContinueCurrent() => _animator.Speed = _defaultSpeed;

    /// <param name="normalizedTime">Share of the clip.</param>
    public void RestartCurrent(float normalizedTime)
    {
        _animator.PlayAgain(normalizedTime);
        ContinueCurrent();
    }

    static async Task<AssetLoadResult<InteractionAssetData>> Load(string address, CancellationToken stop)
    {
        var loaded = await AssetManager.Instance.LoadAssetAsync<InteractionAssetData>(address, AssetLoadMode.Silent, stop);
        if (!loaded.asset || loaded.asset.singleGeneralAnimationClips.FirstOrDefault()) return loaded;
        AssetManager.Instance.DestroyInstance(loaded.asset);
        return new(AssetCode.WrongType);
    }

    void Take(InteractionAssetData motion, ProduceAssetModel model)
    {
        ChangeAnimationClip(motion.singleGeneralAnimationClips.First());
        (_motion, CurrentAnim) = (motion, model.assetAddress!);
    }
}
