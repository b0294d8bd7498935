/*
 * Turns the stored loop preference round at each click and brings the button, the own avatar and,
 * where they apply, the world and the service room in line with it. Set does all of this, while
 * OnCreated only calls Show, so that merely creating the button saves and sends nothing.
 */
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App.CreatePanel;

/// <summary>The button that chooses whether the own avatar does its motions once, or again and again.</summary>
public class LoopSwitch : Component
{
    const float Dimmed = 0.4f;

    protected override void OnCreated()
    {
        Get<Button>()!.Clicked.Add(() => Set(!LumoNetworkManager.LoopPreference));
        Show(LumoNetworkManager.LoopPreference);
    }

    void Set(bool repeats)
    {
        Show(repeats);
        // Stored as the text of a C# bool, \"True\" or \"False\".
        LocalDataStore.Instance.SetString(LumoNetworkManager.LoopPreferenceKey, $"{repeats}");
        LocalDataStore.Instance.Save();
        if (UserRoom.IsWorld)
        {
            LumoNetworkManager.Instance.SetActionLoop(repeats);
            WorldManager.Instance.UpdatePlayer((ulong)CharacterManager.OwnId!, PlayerUpdateType.actionLoop, repeats);
        }

        if (LumoNetworkManager.Instance.InServiceRoom) ProduceAssetManager.ShareLoop(repeats);
    }

    void Show(bool repeats)
    {
        InChildren<UiGroup>()!.Alpha = repeats ? 1 : Dimmed;
        CharacterAnimationController.Own.OrNull()?.SetLoopState(!repeats);
    }
}
