/*
 * Follows a new account through the steps after its first sign-in: gender, name, then figure. Each
 * test signs in against the test server, plays taps and keys on the panel on top, and compares the
 * messages told and the requests asked. Which step a sign-in opens at depends on what the account
 * already has, so some tests prepare an account through Server.Switches first.
 */
using Lumo.App.Login;
using Lumo.App.Panel;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class OnboardingTests : SignInTest
{
    /// <summary>
    /// Used both to count requests and to choose which of them a fault cuts off.
    /// </summary>
    const string Moderation = "/green/text/status", Uniqueness = "/user/profile/duplicate/is/";

    [Fact]
    public void A_gender_has_to_be_chosen_and_then_stays_chosen()
    {
        SignInByPhone();
        var panel = Top<LoginMessage_SexPanel>();
        Play("tap nextButton");
        ToldKey(LocaleKey.LoginMessage_SexPanel_GoToNext_Toast);

        // The second tap on femaleToggle must not clear the choice, as it would with a plain
        // on-off toggle.
        Play("tap maleToggle\ntap femaleToggle\ntap femaleToggle");
        Assert.Equal((panel.femaleColor, Color.Black), (panel.femaleText.Color, panel.maleText.Color));
        Play("tap nextButton");
        Assert.False(Top<LoginMessage_NamePanel>().nextButton.Interactable);
    }

    [Fact]
    public void A_name_is_checked_here_then_for_its_words_then_for_being_free()
    {
        // Taken by another phone number, so that " ta KEN " below collides with it once spaces and
        // case are ignored.
        Server.Switches.SignIn("13800000002", "Taken");
        var panel = OpenNameStep();
        (string Name, string Key, int Requests)[] refused =
        [
            ("   ", LocaleKey.LoginMessage_NamePanel_GoToNext_Toast, 0),
            ("a@b", LocaleKey.LoginMessage_NamePanel_GoToNext_Toast1, 0),
            ("好！", LocaleKey.LoginMessage_NamePanel_GoToNext_Toast1, 0),
            ("asshole", LocaleKey.HttpManager_GreenTextStatus_result_error, 1),
            (" ta KEN ", LocaleKey.HttpManager_CheckNameHad_result_error, 3),
        ];
        foreach (var (name, key, requests) in refused)
        {
            Retype(name);
            Play("key enter");
            ToldKey(key);
            // The counts are running totals. The first three names are refused without a request,
            // the fourth adds one for moderation (1), and the fifth passes that and is refused as
            // a duplicate (1 + 2 = 3).
            Assert.Equal(requests, Asked(Moderation) + Asked(Uniqueness));
            Assert.Equal(name.Replace(" ", ""), panel.nameInput.Text);
        }

        foreach (var (name, words) in new[] { ("admin", "换个名字吧"), ("客服小美", "换个名字吧"), ("　　", "先写个名字吧") })
        {
            Retype(name);
            Play("key enter");
            Told(words);
            Top<LoginMessage_NamePanel>();
        }

        Retype("Ann_Lee-2");
        foreach (var path in new[] { Moderation, Uniqueness })
        {
            // Disposed at the end of each round, so moderation answers again in the second round
            // and the uniqueness request can be reached.
            using var away = Fault(path, Outcome.Drop);
            Play("tap nextButton");
            Told(LumoNetError.ConnectionUnstable);
        }

        Play("tap nextButton");
        Top<LoginPreviewPanel>();
    }

    [Fact]
    public void A_half_made_account_is_taken_up_again_after_a_restart()
    {
        OpenNameStep();
        // Kept to show that signing in again continues the same account instead of making a second
        // one.
        var id = Account.userInfo!.id;
        Restart();

        SignInByPhone();
        Top<LoginMessage_SexPanel>();
        Assert.Equal(id, Account.userInfo!.id);
    }

    [Fact]
    public void Starting_takes_a_chosen_figure()
    {
        Server.Switches.SignIn(Phone, "Juniper");
        SignInByPhone();
        var panel = Top<LoginPreviewPanel>();
        string[] noChoice = ["", "tap roles2/male\ntap nianyou"];
        foreach (var taps in noChoice)
        {
            Play($"{taps}\ntap startButton");
            ToldKey(LocaleKey.LoginPreviewPanel_OnLoad_AddListener_Toast);
        }

        // The later tap on male replaces female, and tapping male again doesn't undo it. Only the
        // first card then has a status.
        Play("tap roles1/female\nwait 0.2\ntap roles1/male\nwait 0.2\ntap roles1/male\ntap nianyou\nwait 0.3");
        Assert.Equal(["male", null, null], panel.roles.Select(card => card.GetAnimationStatus()));
        Assert.Equal(1, panel.startLook.Color.A);
    }
}
