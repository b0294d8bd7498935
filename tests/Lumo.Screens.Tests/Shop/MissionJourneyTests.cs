using Lumo.App.Data;
using Lumo.App.Mission;
using Lumo.App.UI;
using Lumo.Desktop;
using Lumo.Server.People;
using Currency = Lumo.Server.Money.Currency;

namespace Lumo.Client.Tests;

public class MissionJourneyTests : ShopTest
{
    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void What_one_does_is_rewarded_and_the_calendar_waits_for_midnight(string language)
    {
        GoHome(language);
        Server.Backend.Db.Write(sql => Server.Backend.Deeds.Note(sql, Deed.Comment, Me, 1));
        Play($"""
            tap missionButton
            wait MissionSimpleCell
            wait 1.5
            picture missions-{language}
            tap getRewardButton
            wait SureButton
            wait 0.5
            picture mission-taken-{language}
            tap SureButton
            wait 0.5
            picture missions-after-{language}
            tap signTab
            wait MissionLoginGridCell
            wait 1.5
            picture calendar-{language}
            tap MissionLoginGridCell[1]/cells1
            wait SureButton
            wait 0.5
            tap SureButton
            wait 0.5
            picture calendar-taken-{language}
            tap inviteTab
            wait inviteButton
            wait 8
            picture invite-{language}
            tap inviteButton
            wait toast
            tap activityTab
            wait 1
            picture events-{language}
            tap MissionMainPanel/exitButton
            wait missionCount
            wait 0.5
            picture home-badge-{language}
            """);
        Assert.Equal(2000 + 40 + 200, Balance(Currency.Coin));

        var nextTime = UIDefaultResources.Instance;
        Assert.Equal(Cover("mission_daily"), nextTime.defaultDailyMissionHeader.Name);
        Assert.Equal(Cover("mission_login"), nextTime.defaultLoginMissionHeader.Name);
    }

    [Fact]
    public void Who_comes_back_from_sending_their_code_sees_what_it_has_brought()
    {
        GoHome();
        Play("tap missionButton\nwait MissionSimpleCell\ntap inviteTab\nwait inviteButton\nwait 1");
        var (friend, _) = Server.Switches.SignIn("13800000002", "Otter");
        Server.Backend.Db.Write(sql => sql.Run("UPDATE account SET invited_by = ?1 WHERE id = ?2", Me, friend));
        Loop.SetFocus(false);
        Loop.SetFocus(true);
        Play("wait text 200");
    }

    [Fact]
    public void The_calendar_shows_coins_for_what_has_been_bought_meanwhile()
    {
        GoHome();
        Assert.Contains("acc_hat_cap_post", ThirdDay());
        Finish(Account.PurchaseItem(51, 140, $"{(int)CurrencyType.COIN}"));
        Assert.Equal("coin", ThirdDay());

        static string ThirdDay() =>
            Finish(MissionManager.Instance.GetMissionContent(MissionTabType.mission_login))![2].awards[0].icon!;
    }

    [Fact]
    public void Who_has_come_on_24_days_need_not_look_for_the_next_present()
    {
        Options.ScreenHeight = DesktopRun.ScreenHeight;
        Restart();
        GoHome();
        var today = Server.Backend.LocalTime;
        Server.Backend.Db.Write(sql => sql.Run("INSERT INTO calendar (account, month, claimed, last_day) VALUES (?1, ?2, 24, 0)",
            Me, today.Year * 12 + today.Month));
        Play("tap missionButton\ntap signTab\nwait MissionLoginGridCell\nwait 1");
        Assert.InRange(SceneObject.Find("MissionContentLogin(Clone)")!.InChildren<ListScroller>()!.Position, 100, 300);
    }

    static string? Cover(string tab) => WebTextureLoader.GetFileName(Prefs.Text(tab, ""));
}
