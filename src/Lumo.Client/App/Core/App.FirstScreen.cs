using Lumo.App.Panel;

namespace Lumo.App;

// The end of the start-up: the home screen for a stored sign-in, else the sign-in start screen.
public partial class App
{
    const string StartPanel = "LoginStartPanel";

    Task OpenFirstScreen() => TurnToStartPanel();

    async Task TurnToStartPanel()
    {
        LocalDataStore.Instance.DeleteKey(LocalDataStore.UserTokenKey);
        LocalDataStore.Instance.DeleteKey(LocalDataStore.UserIdKey);
        LumoNetworkManager.Instance.DisConnectedServer();
        if (!UIPanelManager.Instance.PushPanel(StartPanel)) return;
        await Wait.Seconds(1);
        HideLoadingPanel();
    }

    void HideLoadingPanel()
    {
        if (loadingPanel) loadingPanel.Object.Active = false;
    }
}
