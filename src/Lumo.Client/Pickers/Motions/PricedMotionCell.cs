using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>A motion that may have to be unlocked first. It shows in which currency.</summary>
public abstract class PricedMotionCell : CreateCommonSmallCell
{
    public Image unlock_mask, unlock_conditionIcon;

    /// <summary>Round the currency.</summary>
    public SceneObject unlockBadge;

    protected ActionMetaData Action => ((MotionAsset)data).Action;

    protected static bool IsLocked(ActionMetaData action) => action.actionLockStatus != ActionLockStatus.UNLOCKED;

    protected void ShowLock(bool isForSale)
    {
        unlock_mask.Object.Active = IsLocked(Action);
        unlockBadge.Active = isForSale && IsLocked(Action);
        if (unlockBadge.Active)
            unlock_conditionIcon.Sprite = Assets.Load<Sprite>($"Texture/LockIcon/{Action.currencyType}");
    }
}
