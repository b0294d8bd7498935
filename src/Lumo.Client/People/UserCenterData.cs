using Lumo.App.Panel;

namespace Lumo.App.User;

// The page itself stands higher than the many places that open it.
public partial class UserCenterPanel
{
    public static void Open(long userId) =>
        UIPanelManager.Instance.PushPanel(nameof(UserCenterPanel), new UserCenterData { id = userId });

    /// <summary>Whose page to open, and what the opener wants to hear of it.</summary>
    public class UserCenterData
    {
        public long id;
        public Action? _onLoad, _onEnterBefore, _onExitFinish;

        /// <summary>Not called.</summary>
        public Action? _onUnLoad;
    }
}
