using Lumo.App.UI;

namespace Lumo;

public partial class UINotificationManager
{
    LumoRewardView? _rewardView;

    /// <summary>The rewards at the side of the screen, made on first use; none without the banners' root.</summary>
    public LumoRewardView? GetRewardView()
    {
        if (_rewardView == null && _root)
        {
            var template = Load<LumoRewardView>("LumoRewardScrollView")!;
            _rewardView = EngineObject.Copy(template, _root.Find("RewardViewRoot"));
        }

        return _rewardView;
    }
}
