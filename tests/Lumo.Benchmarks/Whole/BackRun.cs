using Lumo.App;
using Lumo.App.CreatePanel;
using Lumo.App.Panel;
using Lumo.Desktop;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Plays "tests/scripts/back.txt" and the scripts in "tour" beside it. Wherever they close something with its own button,
/// the back key has to do it, and to leave all that lies below. A dialog is offered the key, too, and has to stay.
/// </summary>
sealed class BackRun : ITimedRun
{
    const double Patience = 60, Rest = 0.5;

    /// <summary>On these the key opens the menu, asks, or does nothing, and only the button leads out.</summary>
    static readonly HashSet<string> OwnWays =
    [
        ScreenName.ProduceSinglePanel, ScreenName.FreedomShootInviteFriendsPanel,
        ScreenName.FreedomShootInviteChooseLocalPanel,
        ScreenName.ProducePreviewPanel, ScreenName.ProducePublishPanel, ScreenName.WorldMainPanel
    ];

    static readonly string[] Closing = ["exitButton", "exitBtn", "backButton", "closeButton", "btnExit", "cancelButton"];

    readonly BackendVerb _actions = new();
    readonly SortedSet<string> _closed = [], _kept = [];
    readonly List<string> _faults = [];

    public string Name => "back";

    public string About => "the back key closes what lies on top, and only that, wherever the tours lead; takes their names";

    static bool HasDialog => Layers.Dialogs.Any(dialog => dialog is not IPortalPopup);

    public bool Run(string[] arguments)
    {
        using var app = new AppBench(Output.Offscreen);
        _actions.Take(app.Server);
        var scripts = Path.Combine(Repository.Root, "tests", "scripts");
        var tours = Directory.GetFiles(Path.Combine(scripts, "tour"), "*.txt").Order();
        foreach (var tour in tours.Append(Path.Combine(scripts, "back.txt")))
        {
            if (arguments.Length > 0 && !arguments.Contains(Path.GetFileNameWithoutExtension(tour))) continue;
            Prefs.Delete(DraftPanel.VisitedKey);
            Play(tour, app);
            ScreensRun.GoHome();
        }

        Console.WriteLine($"closed: {string.Join(", ", _closed)}\nkept: {string.Join(", ", _kept)}");
        foreach (var fault in _faults) Console.WriteLine($"FAULT {fault}");
        return _faults.Count == 0;
    }

    public static string? WhyNotAtRest() =>
        AppBench.Panels.PanelChanging ? $"{AppBench.Panels.GetCurrentPanelName()} does not arrive"
        : UIPopupPanelManager.Instance.EnterAnimationFinished ? null : $"{Layers.Names[^1]} does not enter";

    void Play(string tour, AppBench app)
    {
        var driver = new ScriptDriver { Patience = Patience };
        _actions.AddTo(driver);
        WorldVerbs.AddTo(driver);
        driver.AddVerb("close", line => Close(driver, line.Word("the verb"), line.Word("what")));
        ConnectionVerbs.AddTo(driver, Task.FromResult(BackendLink.To(app.Server)));
        driver.AddVerb("open", line => LumoURI.OpenURL("kuvo://panel://" + line.Word("the panel")));
        driver.AddVerb("picture", line => OfferToDialog(line.Word("name")));
        driver.Run(string.Join('\n', File.ReadLines(tour).Select(ByKey)));
    }

    static string ByKey(string line) => line.Split(' ') switch
    {
        ["tap", var place] when place.Split('/') is [_, var button] && Closing.Contains(button) => $"close {line}",
        ["key", "back"] => $"close {line}",
        _ => line
    };

    async Task Close(ScriptDriver driver, string verb, string what)
    {
        await driver.Until(WhyNotAtRest);
        await Wait.Seconds(Rest);
        var (before, top) = (Layers.Names, Layers.Names[^1]);
        if ((verb == "tap" && !what.StartsWith(top + "/")) || OwnWays.Contains(top) || HasDialog)
        {
            await driver.Play($"{verb} {what}");
            return;
        }

        // The first press ends the writing of a text.
        var field = Ui.Selected.OrNull()?.Get<TextInput>();
        if (field != null && field.Editing) Input.Press(Key.Escape);
        await Wait.Seconds(Rest);
        // A page that is there for its popup alone goes with it.
        var below = before.SkipLast(AppBench.Panels.currentPanel is EmptyPanel ? 2 : 1).ToList();
        Input.Press(Key.Escape);
        await Wait.Seconds(2 * Rest);
        await driver.Until(WhyNotAtRest);
        _closed.Add(top);

        // What has made way for it may have come back above the rest.
        if (below.SequenceEqual(Layers.Names.Take(below.Count)) && !Layers.Names.Contains(top)) return;
        _faults.Add($"{top}: {string.Join(" ", before)} -> {string.Join(" ", Layers.Names)}");
        if (Layers.Names.Contains(top)) await driver.Play($"{verb} {what}");
    }

    async Task OfferToDialog(string picture)
    {
        if (!HasDialog) return;
        var before = Layers.Names;
        Input.Press(Key.Escape);
        await Wait.Seconds(Rest);
        _kept.Add(before[^1]);
        if (!before.SequenceEqual(Layers.Names))
            _faults.Add($"{picture}: {string.Join(" ", before)} -> {string.Join(" ", Layers.Names)}");
    }
}
