using System.Diagnostics;
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.InteractPanel;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.Desktop;
using Lumo.Server;
using Lumo.Testing;
using Lumo.World.Element;

namespace Lumo.Benchmarks;

/// <summary>
/// A further program with the real client in it, without pictures. It plays the lines of script that it is told, and
/// also knows <c>again</c>, <c>plaza</c>, <c>car</c>, <c>offer</c>, <c>offered</c>, <c>cut</c>, <c>true</c> and <c>free</c>.
/// </summary>
sealed class Guest : IDisposable
{
    const string Done = "done", Failed = "failed ", Error = "error ";

    /// <summary>Logged when something is asked of the server before a mended link has signed in.</summary>
    const string StillSigningIn = "Without login !";

    /// <summary>Metres from where people arrive, within which every way is open.</summary>
    const float NearStart = 20;

    /// <summary>Metres that somebody gets who is not held by anything.</summary>
    const float Step = 0.5f;

    /// <summary>The longest that the cabin rests at the other station and rides, and that a page of a list is looked at.</summary>
    const double CarSeconds = 150, PageSeconds = 3;

    const int PictureHeight = 800;

    readonly Process _process;
    readonly Action<string> _complain;

    /// <param name="complain">Gets what the program logs as an error.</param>
    public Guest(Action<string> complain, string[] arguments)
    {
        _complain = complain;
        _process = Process.Start(new ProcessStartInfo("dotnet", [typeof(Guest).Assembly.Location, .. arguments])
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,

            // Several draw at the same time.
            Environment = { ["LP_NUM_THREADS"] = "1" },
        })!;
    }

    /// <summary>Answers why the line could not be played; none when it has been.</summary>
    public string? Play(string line)
    {
        _process.StandardInput.WriteLine(line);
        while (_process.StandardOutput.ReadLine() is { } said)
        {
            if (said == Done) return null;
            if (said.StartsWith(Failed)) return said[Failed.Length..];
            if (said.StartsWith(Error)) _complain(said[Error.Length..]);
        }

        return "the program has ended";
    }

    public void Dispose()
    {
        _process.StandardInput.Close();
        if (!_process.WaitForExit(TimeSpan.FromSeconds(20))) _process.Kill();
        _process.Dispose();
    }

    /// <summary>The other side: runs in the further program until nobody tells it anything more.</summary>
    /// <param name="pictures">The folder for those of its script. Without one, nothing is drawn.</param>
    public static void Run(string data, string server, string? pictures = null)
    {
        Profile.Prepare(data);
        EngineLog.Written += (kind, text) =>
        {
            if (kind >= LogKind.Error && text != StillSigningIn) Say(Error + text);
        };
        Loop.Start(ClientSetup.Apply(new EngineOptions
        {
            Output = pictures == null ? Output.None : Output.Offscreen,
            Data = data,
            Arguments = ["--language=en"],
            PictureHeight = PictureHeight,
        }));
        using var backend = BackendLink.Open(new() { DataFolder = data }, server).GetAwaiter().GetResult();
        var world = $"world.{new ServerOptions { DataFolder = data }.HostSuffix}";
        using var wire = new Wire(HostTable.Socket(world)!);
        HostTable.MapSocket(world, wire.EndPoint);

        var driver = new ScriptDriver { Patience = 60, PictureFolder = pictures };
        WorldVerbs.AddTo(driver);
        CalledVerbs.AddTo(driver);
        driver.AddVerb("again", line => TapAgain(line.Number("the pause")));
        driver.AddVerb("cut", line => Cut(wire, line));
        driver.AddVerb("true", async _ =>
        {
            await driver.Until(() => wire.IsSound ? null : "the message that breaks the link has never come");
            await AwaitTruth(driver);
        });
        driver.AddVerb("plaza", _ => ComeToPlaza(driver));
        driver.AddVerb("car", _ => AwaitCar(driver));
        driver.AddVerb("offer", line => Offer(driver, line.Word("the person"), line.Word("the motion")));
        driver.AddVerb("offered", _ => driver.Until(() => IsOffered() ? null : "nobody offers anything"));
        driver.AddVerb("free", _ => WalkAbout(driver));
        Scenes.Load(DesktopRun.StartScene);
        var over = false;
        Task.Run(() =>
        {
            while (Console.ReadLine() is { } line) Loop.Post(() => Play(driver, line).Forget());
            over = true;
        });
        Loop.Run(until: () => over);
    }

    static async Task Play(ScriptDriver driver, string line)
    {
        try
        {
            try
            {
                await driver.Play(line);
            }
            catch (ScriptException) when (UIDialogManager.Instance.IsPortalOpen)
            {
                // Somebody walks past a portal, and goes on.
                await ClosePortal(driver);
                await driver.Play(line);
            }

            Say(Done);
        }
        catch (ScriptException reason)
        {
            Say(Failed + reason.Message);
        }
    }

    /// <summary>Where the last tap was, whatever is there now.</summary>
    static async Task TapAgain(float pause)
    {
        await Wait.Seconds(pause);
        Input.Tap(Input.PointerPosition);
    }

    static void Say(string text) => Console.WriteLine(text.ReplaceLineEndings(" "));

    /// <summary>Now, or with the next message that the line names.</summary>
    static void Cut(Wire wire, ScriptLine line)
    {
        if (line.AtEnd) wire.Cut();
        else wire.CutAt(Enum.Parse<LumoMsgType>(line.Rest().Replace("_", ""), ignoreCase: true));
    }

    /// <summary>To where everybody arrives, from wherever the last bad thing has left the user.</summary>
    static async Task ComeToPlaza(ScriptDriver driver)
    {
        const string Enter = "wait MainPanel\nwait gone charLoadingIcon\ntap worldButton\nwait WorldMainPanel";
        if (!UserRoom.IsWorld) await driver.Play(Enter);
        await ClosePortal(driver);
        if (SceneObject.First<InteractPopPanel>()) await driver.Play("key back\nwait gone WorldInteractMotionPopPanel");
        await AwaitTruth(driver);
        var place = CharacterManager.Instance.GetController()!.Node.Position;
        if (WorldManager.Instance.IsHub && Vector3.Distance(place, SceneObject.Find("born")!.Node.Position) < NearStart) return;

        await driver.Play($"tap settingButton\ntap leaveWorldButton\n{Enter}");
        await AwaitTruth(driver);
    }

    /// <summary>The cabin comes back from the other station by itself.</summary>
    static Task AwaitCar(ScriptDriver driver) => Patiently(driver, CarSeconds, () => driver.Until(() =>
    {
        var car = SceneObject.Find("cable").OrNull()?.InChildren<CableElementComponent>(inactive: true);
        var state = car ? WorldManager.Instance.GetElementData(car.Id)?.elementInfo.RoomCableInfo?.ViewStatus : null;
        return state == ElementViewStatus.CableSideA ? null : $"the cabin does not come: {state}";
    }));

    /// <summary>What is offered most often stands first, so the list may have to be scrolled.</summary>
    static async Task Offer(ScriptDriver driver, string person, string motion)
    {
        await driver.Play($"person \"{person}\"\nwait WorldInteractMotionPopPanel\nwait 1");
        for (var pages = 3; ; pages--)
        {
            try
            {
                await Patiently(driver, PageSeconds, () => driver.Play($"tap text \"{motion}\""));
                return;
            }
            catch (ScriptException) when (pages > 0)
            {
                await driver.Play("drag 540 200 by 0 380\nwait 0.5");
            }
        }
    }

    /// <summary>Somebody has an icon that can be tapped.</summary>
    static bool IsOffered() => CharacterManager.Instance.GetControllers().Exists(avatar =>
        avatar.interactionController.OrNull()?.wiTrackIconController.OrNull()?.enableStandardTracking == true);

    static async Task Patiently(ScriptDriver driver, double seconds, Func<Task> act)
    {
        var usual = driver.Patience;
        driver.Patience = seconds;
        try
        {
            await act();
        }
        finally
        {
            driver.Patience = usual;
        }
    }

    static Task ClosePortal(ScriptDriver driver) => UIDialogManager.Instance.IsPortalOpen
        ? driver.Play("key back\nwait gone WorldElementPortalPopup")
        : Task.CompletedTask;

    static async Task AwaitTruth(ScriptDriver driver)
    {
        for (var began = Clock.Real; ; await Wait.Seconds(0.5))
        {
            var faults = await WorldTruth.Faults();
            if (faults.Count == 0) return;

            // "You were still in the world": yes.
            if (SceneObject.First<PopupDialog2Buttons>()) await driver.Play("tap PopupDialog2Buttons/button2");
            if (Clock.Real - began > driver.Patience) throw new ScriptException(string.Join("; ", faults));
        }
    }

    /// <summary>Whoever is held somewhere cannot do it. Who is at home goes out first.</summary>
    static async Task WalkAbout(ScriptDriver driver)
    {
        if (!UserRoom.IsWorld) await ComeToPlaza(driver);
        await ClosePortal(driver);
        var own = CharacterManager.Instance.GetController()!.Node;
        var from = own.Position;
        foreach (var key in "wsad")
        {
            await driver.Play($"key {key} for 1.5");
            if (Vector3.Distance(from, own.Position) > Step) return;
        }

        throw new ScriptException("the avatar cannot walk");
    }
}
