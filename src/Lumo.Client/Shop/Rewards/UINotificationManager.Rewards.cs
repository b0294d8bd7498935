using Lumo.App.UI;

namespace Lumo;

public partial class UINotificationManager
{
    LumoRewardView? m_RewardView;

    /// <summary>The rewards at the side of the screen, made on first use; none without the banners' root.</summary>
    public LumoRewardView? GetRewardView()
    {
        if (m_RewardView == null && m_Root)
        {
            var template = Load<LumoRewardView>("LumoRewardScrollView")!;
            m_RewardView = EngineObject.Copy(template, m_Root.Find("RewardViewRoot"));
        }

        return m_RewardView;
    }
}
