using Lumo.App;
using Lumo.App.Panel;
using Lumo.Server;
using Microsoft.AspNetCore.Http;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class WebPageTests : ClientTest
{
    const string Site = "https://www.lumo.test";

    static WebViewPanel Panel => (WebViewPanel)UIPanelManager.Instance.currentPanel!;

    static List<RichLabel> Labels
    {
        get
        {
            var labels = new List<RichLabel>();
            Panel.webView.AllInChildren(labels);
            return labels;
        }
    }

    [Theory]
    [InlineData(LanguageCode.English, "/privacy/agreement", "Privacy policy")]
    [InlineData(LanguageCode.ChineseSimplified, "/privacy/agreement", "隐私政策")]
    public void The_backends_pages_come_in_the_users_language(LanguageCode language, string path, string title)
    {
        Open(path, language);
        WaitForTitle(title);
        Picture($"page-{language}");
        Assert.Equal(3, Labels.Count(label => label.Text == "•"));

        Panel.webView.Load(Site + "/user/agreement");
        Until(() => Panel.titleText.Text != title);
        Advance(0.5);
        Picture($"terms-{language}");
    }

    [Fact]
    public void Markup_becomes_text_and_nothing_in_it_acts_as_a_tag()
    {
        Server.Switches.Map("GET", "/a.png", http => http.Response.Body.WriteAsync(Texture.White.ToPng()).AsTask());
        Serve("/a", """
            <TITLE lang=x> A &amp; <b>B</TITLE><style>p { x: y }</style><script>alert(1)</script>
            <h1>Head</h1>one
              <b>two</b><br>&lt;size=99&gt;&lt;/noparse&gt;<p hidden>no<ol><li>x<ul><li>y</ul><li><p>z</ol>
            <table><tr><th>k<td>v</table><img src="a.png"><img src="file:///etc/hostname"><img src="gone.png">
            """);
        Open("/a");
        WaitForTitle("A & <b>B");
        Assert.Equal(["Head", "one two\n<size=99></noparse>", "1.", "x", "•", "y", "2.", "z", "k", "v"],
            Labels.Select(label => string.Concat(label.Info.Chars.Select(c => label.Text[c.StringIndex]))));
        Until(() => Panel.webView.InChildren<RawImage>() != null);
        Picture("page-markup");
    }

    [Fact]
    public void Back_walks_through_the_history_also_from_a_page_that_failed()
    {
        Serve("/a", "<title>A</title><a href='b'>next</a>");
        Serve("/b", $"<a href='/gone'>next</a><p><a href='kuvo://webview://{Site}/a'>inside</a>");
        Open("/a");
        WaitForTitle("A");
        var panels = UIPanelManager.Instance;
        var first = Panel;

        Follow(0);
        WaitForTitle("");
        Follow(1);
        Until(() => Panel != first);
        WaitForTitle("A");
        Play("key back");
        Until(() => panels.currentPanel == first && !panels.PanelChanging);
        Advance(0.5);

        Follow(0);
        Play("wait text \"This page can't be opened right now\"\nkey back");
        Until(() => Labels.Count == 2);
        Play("tap exitButton");
        WaitForTitle("A");
        Assert.True(first.CanPopPanel());
    }

    [Fact]
    public void A_page_that_cannot_be_loaded_offers_a_retry_until_it_can()
    {
        Serve("/a", "<title>A</title>Here");
        Server.Switches.Add(new("/a", Outcome.Fail) { Times = 2 });
        Open("/a");

        Play("wait retryPanel\npicture page-failed\ntap retryPanel/retryButton\ntap retryPanel/retryButton");
        WaitForTitle("A");
        Play("wait gone retryPanel");
    }

    static void WaitForTitle(string title)
    {
        Until(() => Panel.titleText.Text == title && Labels.Count > 0 && !UIPanelManager.Instance.PanelChanging);
        Advance(0.5);
    }

    static void Follow(int label)
    {
        var corner = Labels[label].Node.PointToWorld(new Vector3(Labels[label].Info.Chars[1].TopLeft, 0));
        Input.Tap(new Vector2(corner.X, corner.Y - 20));
        Frames(3);
    }

    void Serve(string path, string html) => Server.Switches.Map("GET", path, http => http.Response.WriteAsync(html));

    void Open(string path, LanguageCode language = LanguageCode.English)
    {
        _ = Server;
        LoadDemo(language);
        LumoURI.OpenURL($"kuvo://webview://{Site}{path}");
        Until(() => UIPanelManager.Instance.currentPanel != null);
    }
}
