using System.Text;
using Lumo.App.Panel;

namespace Lumo.Benchmarks;

/// <summary>Links as strangers could write them into a notice or a page.</summary>
static class LinkFuzz
{
    static readonly string[] Links =
    [
        "kuvo://panel://NoSuchPanel", "kuvo://panel://../UIDialogs/DialogLoading", "kuvo://panel:///etc/passwd",
        "kuvo://panel://{0}<b>", "kuvo://webview://https://www.lumo.test/a?b=%ff",
        "kuvo://webview://file:///etc/passwd",
        "kuvo://://://", "https://example.org:99999/[", "mailto://a@b", "file:///bin/sh", "javascript://%0aalert(1)",
    ];

    public static void Feed(Random random, int count)
    {
        var panels = UIPanelManager.Instance;
        panels.PushPanel(ScreenName.WebViewPanel, "");
        Settle();
        for (var i = 0; i < count; i++)
        {
            LumoURI.OpenURL(Encoding.UTF8.GetString(random.Spoil(Encoding.UTF8.GetBytes(random.Pick(Links)))));
            Settle();
            if (panels.Panels.Count > 1) panels.PopPanel();
            Settle();
        }

        void Settle() => ClientBench.Until(() =>
        {
            if (panels.PanelChanging) Loop.Step(0.25f);
            return !panels.PanelChanging;
        });
    }
}
