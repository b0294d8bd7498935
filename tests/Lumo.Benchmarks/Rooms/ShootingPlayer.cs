/*
 * Plays a client by itself: steps its frames, tells what appears on the screen and taps the
 * buttons that lead through a shoot and home. Live sets the client up; then Run repeats on one
 * thread: obey the orders, step a frame, Watch what has changed, and Act if the last script is
 * through. Line picks the next script by the screen, the plan and whether it has been with the
 * others, and Try plays it while the frames go on. A plan lasts until Watch tells "free" or
 * "stuck" and clears it, or until another order replaces it.
 */
using System.Collections.Concurrent;
using Lumo.App;
using Lumo.App.Net.Multiplayer;
using Lumo.App.Panel;
using Lumo.App.Tool;
using Lumo.Character;
using Lumo.Desktop;
using Lumo.Server;

namespace Lumo.Benchmarks;

/// <summary>
/// A client with somebody at it who shoots with others: goes on wherever there is a button for it, and goes home after
/// one take. It lives in an <see cref="OwnWorld"/>, so all that passes in and out is text.
/// </summary>
sealed class ShootingPlayer
{
    /// <summary>Frame time runs several times as fast as the clock.</summary>
    const float FrameLength = 1f / 5;

    /// <summary>After which somebody has had enough of waiting for friends.</summary>
    const double FriendSeconds = 90;

    /// <summary>Nobody needs so long from the first screen to the last one, whatever happens to the others.</summary>
    const double MostSeconds = 900;

    /// <summary>
    /// Being home has to last this long without a break, so that a screen passed on the way does
    /// not count.
    /// </summary>
    const double RestSeconds = 2;

    const int LinesOfError = 6;

    readonly object _drawing;
    readonly ConcurrentQueue<string> _orders;
    readonly Action<string> _tell;
    readonly Random _dice;
    readonly ScriptDriver _hand = new() { Patience = 1 };
    /// <summary>
    /// The script being played; no other one starts before it is completed.
    /// </summary>
    Task _doing = Task.CompletedTask;
    /// <summary>
    /// An empty _plan means that there is nothing to do and no end to report.
    /// </summary>
    string _panel = "", _said = "", _plan = "";
    /// <summary>
    /// All on Clock.Real: when to act next, when the order came, when the screen came, and since
    /// when it has been free, where 0 stands for not free.
    /// </summary>
    double _next, _began, _since, _freeSince;
    /// <summary>
    /// The number of the friend who was invited last, from 1; 0 is nobody yet.
    /// </summary>
    int _invited;

    /// <summary>It has been with the others; there was a take.</summary>
    bool _shot, _took;

    bool _frozen, _quits;

    ShootingPlayer(int seed, object drawing, ConcurrentQueue<string> orders, Action<string> tell) =>
        (_dice, _drawing, _orders, _tell) = (new(seed), drawing, orders, tell);

    static UIPanelManager Panels => UIPanelManager.Instance;

    static RoomManager Rooms => RoomManager.Instance;

    /// <summary>Runs until it is told to quit.</summary>
    /// <param name="data">Its data folder, signed in.</param>
    /// <param name="server">Host and port.</param>
    /// <param name="seed">Of what it does by chance.</param>
    /// <param name="drawing">Held while this client draws.</param>
    /// <param name="orders">"match", "host", "guest": what to do now; "freeze", "wake", "quit".</param>
    /// <param name="tell">Hears of each screen, message and error.</param>
    public static void Live(string data, string server, int seed, object drawing, ConcurrentQueue<string> orders, Action<string> tell)
    {
        Action<LogKind, string> log = (kind, text) =>
        {
            // Put on one line, as the listener judges each text by how it begins.
            if (kind >= LogKind.Error) tell($"error {string.Join(' ', text.Split('\n').Take(LinesOfError))}");
        };
        // Before the loop starts, so that errors of the start are told too. It is taken off at the
        // end, or a client started again in the same world would tell its errors twice.
        EngineLog.Written += log;
        var options = ClientSetup.Apply(new()
        {
            Output = Output.Offscreen, ManualClock = true, PictureHeight = 120, Data = data, Arguments = ["--language=en"]
        });
        // Starting, loading, stepping and stopping take the lock one by one, so that the clients
        // can take turns in between.
        lock (drawing) Loop.Start(options);
        // Seat.Start waits for this word. Orders that come before Run begins wait in the queue.
        tell("lives");
        using var backend = Open(data, server);
        lock (drawing) Scenes.Load(DesktopRun.StartScene);
        new ShootingPlayer(seed, drawing, orders, tell).Run();
        lock (drawing) Loop.Stop();
        EngineLog.Written -= log;
    }

    static BackendLink Open(string data, string server)
    {
        // Opened on the thread pool, as this thread blocks until it is done and could not carry on
        // with anything that waits for it.
        var link = Task.Run(() => BackendLink.Open(new ServerOptions { DataFolder = data }, server)).GetAwaiter().GetResult();
        HostTable.Ready = Task.CompletedTask;
        return link;
    }

    /// <summary>
    /// A button that is hidden or cannot be pressed counts as missing, so that the caller tries its
    /// next choice.
    /// </summary>
    static bool Shows(Component within, string button)
    {
        List<Button> buttons = [];
        within.AllInChildren(buttons, inactive: false);
        return buttons.Exists(found => found.Name == button && found.Interactable);
    }

    void Run()
    {
        while (!_quits)
        {
            while (_orders.TryDequeue(out var order)) Obey(order);
            Thread.Sleep(1);
            // Comes after the orders, so that "wake" and "quit" still get through.
            if (_frozen) continue;
            lock (_drawing) Loop.Step(FrameLength);
            Watch();
            if (_doing.IsCompleted && Clock.Real > _next) Act();
        }
    }

    void Obey(string order)
    {
        switch (order)
        {
            case "freeze" or "wake":
                _frozen = order == "freeze";
                break;
            case "quit":
                _quits = true;
                break;
            // Whatever else is ordered, "idle" too, becomes the plan and forgets the last shoot.
            // Being home then counts only once it has been with the others again, or under "idle".
            default:
                (_plan, _shot, _took, _invited, _began, _freeSince) = (order, false, false, 0, Clock.Real, 0);
                break;
        }
    }

    /// <summary>Tells of what has changed on the screen.</summary>
    void Watch()
    {
        // A screen is told once, when the change to it is over.
        if (Panels.GetCurrentPanelName() is { } panel && panel != _panel && !Panels.PanelChanging)
        {
            _tell($"at {_panel = panel}");
            _since = Clock.Real;
            // Once set, this and the next one stay so until the next plan, whatever screens
            // follow.
            _took |= panel is ScreenName.MatchPhotoPanel or ScreenName.ProducingPanel;
            _shot |= panel is ScreenName.MatchingPanel or ScreenName.FreedomShootInviteChooseLocalPanel;
        }

        var said = SceneObject.First<Messagebox>().OrNull()?.messageText.Text ?? "";
        // A text that stays is told once; one that goes and comes back is told again.
        if (said != _said && said != "") _tell($"reads {said}");
        _said = said;
        if (_plan == "" || !IsFree())
        {
            // A single frame of not being free makes the rest begin anew.
            _freeSince = 0;
            if (_plan == "" || Clock.Real - _began < MostSeconds) return;
            // Without this it would be told again with the next frame.
            _plan = "";
            _tell($"stuck at {_panel}");
            return;
        }

        if (_freeSince == 0) _freeSince = Clock.Real;
        if (Clock.Real - _freeSince < RestSeconds) return;
        _plan = "";
        _tell($"free {Leftovers()}");
    }

    /// <summary>Back where the user can do anything.</summary>
    bool IsFree() =>
        (_shot || _plan == "idle")
        && _panel is ScreenName.MainPanel or ScreenName.ProduceMainPanel or ScreenName.ProduceSinglePanel
        && !Rooms.IsMatch
        && !Rooms.IsFriends && !UIDialogManager.Instance.dialogPresent && !Panels.PanelChanging;

    /// <summary>
    /// An empty answer is the good one. One controller has to remain, so none at all is reported
    /// like too many.
    /// </summary>
    static string Leftovers()
    {
        List<string> left = [];
        if (LumoNetworkManager.Instance.RoomService.State != RoomState.Offline) left.Add("connection");
        if (Rooms.FreedomShootRoom != null) left.Add("room");
        if (CharacterManager.Instance.GetControllers().Count != 1) left.Add("avatars");
        return string.Join(' ', left);
    }

    void Act()
    {
        // Half a second to one and a half, set even if there is nothing to do, so that the screen
        // is not searched with each frame.
        _next = Clock.Real + 0.5 + _dice.NextDouble();
        if (_plan is "" or "idle" || Panels.GetCurrentPanel().OrNull() is not { } panel || Line(panel) is not { } line) return;
        _doing = Try(line);
    }

    /// <summary>What was there a moment ago may be gone.</summary>
    async Task Try(string line)
    {
        try
        {
            await _hand.Play(line);
        }
        catch (ScriptException e)
        {
            // The next look shows what else there is.
            _tell($"cannot {e.Message}");
        }
    }

    /// <summary>
    /// Answers null when there is nothing to tap for now; Act then looks again after its pause.
    /// </summary>
    string? Line(BasePanel panel)
    {
        // A dialog goes before the panel. The line told here also counts as having been told why
        // there was no take.
        if (UIDialogManager.Instance.curDialog.OrNull() is { } dialog && Shows(dialog, "button1"))
        {
            _tell("reads a question");
            return $"tap {dialog.GetType().Name}/button1";
        }

        var isHost = _plan == "host";
        // The first name that is shown wins, so the order of the names is a ranking.
        string? Tap(params string[] buttons) =>
            buttons.FirstOrDefault(button => Shows(panel, button)) is { } shown ? $"tap {panel.GetType().Name}/{shown}" : null;

        switch (_panel)
        {
            // Opens the screen directly instead of by a tap, so there is no script to play.
            case ScreenName.MainPanel when _plan == "match" && !_shot:
                Panels.PushPanel(ScreenName.ProduceMainPanel);
                return null;
            case ScreenName.MainPanel when isHost && !_shot:
                return "tap makePhotoButton";
            case ScreenName.MainPanel when _plan == "guest" && !_shot:
                // Nothing to do until an invitation is on the screen.
                return SceneObject.Find("acceptButton") == null ? null : "tap acceptButton";
            case ScreenName.ProduceMainPanel when !_shot:
                return _plan == "match" ? "tap multipleProduceButton" : "tap ProduceMainPanel/exitButton";
            case ScreenName.ProduceSinglePanel:
                // After the shoot this screen is on the way home, before it on the way to the
                // invitations.
                return _shot ? "tap ProduceSinglePanel/exitButton" : "tap settingButton\nwait 0.5\ntap inviteFriendsButton";
            case ScreenName.FreedomShootInviteFriendsPanel when _invited < 2:
                // The count goes up before the second hole is filled, so the first script waits
                // for FriendsCell[1] and taps in it, and the next one does so with FriendsCell[2].
                // It goes up even if the script then fails.
                return $"wait FriendsCell[{++_invited}]\ntap FriendsCell[{_invited}]/inviteButton\nwait 1";
            case ScreenName.FreedomShootInviteFriendsPanel:
                return "wait 6\ntap FreedomShootInviteFriendsPanel/exitButton";
            case ScreenName.MatchingPanel:
                return null;
            case ScreenName.MatchChooseGloblePanel:
                return SceneObject.Find(ScreenName.MatchProduceTypePopupPanel) != null && _dice.Next(2) == 0
                    ? "tap photoToggle" : Tap("finishModeButton", "finishBackgroundButton", "finishMusicButton");
            case ScreenName.FreedomShootInviteChooseLocalPanel:
                return AmongFriends(Tap);
            case ScreenName.ProducePublishPanel:
                return Tap("publishButton", "exitButton");
            default:
                // Leaving comes last, so it is chosen only where nothing leads on.
                return Tap("readyButton", "photoButton", "nextButton", "exitButton");
        }
    }

    /// <summary>One take, or none if it does not come about.</summary>
    string? AmongFriends(Func<string[], string?> tap)
    {
        const string Leave = "tap FreedomShootInviteChooseLocalPanel/settingButton\nwait 0.5\ntap FreedomShootInviteChooseLocalPanel/exitButton";
        var room = Rooms.FreedomShootRoom;
        // Stands before the look at the time, so nobody leaves once all are ready.
        if (room == null || room.AllReady) return null;
        // Counted from when this screen came up, so it begins anew on the way back from a take.
        // Six seconds are then enough to leave, while before a take it stays for up to 90.
        var waited = Clock.Real - _since;
        if (waited > FriendSeconds || (_took && waited > 5))
        {
            // Being ready is taken back first; a later look finds IsReady false and leaves.
            if (room.IsReady) return tap(["cancleReadyButton"]);
            _tell("leaves");
            return Leave;
        }

        if (LumoNetworkManager.Instance.IsMasterClient)
        {
            // The mode comes before the start: as long as it is not photo and may be chosen,
            // nothing else is tapped.
            if (ProduceStatusController.Instance.M_ProduceType.produceMode != ProduceMode.photo && !room.PauseSelectProduce)
                return tap(["photoButton"]);
            // Not within the first eight seconds on this screen, even if the room could start.
            return room.CanStartProduce && waited > 8 ? tap(["startProduceButton"]) : null;
        }

        return tap(["readyProduceButton"]);
    }
}
