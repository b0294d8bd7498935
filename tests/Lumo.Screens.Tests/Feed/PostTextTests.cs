/*
 * Checks how links in a post's text behave: in the app a tap on a name or topic opens its page,
 * while text and picture addresses meant for sharing elsewhere are turned into plain forms.
 */
using Lumo.App.Share;

namespace Lumo.Client.Tests;

public class PostTextTests : FeedTest
{
    [Theory]
    [InlineData("<link=userId=1002><b>@Somebody with a very long name indeed</b></link>", ScreenName.UserCenterPanel)]
    [InlineData("<link=userId=0>@Nobody at all, but with a name just as long as that</link>", "")]
    [InlineData("<link=topic=Look up>#A topic whose name is as long as the whole line</link>",
        ScreenName.TopicPostPanel)]
    [InlineData("Nothing to be found here, however often one taps it", "")]
    public void Names_and_topics_lead_to_their_pages(string word, string panel)
    {
        Publish(1001, word);
        OpenFeed();
        Play("tap NewestTab\nwait Newest/postText\ntap Newest/postText");
        // An empty panel name means that the tap leads nowhere and the main panel stays.
        Reach(panel == "" ? ScreenName.MainPanel : panel);
        // User 0 has no page. The tap is still answered, with a toast, unlike one on text without
        // a link.
        if (word.Contains("Nobody")) Play("wait toast");
    }

    [Fact]
    public void Other_platforms_get_what_they_can_show()
    {
        Assert.Equal("@Ada, look",
            ShareManager.FilterLinkSymbol("<link=userId=1><color=#FF4B31>@Ada</color></link>, look"));
        // One asterisk stands for each UTF-16 unit: the first emoji takes two and the second one.
        Assert.Equal("A** and *", ShareManager.Instance.BandEmoji("A\U0001F600 and \u2708"));
        Assert.Equal("https://img.lumo.test/watermark3/a/b.jpg",
            ShareManager.AddMarkLinkString("https://img.lumo.test/a/b.jpg"));
    }
}
