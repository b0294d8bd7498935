using Lumo.App.UI;
using Lumo.Server.Money;
using Lumo.Server.People;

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

    static string? Cover(string tab) => WebTextureLoader.GetFileName(Prefs.Text(tab, ""));
}
