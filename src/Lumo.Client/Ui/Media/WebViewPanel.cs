/*
 * Runs a web page inside a panel: OnLoad takes the address, and the first OnEnter wires the view's
 * events and starts the load. From then on those events drive the screen. A start hides page and
 * title and empties the bar, a finish fades page and title in, and a failure brings up the retry
 * panel, whose retry reloads through Restart. Links that the view reports as messages go on to
 * LumoURI.
 */
using System.Net;
using System.Text.RegularExpressions;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Shows a web page under its title. Back walks through the history before it closes the panel.</summary>
public partial class WebViewPanel : BasePanel
{
    /// <summary>Links of these schemes are handed to the system, which opens their application.</summary>
    public static readonly string[] OutsideSchemes = ["bilibili", "discord", "youtube"];

    public Button exitButton;
    public RichLabel titleText;
    public Image progressBar;
    public PageView webView;

    /// <summary>In the place of a page that could not be loaded.</summary>
    public RetryPanel retryPanel;

    [Stored] string _targetUrl = "";
    [Stored] float _pageStartFadeTime = 0.05f, _pageFinishFadeTime = 0.35f;
    bool _entered;

    public static void PushPanel(string url) => UIPanelManager.Instance.PushPanel(ScreenName.WebViewPanel, url);

    /// <param name="data">The address, as text.</param>
    public override void OnLoad(object? data)
    {
        // Data of another type leaves the stored address as it is.
        if (data is string url) _targetUrl = url;
        (titleText.Tags, progressBar.FillAmount) = (false, 0);
        exitButton.Clicked.Add(Close);
    }

    public override void OnEnter()
    {
        // Coming back from a panel that a link opened finds the page as it was left.
        if (_entered) return;
        _entered = true;
        // Must run only once, as a second pass would add each handler and scheme again. Handlers,
        // schemes and language are set before Load, so that they already hold for the first page.
        AddWebViewEvents();
        webView.LinkSchemes.AddRange(["kuvo", .. OutsideSchemes]);
        webView.Language = LocalizationManager.Instance.CurrentLanguage
            is LanguageCode.Chinese or LanguageCode.ChineseSimplified or LanguageCode.ChineseTraditional ? "zh" : "en";
        webView.Load(_targetUrl);
    }

    public override bool CanPopPanel()
    {
        // False means that the step back was spent inside the page, so the panel stays open.
        if (webView == null || !webView.CanGoBack) return true;
        webView.Back();
        return false;
    }

    public void Restart() => webView.OrNull()?.Reload();

    public void CloseWebView() => Destroy(webView.OrNull()?.Object);

    /// <summary>
    /// The lazy group ends at the first closing tag, may span several lines and leaves out leading
    /// blanks. Matching without backtracking keeps the time linear in the length of the page.
    /// </summary>
    [GeneratedRegex(@"\<title\b[^>]*\>\s*(?<Title>[\s\S]*?)\</title\>",
        RegexOptions.IgnoreCase | RegexOptions.NonBacktracking)]
    private static partial Regex TitlePattern();

    void AddWebViewEvents()
    {
        webView.Started += OnPageStarted;
        webView.Progress += progress => progressBar.FillTo(progress, _pageFinishFadeTime);
        webView.Finished += OnPageFinished;
        webView.Failed += OnPageError;
        webView.Message += OnMessage;
    }

    void OnPageStarted()
    {
        retryPanel.Object.Active = false;
        // Tweens of the previous page may still be running and would work against the ones started
        // below.
        Tween.KillAll(progressBar);
        Tween.KillAll(titleText);
        progressBar.FillTo(0, _pageStartFadeTime);
        progressBar.FadeTo(1, _pageStartFadeTime);
        titleText.FadeTo(0, _pageStartFadeTime);
        webView.Hide(_pageStartFadeTime, () => Log("Hide Finished"));
    }

    void OnPageFinished(int status, string url)
    {
        EndProgress();
        Log($"Loading {url}, result => {status}");
        webView.Show(_pageFinishFadeTime, () => Log("Show Finished"));
        // A page without a title gives an empty text, since a failed match has empty groups.
        // Decoding turns "A &amp; B" into "A & B".
        titleText.Text = WebUtility.HtmlDecode(TitlePattern().Match(webView.Html).Groups["Title"].Value);
        titleText.FadeTo(1, _pageFinishFadeTime);
    }

    void OnPageError(int code, string message)
    {
        Log($"PageErrorReceived => {code} : MESSAGE => {message}");
        retryPanel.Object.Active = true;
        retryPanel.Init(errorInfo: Locale.GetText("Common/pageFailed"), retry: Restart);
        EndProgress();
    }

    void OnMessage(string link)
    {
        Log($"MessageReceived => {string.Join(", ", link.Split("://", 2))}\nRAW => {link}");
        LumoURI.OpenURL(link, this);
    }

    void EndProgress()
    {
        progressBar.FillTo(1, _pageFinishFadeTime);
        progressBar.FadeTo(0, _pageStartFadeTime);
    }

    void Log(string text) => EngineLog.Info($"<color=#0000BB>{GetPanelDisplayName()} ► {text}</color>");
}
