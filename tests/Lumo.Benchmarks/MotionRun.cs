/*
 * Times whole frames of the engine without output, and counts what they allocate. Run lays out a
 * ramp, lets Walker load the avatars one after another, and gives each a new direction before
 * every frame. The first 1200 frames only warm up; both figures come from the 1200 after them.
 */
using System.Diagnostics;
using Lumo.Character;
using Lumo.Desktop;

namespace Lumo.Benchmarks;

/// <summary>
/// All of a frame but the drawing, for twenty whole avatars that walk in circles on a ramp, each by its own motor.
/// </summary>
sealed class MotionRun : ITimedRun
{
    const int Count = 20, Frames = 1200;

    /// <summary>Between walking and running.</summary>
    const float Pace = 0.55f;

    public string Name => "motion";

    public string About => "motors, animation and solvers of twenty walking avatars, none of them skipped";

    public bool Run(string[] arguments)
    {
        using var bench = new Bench(Output.None, options =>
        {
            options.Content = ContentFolders.Built;
            ClientSetup.Apply(options);
            Profile.Prepare(options.Data);
        });
        // The box is one thick and centred half below zero, so its top passes through the origin,
        // where the avatars start; then it is tilted by 3 degrees.
        var ramp = new SceneObject("Ramp") { Layer = 12 }.Add<BoxCollider>();
        (ramp.Center, ramp.Size, ramp.Node.Angles) = (new(0, -0.5f, 0), new(50, 1, 50), new(3, 0, 0));
        LumoPhysics.Instance.UsePhysics = true;
        var avatars = Enumerable.Range(1, Count).Select(Walker).ToArray();

        // Has room for all frames from the start, as a list that grew would add to the bytes
        // counted.
        List<double> times = new(2 * Frames);
        var allocated = 0L;
        for (var frame = -Frames; frame < Frames; frame++)
        {
            if (frame == 0) allocated = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < Count; i++)
            {
                // One degree a frame makes a circle in 360 frames, and 18 degrees between
                // neighbours spread twenty avatars evenly around it.
                var (sin, cos) = MathF.SinCos(float.DegreesToRadians(frame + 18 * i));
                avatars[i].SetInputs(new Vector2(sin, cos) * Pace);
            }

            var start = Stopwatch.GetTimestamp();
            Loop.Step();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        // Taken before the report, whose copy of the times would count too.
        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        // The single & lets the second figure be reported even if the first misses its limit.
        return Bench.Report($"{Count} avatars, median", Bench.Percentile(times[^Frames..], 50), "ms", 9)
            & Bench.Report($"{Count} avatars, allocated in {Frames} frames", allocated, "bytes", 0);
    }

    static CharacterMovementController Walker(int number)
    {
        var outfit = Path.Combine(ContentFolders.Source, "avatar/outfits/cf_toon_default_character_config_shaonv.json");
        var config = JsonText.Read<CharacterConfig>(File.ReadAllText(outfit))!;
        var loading = CharacterManager.Instance.CreatePlayer(number, default, config);
        if (!Loop.StepUntil(() => loading.IsCompleted, 60) || !loading.Result)
            throw new InvalidOperationException("An avatar did not load.");

        var avatar = CharacterManager.Instance.GetController(number)!;
        // Culling could skip the work of an avatar, and all twenty are to be measured.
        avatar.Get<CullGroup>()!.Enabled = false;
        return avatar.movementController!;
    }
}
