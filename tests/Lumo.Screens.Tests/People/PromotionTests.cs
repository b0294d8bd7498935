/*
 * Follows announcements in a popup, among the official notices and on banners to the pages they
 * open, and mostly back again.
 */
using Lumo.Server;

namespace Lumo.Client.Tests;

public class PromotionTests : PeopleTest
{
    [Theory]
    [InlineData("en", "Morning cup")]
    [InlineData("zh", "小小的胜利")]
    public void What_the_service_announces_leads_somewhere(string language, string topic)
    {
        // Set before Open, so that the program finds this answer when it asks at the start: a
        // single item whose gotoUrl holds a topic and not an address.
        Server.Switches.Add(new("/popup/list", Outcome.Body,
            $$"""{"code":"0","data":[{"id":1,"goToType":2,"gotoUrl":"{{topic}}"}]}"""));
        Open(language);
        Play($"wait exitButton\ntap 0Cell\nwait PostCellView\nwait 1\npicture announced-{language}\ntap exitBtn");
        Reach(ScreenName.MainPanel);
        Play("tap exitButton\nwait gone exitButton\ntap noticeButton\ntap officalButton\nwait NoticeOfficialTextCell[5]");
        Play("tap NoticeOfficialTextCell[5]\nwait WebViewPanel\nkey back\nwait gone WebViewPanel");
        // The back key returns to the official list, so the exit button tapped last is that list's
        // own and leads to the overview.
        Play("tap NoticeOfficialCell\nwait RoleSuitMallPanel\nkey back\nwait gone RoleSuitMallPanel\ntap exitButton");
        Reach(ScreenName.NoticeMainPanel);
    }

    [Fact]
    public void Banners_lead_to_topics_and_pages()
    {
        Open();
        Play("tap noticeButton\ntap officalButton\ntap bannersToggle\nwait NoticeBannerCell[3]\nwait 1\npicture banners\ntap NoticeBannerCell[1]");
        Reach(ScreenName.TopicPostPanel);
    }
}
