using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo.App.User;

// The page itself stands higher than the many places that open it.
public partial class UserCenterPanel
{
    public static void Open(long userId) =>
        UIPanelManager.Instance.PushPanel(ScreenName.UserCenterPanel, new UserCenterData { id = userId });

    /// <summary>Opens it, and notes on which screen the user met that person.</summary>
    public static void Visit(long userId)
    {
        if (userId != DataManager.Instance.userInfo?.id)
        {
            LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.FEED_OTHERUSERPANEL_OPEN, "onclick_profile_others",
                () => UIPanelManager.Instance.currentPanel.OrNull()?.GetPanelDisplayName() ?? "");
        }

        Open(userId);
    }

    /// <summary>Whose page to open, and what the opener wants to hear of it.</summary>
    public class UserCenterData
    {
        public long id;
        public Action? _onLoad, _onEnterBefore, _onExitFinish;

        /// <summary>Not called.</summary>
        public Action? _onUnLoad;
    }
}
