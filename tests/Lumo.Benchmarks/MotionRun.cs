using System.Diagnostics;
using Lumo.Character;
using Lumo.Desktop;

namespace Lumo.Benchmarks;

/// <summary>All of a frame but the drawing, for twenty whole avatars that walk in circles on a ramp.</summary>
sealed class MotionRun : ITimedRun
{
    const int Count = 20, Frames = 1200;

    public string Name => "motion";

    public string About => "hooks, animation and solvers of twenty walking avatars, none of them skipped";

    public bool Run(string[] arguments)
    {
        using var bench = new Bench(Output.None, options =>
        {
            options.Content = ContentFolders.Built;
            ClientSetup.Apply(options);
            Profile.Prepare(options.Data);
        });
        var ramp = new SceneObject("Ramp") { Layer = 12 }.Add<BoxCollider>();
        (ramp.Center, ramp.Size, ramp.Node.Angles) = (new(0, -0.5f, 0), new(50, 1, 50), new(3, 0, 0));
        var avatars = Enumerable.Range(1, Count).Select(Walker).ToArray();

        List<double> times = new(2 * Frames);
        var allocated = 0L;
        for (var frame = -Frames; frame < Frames; frame++)
        {
            if (frame == 0) allocated = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < Count; i++)
            {
                avatars[i].Angles = new Vector3(0, frame + 18 * i, 0);
                avatars[i].Position = -1.7f * avatars[i].Right;
            }

            var start = Stopwatch.GetTimestamp();
            Loop.Step();
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        return Bench.Report($"{Count} avatars, median", Bench.Percentile(times[^Frames..], 50), "ms", 9)
            & Bench.Report($"{Count} avatars, allocated in {Frames} frames", allocated, "bytes", 0);
    }

    static Node Walker(int number)
    {
        var outfit = Path.Combine(ContentFolders.Source, "avatar/outfits/cf_toon_default_character_config_shaonv.json");
        var config = JsonText.Read<CharacterConfig>(File.ReadAllText(outfit))!;
        var loading = CharacterManager.Instance.CreatePlayer(number, default, config);
        if (!Loop.StepUntil(() => loading.IsCompleted, 60) || !loading.Result)
            throw new InvalidOperationException("An avatar did not load.");

        var avatar = CharacterManager.Instance.GetController(number)!;
        avatar.Get<Animator>()!.SetFloat("speed", 2.2f);
        avatar.Get<CullGroup>()!.Enabled = false;
        return avatar.Node;
    }
}
