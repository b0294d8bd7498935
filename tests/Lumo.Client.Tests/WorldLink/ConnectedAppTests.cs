using Com.Orvin.Protobuf.Common;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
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
        Reach("MainPanel");
        Until(() => LumoNetworkManager.Instance.isLogin);

        var checks = Asked(latest);
        Server.Switches.Map(LumoMsgType.HeartBeatReq, _ => new HeartBeatResp { MandatoryUpgrade = true });
        Finish(LumoNetworkManager.Instance.SendRequest<HeartBeatModule>());
        Until(() => Asked(latest) > checks);

        Server.Switches.SignIn("13800000001");
        Dialog<PopupDialogMessageBox>();
        Picture("signed-in-elsewhere");
        Confirm(Locale.GetText(LocaleKey.LumoNetworkManager_OnOtherDeviceLogin_ShowDialogMessageBox1));
        Reach("LoginStartPanel");

        Assert.Null(DataManager.Instance.userInfo);
        Assert.False(LumoNetworkManager.Instance.IsSocketConnected);
    }
}
