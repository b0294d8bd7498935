using System.Diagnostics;
using Com.Orvin.Protobuf.World;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.Server;
using Lumo.Server.Catalogue;
using Microsoft.Extensions.Time.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Somebody spends an evening in all maps, among residents, and uses whatever there is. Frames and the backend's clock
/// run as fast as the machine can.
/// </summary>
sealed class EveningRun : ITimedRun
{
    const int MinutesPerMap = 3, FramesPerSecond = 30;
    const double MegabytesMore = 60;

    /// <summary>Seconds on the wall, in which minutes pass here, unless all is drawn.</summary>
    const double Patience = 4, DrawnPatience = 40, LoadingSeconds = 30;

    /// <summary>Metres that somebody gets who is not held by anything.</summary>
    const float Step = 0.5f;

    static readonly string[] Anywhere =
    [
        "tap LumoUserSpeakInputField\ntype Hello there\nkey enter",
        "tap behaviorButton\nwait cell1\ntap cell1\nwait 3\nkey back",
        "drag 540 1500 by 300 0",
        "key w for 3",
        "tap settingButton\nwait leaveWorldButton\ntap panelMask",
    ];

    /// <summary>Of each map, the portal that leads on.</summary>
    static readonly Dictionary<ulong, string> Portals =
        new() { [1] = "to_harbour", [2] = "to_snow", [4] = "to_garden", [3] = "to_plaza" };

    readonly FakeTimeProvider _clock = new(DateTimeOffset.Now);
    readonly Dictionary<string, int> _refused = [];
    int _errors, _faults, _done, _frames;

    static WorldManager World => WorldManager.Instance;

    public string Name => "evening";

    public string About => "an hour among residents in all maps, faster than the clock: errors, whether the avatar gets "
        + "stuck and, with pictures, memory; takes minutes, a seed and \"pictures\", which are slow";

    public bool Run(string[] arguments)
    {
        var minutes = int.Parse(arguments.ElementAtOrDefault(0) ?? "60");
        var random = new Random(int.Parse(arguments.ElementAtOrDefault(1) ?? "1"));
        EngineLog.Written += Count;
        var output = arguments.Contains("pictures") ? Output.Offscreen : Output.None;
        using var plaza = new PlazaBench(output, Configure, pictureHeight: 234);
        plaza.Server.Switches.Do("map-open", "map_snow");
        plaza.Driver.Patience = output == Output.None ? Patience : DrawnPatience;
        double first = 0, last = 0;
        HashSet<ulong> maps = [];
        for (var began = Clock.Real; Clock.Real - began < minutes * 60;)
        {
            var things = plaza.Server.Backend.Atlas.Find(World.MapId)!.Elements.Where(IsUsed).ToList();
            for (var end = Clock.Real + MinutesPerMap * 60; Clock.Real < end;)
            {
                Try(plaza, random.Next(3) > 0 ? $"use {Seat()}\nwait {random.Next(2, 12)}" : random.Pick(Anywhere));
                LookRound(plaza);
            }

            string Seat()
            {
                var thing = random.Pick(things);
                return $"{thing.Key} {random.Next(Math.Max(1, thing.Seats)) + 1}";
            }

            last = Memory();
            if (first == 0 && maps.Add(World.MapId) && maps.Count == Portals.Count) first = last;
            Console.WriteLine($"{(Clock.Real - began) / 60,4:0} min  {World.MapName,-20}{last,6:0} MB");
            Travel(plaza, Portals[World.MapId]);
        }

        foreach (var (reason, count) in _refused.OrderByDescending(one => one.Value)) Console.WriteLine($"  {count} x {reason}");
        Bench.Report("things done", _done, "");

        // Only drawing tidies the lists of what is drawn, so without it the figure says nothing.
        return (output == Output.None
                || Bench.Report("more memory than after all maps were visited", last - first, "MB", MegabytesMore))
            & Bench.Report("errors", _errors, "", 0) & Bench.Report("stuck, or not in the world as it is", _faults, "", 0);
    }

    static bool IsUsed(Fixture thing) => thing.Kind is not (MapElementType.BornArea or MapElementType.PortalArea
        or MapElementType.MatchArea or MapElementType.Teleporter);

    void Configure(ServerOptions options) => (options.Clock, options.Residents) = (_clock, ResidentMode.Full);

    void Count(LogKind kind, string text)
    {
        if (kind < LogKind.Error) return;
        Interlocked.Increment(ref _errors);
        Console.WriteLine(text);
    }

    static double Memory()
    {
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        GC.WaitForPendingFinalizers();
        return Environment.WorkingSet / 1048576.0;
    }

    /// <summary>Answers false when a person could not have done it: others may have been quicker.</summary>
    bool Try(PlazaBench plaza, string script)
    {
        try
        {
            var playing = plaza.Driver.Play(script);
            while (!playing.IsCompleted) Frame();
            playing.GetAwaiter().GetResult();
            _done++;
            return true;
        }
        catch (ScriptException reason)
        {
            _refused[reason.Message] = _refused.GetValueOrDefault(reason.Message) + 1;
            return false;
        }
    }

    void Frame()
    {
        _clock.Advance(TimeSpan.FromSeconds(1.0 / FramesPerSecond));
        Loop.Step(1f / FramesPerSecond);
        if (_frames++ % 4 == 0) Thread.Sleep(1);
    }

    /// <summary>Whatever has been done, the world is true afterwards and one can walk on.</summary>
    void LookRound(PlazaBench plaza)
    {
        if (UIDialogManager.Instance.IsPortalOpen) Try(plaza, "key back\nwait gone WorldElementPortalPopup");
        var own = CharacterManager.Instance.GetController()!.Node;
        var from = own.Position;
        var walks = false;
        for (var tries = 0; tries < 12 && !walks; tries++)
        {
            Try(plaza, $"key {"wsad"[tries % 4]} for 1.5");
            walks = Vector3.Distance(from, own.Position) > Step;
        }

        if (!walks) Complain("the avatar cannot walk");
    }

    /// <summary>
    /// From some places no way leads to the portal while a cabin is away, but always one to the square, or home and back.
    /// </summary>
    void Travel(PlazaBench plaza, string portal)
    {
        var (before, way) = (World.MapId, $"walk {portal}\nwait WorldElementPortalPopup\ntap EnterButton");
        if (!Try(plaza, way))
        {
            Try(plaza, World.IsHub
                ? $"tap settingButton\ntap leaveWorldButton\nwait MainPanel\ntap worldButton\nwait WorldMainPanel\n{way}"
                : "tap settingButton\ntap backToHubButton");
        }

        for (var began = Stopwatch.GetTimestamp(); World.MapId == before || World.isMapLoading;)
        {
            if (Stopwatch.GetElapsedTime(began).TotalSeconds > LoadingSeconds) break;
            Frame();
        }

        if (World.MapId == before && !World.IsHub) Complain($"nobody gets {portal}");
    }

    void Complain(string fault)
    {
        _faults++;
        Console.WriteLine($"{World.MapName}: {fault}");
    }
}
