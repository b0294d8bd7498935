using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.CreatePanel;

/// <summary>Chooses what the own avatar does, and whether it does so again and again.</summary>
public class MotionPanel : CreateBasePanel
{
    public UIScrollView motion_List;
    public Button loopIcon;

    protected override (UIScrollView, string) Kind => (motion_List, CurrentCellData.motion);

    static CharacterAnimationController? Avatar =>
        CharacterManager.Instance.GetController().OrNull()?.animationController;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Pieces.Add(loopIcon, UIObjectAnimationHelper.Left);
        loopIcon.Clicked.Add(() => SetLoop(!LumoNetworkManager.LoopPreference));
        SetLoop(LumoNetworkManager.LoopPreference);
    }

    public override void OnExit()
    {
        base.OnExit();
        if (!LumoNetworkManager.LoopPreference) Avatar.OrNull()?.ResetCurrentMotion();
    }

    void SetLoop(bool repeats)
    {
        LocalDataStore.Instance.SetString(LumoNetworkManager.LoopPreferenceKey, $"{repeats}");
        LocalDataStore.Instance.Save();
        loopIcon.InChildren<UiGroup>()!.Alpha = repeats ? 1 : 0.4f;
        Avatar.OrNull()?.SetLoopState(!repeats);
    }
}
