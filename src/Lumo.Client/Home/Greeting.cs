using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Interaction;

namespace Lumo.App.Panel;

/// <summary>The own avatar waves to the user when the home screen has opened.</summary>
static class Greeting
{
    const string Motion = "act_wave", State = nameof(PlayAnimConditionType.singleplayer_interactive_once_action);
    const float Fade = 0.05f;

    /// <summary>
    /// It ends by itself, or with whatever the avatar does next. Who has left the home screen before it was there does without.
    /// </summary>
    public static async Task Wave(LumoCharaCon avatar)
    {
        var motion = (await AssetManager.Instance.LoadAssetAsync<InteractionAssetData>(Motion, AssetLoadMode.Silent)).asset;
        var clip = motion.OrNull()?.SingleClip(avatar.OrNull()?.assetController.OrNull()?.GetBodyType());
        if (clip && UIPanelManager.Instance.GetCurrentPanelName() == UIPanelManager.mainPanel
            && avatar.animationController.OrNull() is { IsDefaultAnimation: true } own)
        {
            own.PlayAnimator(State, clip, Fade, layer: 0, at: 0);
            await Wait.Until(() => !own || own.IsAtRest);
        }

        AssetManager.Instance.DestroyInstance(motion);
    }
}
