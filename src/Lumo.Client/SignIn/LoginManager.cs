using Lumo.App.Data;
using Lumo.App.Login;
using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>The common end of every sign-in that the user makes.</summary>
public class LoginManager : Singleton<LoginManager>
{
    /// <summary>Offered as the nickname of a new account.</summary>
    public string AccountName { get; private set; } = "";

    /// <summary>Goes on with the first thing that the account lacks: a name, an avatar, or nothing.</summary>
    /// <param name="accountName">What a provider calls the person.</param>
    public void LoginSuccess(string accountName = "")
    {
        AccountName = accountName;
        var (data, panels) = (DataManager.Instance, UIPanelManager.Instance);
        if (data.userInfo is not { } user) return;
        DraftDataManager.Instance.Init();
        ServiceCommon.Instance.UpdateDeviceToken();
        EngineLog.Info($"Signed in as \"{user.name}\"");

        if (string.IsNullOrEmpty(user.name)) panels.PushPanel(ScreenName.LoginMessage_SexPanel);
        else if (data.GetCurrentCharacterConfig() is { } config) GoHome(user.id, config);
        else LoginPreviewPanel.OpenToRegister(user);
    }

    static void GoHome(long userId, CharacterConfig config)
    {
        var avatars = CharacterManager.Instance;
        var loading = avatars.SelfAssetController.OrNull() is { } own
            ? own.LoadCharacterConfig(config, AssetLoadMode.Silent, failOnAssetError: true)
            : avatars.CreatePlayer(userId, Vector3.Zero, config);
        loading.Forget();

        LumoAnalyticService.Instance.LogSignIn($"{userId}");
        ServiceCommon.Instance.SendLoginEvent($"{userId}");
        UIPanelManager.Instance.PushPanel(UIPanelManager.mainPanel);
    }
}
