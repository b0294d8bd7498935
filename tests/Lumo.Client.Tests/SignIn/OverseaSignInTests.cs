/*
 * Signs in through the oversea buttons with made-up test accounts. The constructor opens the
 * oversea ways in, and the scripts then go through the account window that a button brings up. One
 * test takes the same account twice; the other breaks the way at one point after another and
 * expects a message and a usable screen each time.
 */
using Lumo.App.Panel;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class OverseaSignInTests : SignInTest
{
    const string MakeAccount = "tap Google\ntap accountName\ntype Robin\nkey enter";

    public OverseaSignInTests() => OpenWaysIn("oversea");

    [Fact]
    public void A_test_account_is_offered_again_and_leads_to_the_same_user()
    {
        Play(MakeAccount);
        Top<LoginMessage_SexPanel>();
        var id = Account.userInfo!.id;
        Assert.Equal("GOOGLE", LastSent("/login-by-type")["identityType"]);
        // The account's token is sent as the identifier and must not turn up in the log.
        var token = LastSent("/login-by-type")["identifier"];
        Assert.DoesNotContain(Logged, line => line.Contains(token));

        // The second time Robin is offered by name, so nothing has to be typed.
        Play("tap LoginMessage_SexPanel/exitButton\ntap Google\nwait text Robin\npicture known-account");
        Play("tap text Robin");
        Top<LoginMessage_SexPanel>();
        Assert.Equal((2, id), (Asked("/login-by-type"), Account.userInfo!.id));
    }

    [Fact]
    public void Leaving_the_window_or_losing_the_backend_gives_the_screen_back()
    {
        foreach (var leave in new[] { "tap cancelButton", "wait cancelButton\nkey back" })
        {
            Play($"tap Apple\n{leave}");
            ToldKey(LocaleKey.LoginPhonePanel_OverSeaLogin_Toast);
        }

        using (Fault("/local/identities", Outcome.Drop))
        {
            Play("tap Facebook");
            ToldKey(LocaleKey.LoginPhonePanel_OverSeaLogin_Toast);
        }

        using (Fault("/local/identities/token", Outcome.Body, "made-up"))
        {
            Play(MakeAccount);
            Told("couldn't be confirmed");
        }

        using (Fault("/login-by-type", Outcome.Drop))
        {
            // Relies on the step before: Robin was made there although the sign-in was refused,
            // and can be picked here.
            Play("tap Google\ntap text Robin");
            Told(LumoNetError.ConnectionUnstable);
        }

        Assert.Null(Account.userInfo);
        Play("tap ChangeLoginWayButton\nwait phoneInput\nwait gone Google");
    }
}
