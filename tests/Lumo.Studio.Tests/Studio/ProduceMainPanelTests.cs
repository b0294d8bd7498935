using Lumo.App.Panel;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class ProduceMainPanelTests : ClientTest
{
    [Theory]
    [InlineData("""[{"startTime":"00:00","endTime":"23:59:59"}]""", LanguageCode.English, "Open now", "00:00-23:59")]
    [InlineData("[]", LanguageCode.ChineseSimplified, "暂未开放", null)]
    [InlineData("{", LanguageCode.English, "Closed for now", null)]
    public void It_says_when_strangers_can_be_met(string hours, LanguageCode language, string state, string? times)
    {
        LoadDemo(language);
        Prefs.Set("CAN_MATCH_TIME", hours);
        UIPanelManager.Instance.PushPanel(ScreenName.ProduceMainPanel);
        Play($"wait ProduceMainPanel\nwait 0.5\npicture \"hours {language} {times == null}\"");
        var panel = (ProduceMainPanel)UIPanelManager.Instance.currentPanel!;
        Assert.Equal(state, panel.timeContent.Text);
        Assert.Equal(times != null, panel.openTimeText.Object.Active);
        if (times != null) Assert.EndsWith(times, panel.openTimeText.Text);
    }

    [Theory]
    [InlineData("9:30", false, 30)]
    [InlineData("12:00", true, 0)]
    [InlineData("12:00:01", false, 419)]
    [InlineData("21:30", false, 750)]
    public void The_hours_go_round_the_day(string time, bool open, int minutes)
    {
        LoadDemo();
        Prefs.Set("CAN_MATCH_TIME",
            """[{"startTime":"10:00","endTime":"12:00"},{"startTime":"19:00:00","endTime":"21:00"}]""");
        var (isOpen, left) = MatchingHours.Stored().At(TimeSpan.Parse(time));
        Assert.Equal((open, minutes), (isOpen, (int)left.TotalMinutes));
    }
}
