/*
 * Sends links through LumoURI.OpenURL and checks both the panel stack and the log, so that a
 * refused link is seen to leave the stack alone and to say why.
 */
namespace Lumo.Client.Tests;

public class LinkTests : PanelTest
{
    /// <summary>
    /// The stack is written from the bottom up. The third row carries a whole inner link inside a
    /// web address, which must not open B; the fourth shows that the scheme is case-sensitive.
    /// </summary>
    [Theory]
    [InlineData("kuvo://panel://B", "A B", "B")]
    [InlineData("kuvo://webview://https://example.org/a", "A WebViewPanel", "https://example.org/a")]
    [InlineData("https://example.org/kuvo://panel://B", "A", "nothing opens https://example.org/")]
    [InlineData("KUVO://panel://B", "A", "could not be opened")]
    [InlineData("file:///etc/passwd", "A", "could not be opened")]
    [InlineData("kuvo://Panel://B", "A", "Unknown URI")]
    [InlineData("kuvo://panel", "A", "Action should followed by")]
    [InlineData("kuvo:/panel", "A", "Scheme should followed by")]
    [InlineData("", "A", "URL is EMPTY/NULL")]
    public void A_link_opens_what_it_names_or_leaves_a_line(string link, string stack, string line)
    {
        Open("A");
        // B exists in every row, so an unchanged stack is due to the link and not to a missing
        // panel.
        Define("B");
        Define(ScreenName.WebViewPanel);

        LumoURI.OpenURL(link);
        Settle();

        Assert.Equal(stack, Stack);
        ExpectLogged(line);
    }

    [Fact]
    public void No_link_opens_a_page_that_needs_the_one_before_it()
    {
        Open("A");
        LumoURI.OpenURL("kuvo://panel://MatchChooseLocalPanel");
        // The player gets a message on the screen, and the stack must still hold A alone.
        Play("wait text \"This is not available yet\"");
        Assert.Equal("A", Stack);
    }
}
