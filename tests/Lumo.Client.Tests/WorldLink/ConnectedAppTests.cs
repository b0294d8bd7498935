using Com.Orvin.Protobuf.Common;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Desktop;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class ConnectedAppTests : AppTest
{
    [Fact]
    public void A_stored_sign_in_connects_obeys_the_heartbeat_and_yields_to_another_device()
    {
        const string latest = "/version/app/latest";
        HaveSignedIn();
        StartApp();
        Reach(ScreenName.MainPanel);
        Until(() => LumoNetworkManager.Instance.isLogin);

        var checks = Asked(latest);
        Server.Switches.Map(LumoMsgType.HeartBeatReq, _ => new HeartBeatResp { MandatoryUpgrade = true });
        Finish(LumoNetworkManager.Instance.SendRequest<HeartBeatModule>());
        Until(() => Asked(latest) > checks);

        Server.Switches.SignIn("13800000001");
        Dialog<PopupDialogMessageBox>();
        Picture("signed-in-elsewhere");
        Confirm(Locale.GetText(LocaleKey.LumoNetworkManager_OnOtherDeviceLogin_ShowDialogMessageBox1));
        Reach(ScreenName.LoginStartPanel);

        Assert.Null(DataManager.Instance.userInfo);
        Assert.False(LumoNetworkManager.Instance.IsSocketConnected);
    }

    [Fact]
    public void A_window_outlives_the_one_whose_backend_it_shares()
    {
        HaveSignedIn();
        using var link = Finish(BackendLink.Open(Server.Options));
        Assert.Null(link.Server);
        StartApp();
        Reach(ScreenName.MainPanel);
        Until(() => LumoNetworkManager.Instance.isLogin);

        Finish(Server.StopAsync());
        Assert.True(Finish(DataManager.Instance.GetBody()).Ok);
        var world = link.Server!.Endpoints.World;
        Until(() => LumoNetworkManager.Instance.isLogin
            && world.Equals(LumoNetworkManager.Instance.SocketPlayer?.Socket?.M_Socket?.RemoteEndPoint));
    }
}
