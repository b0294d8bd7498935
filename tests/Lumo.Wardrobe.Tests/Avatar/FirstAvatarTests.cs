/*
 * Drives the running app through sign-in, choice of a figure, saving and arrival on the main
 * panel, with a server whose answers a test can spoil. Play types and taps as a user would,
 * StartAndHear presses the start button and waits for the words shown, and the account, the last
 * requests sent and their counts are then compared. A Fault lasts only as long as its using scope,
 * so the next press after it meets a working server. The region has to be set before StartApp.
 */
using Lumo.App;
using Lumo.App.Config;
using Lumo.App.Login;
using Lumo.App.Panel;
using Lumo.Character;
using Lumo.Server;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

/// <summary>From the choice of a figure to the home screen, with real portraits.</summary>
public class FirstAvatarTests() : SignInTest(graphics: true)
{
    /// <summary>
    /// The same path serves to spoil a request with Fault, to read it with LastSent and to count it
    /// with Asked.
    /// </summary>
    const string SaveBody = "/body/update", SaveProfile = "/user/profile/update", AddBody = "/body/add";

    [Theory]
    [InlineData("first-journey", "mainland", "Juniper", 0, BodyType.HumanFemale)]
    [InlineData("first-journey-oversea", "oversea", "Robin", 1, BodyType.HumanMale)]
    public void A_new_user_arrives_at_home_and_is_there_again_after_a_restart(
        string script, string region, string name, int gender, BodyType body)
    {
        Settings.Set("region", region);
        StartApp();
        Play(File.ReadAllText(Path.Combine(Repository.Root, "tests", "scripts", $"{script}.txt")));
        // Home appears before the portraits are dealt with, so the restart waits until no jpg lies
        // directly in the data folder.
        Until(() => PhotosLeft().Length == 0);

        Restart();
        Settings.Set("region", region);
        StartApp();
        Reach(ScreenName.MainPanel);
        AwaitOwnAvatar();
        var (user, card) = (Account.userInfo!, Account.bodyParameter!);
        Assert.Equal((name, gender, (int)body), (user.name, user.gender, card.bodyType));
        // After the restart the pictures have to come from web addresses; a path on the device
        // would fail here.
        Assert.All([user.avatar, user.cover, card.bodyThumbnail], url => Assert.StartsWith("https://img.", url));

        Play("tap information\nwait UserCenterTopCell");
        // The picture is taken only once the profile texture is there, or it would show an empty
        // frame.
        Until(() => SceneObject.First<UserCenterTopCell>()!.profilePicture.Texture != null);
        Play("wait 0.5\npicture own-page");
    }

    [Fact]
    public void Every_step_of_saving_can_fail_and_be_tried_again()
    {
        OpenNameStep();
        Play("type Juniper\nkey enter\ntap roles2/female");
        using (Fault("/body/get", Outcome.Drop)) StartAndHear(LumoNetError.ConnectionUnstable);
        using (Fault(SaveBody, Outcome.Drop))
            StartAndHear(Locale.GetText(LocaleKey.LoginPreviewPanel_CreatePlayer_Toast6));
        // The request is on record although its answer never came, and no avatar has been put into
        // the scene by the failed save.
        Assert.Equal("1", LastSent(SaveBody)["bodyType"]);
        Assert.Null(CharacterManager.Instance.GetController());

        // The name goes to somebody else meanwhile; the user returns for another, and takes the other figure.
        Server.Switches.SignIn("13800000002", "Juniper");
        StartAndHear("这个名字有人用啦");
        // The name field still holds Juniper, so typing 2 makes Juniper2, the name asserted below.
        Play("tap LoginPreviewPanel/exitButton\ntype 2\nkey enter\ntap roles2/male");
        // A failed upload token does not keep the user from home; the portraits go once the fault
        // has ended, which the Until below waits for.
        using (Fault("/oss/token", Outcome.Drop)) Play("tap startButton\nwait MainPanel");

        Assert.False(LastSent(SaveBody).ContainsKey("bodyType"));
        Assert.Equal("Juniper2", Account.userInfo!.name);
        Until(() => PhotosLeft().Length == 0);
    }

    [Fact]
    public void A_name_that_was_stored_without_an_answer_stays_and_bars_no_way()
    {
        OpenNameStep();
        Play("type Juniper\nkey enter\ntap roles2/female");
        // Unlike Drop, Lose lets the server carry the request out and only withholds the answer,
        // so the name is stored although the user hears of a failure.
        using (Fault(SaveProfile, Outcome.Lose)) StartAndHear(LumoNetError.ConnectionUnstable);

        // The field now reads Juniper2, yet the account keeps the stored Juniper and the user
        // still gets home.
        Play("tap LoginPreviewPanel/exitButton\ntype 2\nkey enter\ntap roles2/male\ntap startButton\nwait MainPanel");
        Assert.Equal("Juniper", Account.userInfo!.name);
    }

    [Fact]
    public void An_invited_user_keeps_the_account_and_the_name()
    {
        var (friend, _) = Server.Switches.SignIn("13800000002", "Friend");
        SignInByPhone();
        Top<LoginMessage_SexPanel>();
        var (id, number) = (Account.userInfo!.id, Account.userInfo.uid);
        // The invitation code is the uid of the friend, not the id that SignIn returns.
        var invitation = Finish(HttpManager.Instance.GetUserInfoById($"{friend}")).data!.uid;

        Panels.PushPanel(ScreenName.LoginInvitePanel);
        using (Fault("/invite/code/use", Outcome.Drop))
        {
            // Typing the code is enough to send it, so the first failure comes without a tap; the
            // button then sends the same code again and gets a real refusal.
            Play("tap LoginInvitePanel/codeInput\npicture invitation\ntype 0000000x");
            Told(LumoNetError.ConnectionUnstable);
        }

        Play("tap LoginInvitePanel/loginButton");
        Told("没有这个邀请码");
        Play($"type {invitation}\ntap sexGroup/male\ntap nameInput\ntype Robin\npicture name-and-gender\nkey enter");
        Play("tap roles2/male\ntap startButton\nwait MainPanel");

        var user = Account.userInfo!;
        Assert.Equal((id, number, "Robin", 1), (user.id, user.uid, user.name, user.gender));
        Assert.Equal($"{id}", Prefs.Text(LocalDataStore.UserIdKey));
        Assert.StartsWith("https://img.", user.avatar);
    }

    [Fact]
    public void A_link_to_the_first_steps_changes_nothing_of_a_complete_account()
    {
        var (friend, _) = Server.Switches.SignIn("13800000002", "Friend");
        HaveSignedIn();
        StartApp();
        Reach(ScreenName.MainPanel);
        AwaitOwnAvatar();
        // The account is kept as text so that a change in any written field shows up in the
        // comparison at the end.
        var (before, avatar) = (JsonText.Write(Account.userInfo), Account.bodyParameter!.body);
        var invitation = Finish(HttpManager.Instance.GetUserInfoById($"{friend}")).data!.uid;

        LumoURI.OpenURL("kuvo://panel://LoginInvitePanel");
        Play($"wait LoginInvitePanel\ntype {invitation}");
        ToldKey("LoginInvitePanel/Template/redeemed");
        Reach(ScreenName.MainPanel);
        LumoURI.OpenURL("kuvo://panel://LoginMessage_NameSex");
        Play("tap nameInput\ntype Mallory\nkey enter");
        ToldKey("LoginPreviewPanel/Template/complete");

        Top<LoginMessage_NameSex>();
        Assert.Equal((before, avatar), (JsonText.Write(Account.userInfo), Account.bodyParameter.body));
        Assert.Equal($"{Account.userInfo!.id}", Prefs.Text(LocalDataStore.UserIdKey));
        // Counts cannot be negative, so a sum of zero proves that neither request was sent.
        Assert.Equal(0, Asked(SaveProfile) + Asked(SaveBody));
    }

    [Fact]
    public void A_further_avatar_is_made_once_and_worn()
    {
        HaveSignedIn();
        StartApp();
        Reach(ScreenName.MainPanel);
        AwaitOwnAvatar();
        // Both are kept from before the change, to prove at the end that the avatar and its body
        // id are new ones.
        var (former, formerCard) = (CharacterManager.Instance.GetController(), Account.GetCurrentCharacterBodyId());
        Panels.PushPanel(ScreenName.LoginPreviewPanel,
            new CharacterParameterInfo { status = LoginType.CreatePlayer });

        Play("tap roles2/male");
        using (Fault(AddBody, Outcome.Drop)) StartAndHear(LumoNetError.ConnectionUnstable);
        var unreadable = Locale.GetText(LocaleKey.LoginPreviewPanel_ChangePlayer_Toast);
        using (Fault(AddBody, Outcome.Body)) StartAndHear(unreadable);
        // After an unreadable answer the avatar may already exist on the server, so another press
        // repeats the message but must not send the request again.
        var asked = Asked(AddBody);
        StartAndHear(unreadable);
        Assert.Equal(asked, Asked(AddBody));

        Play("tap chengshu\ntap roles3/male");
        // Only one save loses its answer. The new avatar is worn all the same, and the last save
        // names its body id.
        using (Fault(SaveBody, Outcome.Lose, times: 1))
            StartAndHear(Locale.GetText(LocaleKey.LoginPreviewPanel_ChangePlayer_Toast4));
        Reach(ScreenName.MainPanel);
        Assert.EndsWith("/placeholder/lumo-user-image-WholeWhite-1-3.jpg", LastSent(AddBody)["bodyThumbnail"]);
        Assert.Equal($"{Account.GetCurrentCharacterBodyId()}", LastSent(SaveBody)["bodyId"]);
        Assert.NotEqual(formerCard, Account.GetCurrentCharacterBodyId());
        Assert.NotSame(former, CharacterManager.Instance.GetController());
        Until(() => PhotosLeft().Length == 0);
    }

    void StartAndHear(string words)
    {
        Play("tap startButton");
        Told(words);
    }

    /// <summary>Those in folders are the account's copies.</summary>
    static string[] PhotosLeft() => Directory.GetFiles(Folders.Data, "*.jpg");
}
