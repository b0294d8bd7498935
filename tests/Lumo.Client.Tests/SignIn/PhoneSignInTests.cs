/*
 * Covers signing in by phone, from the number through the code to the first panel that suits the
 * account. SignInTest's helpers open the screens, play scripts, inject faults and count requests.
 * Waiting isn't done in real time: tests shift the server's clock with ClockOffset or set the
 * panel's own tempTime, two clocks that have to be moved separately. Sending a code, letting it
 * expire and spending it are told apart by the counts for /sms and /login.
 */
using Lumo.App.Login;
using Lumo.App.Panel;
using Lumo.Character;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class PhoneSignInTests : SignInTest
{
    [Fact]
    public void Only_a_whole_mobile_number_is_sent_and_it_stays_while_the_backend_is_away()
    {
        var panel = OpenWaysIn();
        // Ten digits leave the button disabled. The eleventh enables it, but 12800138000 is still
        // refused, and without a request.
        Play("type 1280013800");
        Assert.False(panel.loginButton.Interactable);
        Play("type 0\ntap loginButton");
        ToldKey(LocaleKey.LoginPhonePanel_Login_Toast);
        Assert.Equal(0, Asked("/sms/expire") + Asked("/sms"));

        // The pattern covers both /sms and /sms/expire, so it doesn't matter which is asked first.
        using (Fault("/sms*", Outcome.Drop))
        {
            Play($"tap phoneInput\nkey ctrl+a\ntype {Phone}\nkey enter");
            Told(LumoNetError.ConnectionUnstable);
        }

        // An unreadable answer about the old code is logged and must not block the way: a new code
        // is sent and the countdown starts near 120. The number wasn't typed again, so it has
        // outlived the failure.
        using var garbage = Fault("/sms/expire", Outcome.Body, "soon");
        AllowLogged("CheckCodeValid");
        Play("tap loginButton");
        Assert.InRange(Top<LoginCodePanel>().tempTime, 118, 120);
        Assert.Equal(Phone, LastSent("/sms")["phoneNumber"]);
    }

    [Fact]
    public void A_code_that_still_serves_is_not_sent_again_but_a_used_one_is()
    {
        AskForCode();
        // With 45 of 120 seconds gone, at most 75 may be left. A higher value would mean that the
        // countdown had started afresh.
        Server.Switches.ClockOffset = TimeSpan.FromSeconds(45);
        Play("tap buttonBack\ntap LoginPhonePanel/loginButton");
        Assert.InRange(Top<LoginCodePanel>().tempTime, 1, 75);
        Assert.Equal(1, Asked("/sms"));

        // Signing in spends the code, so the next request has to send a second one although the
        // time isn't up.
        Play("code\ntap LoginMessage_SexPanel/exitButton\ntap LoginPhonePanel/loginButton");
        Top<LoginCodePanel>();
        Assert.Equal(2, Asked("/sms"));
    }

    [Fact]
    public void A_wrong_or_expired_code_empties_the_boxes_and_a_new_one_signs_in()
    {
        var panel = AskForCode();
        // Picks a code that surely differs from the one sent.
        var wrong = LastCode == "1234" ? "4321" : "1234";
        Play($"type {wrong[..3]}");
        Assert.Equal(wrong[..3], string.Concat(panel.codeText.Select(box => box.Text)));
        Assert.Equal(0, Asked("/login"));
        // The fourth digit sends the code by itself; after three there was no request.
        Play($"type {wrong[3]}");
        Told("验证码不对");
        Assert.All(panel.codeText, box => Assert.Empty(box.Text));

        // One second past the 120 that a code lasts.
        Server.Switches.ClockOffset = TimeSpan.FromSeconds(121);
        Play("code");
        Told("验证码失效了");

        // Lets the countdown run out almost at once, so that againButton can be tapped. A failed
        // sending must leave it usable for the next try.
        panel.tempTime = 0.1f;
        using (Fault("/sms", Outcome.Drop))
        {
            Play("tap againButton");
            Told(LumoNetError.ConnectionUnstable);
        }

        Play("tap againButton");
        ToldKey(LocaleKey.LoginCodePanel_AgainSendCode_Toast);
        Assert.InRange(panel.tempTime, 118, 120);
        Play("code");
        Top<LoginMessage_SexPanel>();
    }

    [Fact]
    public void The_code_is_shown_in_the_window_and_once_it_is_spent_a_new_one_can_be_had_at_once()
    {
        var panel = AskForCode();
        Play("wait messageCard");
        Assert.Equal(LastCode, panel.message.messageCode.Text);

        Play("tap fillButton\nwait LoginMessage_SexPanel\nwait 0.5\nkey escape");
        Top<LoginPhonePanel>();
        Play("tap LoginPhonePanel/loginButton\nwait messageCard");
        // One sign-in but two codes: the spent one isn't offered again, and the new one comes
        // without waiting for the countdown.
        Assert.Equal((1, 2), (Asked("/login"), Asked("/sms")));
        Assert.Equal(LastCode, Top<LoginCodePanel>().message.messageCode.Text);
    }

    [Fact]
    public void The_keys_alone_lead_back_and_forth_wherever_the_pointer_has_been()
    {
        AskForCode();
        Play("key escape");
        Assert.Equal(Phone, Top<LoginPhonePanel>().phoneInput.Text);
        Play("wait 0.1\nkey enter");
        Top<LoginCodePanel>();
        // The tap lands away from the code boxes, and the digits must still reach them.
        Play("tap 540 200\nwait 0.1\ncode\ntap femaleToggle\nkey enter");
        Top<LoginMessage_NamePanel>();
    }

    [Fact]
    public void A_chosen_language_holds_for_the_screens_and_for_what_the_server_says()
    {
        // Set before the code is asked for, so that both the panel's text and the server's refusal
        // come in English.
        Settings.Set("language", "en");
        var panel = AskForCode();
        Assert.Equal($"We sent it to {Phone}", panel.toolTip.Text);
        Server.Switches.ClockOffset = TimeSpan.FromSeconds(121);
        Play("code");
        Told("no longer valid");
    }

    [Fact]
    public void The_countdown_goes_on_during_a_pause()
    {
        var panel = AskForCode();
        panel.tempTime = 100.9f;
        Loop.SetPaused(true);
        Frames();
        // Moving the start of the pause back stands for 50 seconds away: 100.9 - 50 = 50.9, just
        // under the upper bound of 51.
        panel.pauseTime -= TimeSpan.FromSeconds(50);
        Loop.SetPaused(false);
        Frames(2);
        Assert.InRange(panel.tempTime, 30, 51);
        Assert.True(panel.timeText.Object.Active && !panel.againButton.Object.Active);
    }

    [Theory]
    [InlineData("/login")]
    [InlineData("/user/property")]
    public void A_sign_in_that_is_cut_off_can_be_tried_again(string path)
    {
        AskForCode();
        using (Fault(path, Outcome.Drop))
        {
            Play("code");
            Told(LumoNetError.ConnectionUnstable);
        }

        Play("tap buttonBack\ntap LoginPhonePanel/loginButton");
        Top<LoginCodePanel>();
        Play("code");
        Top<LoginMessage_SexPanel>();
    }

    [Fact]
    public void An_account_with_only_a_name_goes_on_at_the_figures()
    {
        // With a name but no avatar, the gender and name steps are skipped.
        Server.Switches.SignIn(Phone, "Juniper");
        SignInByPhone();
        Top<LoginPreviewPanel>();
    }

    [Fact]
    public void A_whole_account_goes_home_with_its_avatar()
    {
        var avatar = Path.Combine(Repository.Root, "content/avatar/outfits/cf_toon_default_character_config.json");
        Server.Switches.SignIn(Phone, "Juniper", File.ReadAllText(avatar));
        SignInByPhone();
        Reach(ScreenName.MainPanel);
        AwaitOwnAvatar();
        Until(() => Asked("/push/update") == 1);
        Assert.Equal(32, LastSent("/push/update")["deviceToken"].Length);
    }

    [Fact]
    public void Who_is_signed_in_stays_in_the_world_after_a_wrong_code_and_makes_room_for_the_next_account()
    {
        var avatar = Path.Combine(Repository.Root, "content/avatar/outfits/cf_toon_default_character_config.json");
        // Prepares the account that takes over later; HaveSignedIn then provides the one that is
        // signed in at the start.
        var (next, _) = Server.Switches.SignIn(Phone, "Juniper", File.ReadAllText(avatar));
        HaveSignedIn();
        StartApp();
        Reach(ScreenName.MainPanel);
        AwaitOwnAvatar();
        Until(() => LumoNetworkManager.Instance.isLogin);

        LumoURI.OpenURL("kuvo://panel://LoginPhonePanel");
        Top<LoginPhonePanel>();
        Play($"type {Phone}\nkey enter\nwait LoginCodePanel");
        Play($"type {(LastCode == "1234" ? "4321" : "1234")}");
        Told("验证码不对");
        // A refused code must not cost the present user the connection.
        Until(() => LumoNetworkManager.Instance.isLogin);

        Play("code");
        Reach(ScreenName.MainPanel);
        AwaitOwnAvatar();
        // Only the new user's character may be left; the former one has to be gone from the world.
        Assert.Equal([next], CharacterManager.Instance.GetControllers().Select(one => one.UserId));
    }
}
