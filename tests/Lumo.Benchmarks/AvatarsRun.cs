using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>The 3D share of the frame for one avatar on a stage and for twenty in a crowd.</summary>
sealed class AvatarsRun : ITimedRun
{
    const int Frames = 150;

    public string Name => "avatars";

    public string About => "3D drawing of one and of twenty moving avatars; takes the name of a stage model, and a folder of models";

    public bool Run(string[] arguments)
    {
        var place = arguments.ElementAtOrDefault(0);
        var folder = arguments.ElementAtOrDefault(1) ?? Path.Combine(Repository.Root, "content", "assets");
        return Time(1, place, folder, milliseconds: 7, triangles: 60_000) & Time(20, place, folder, milliseconds: 20, triangles: 220_000);
    }

    static void PlainStage()
    {
        var ground = new SceneObject("Ground").Add<MeshRenderer>();
        (ground.Mesh, ground.SharedMaterials) = (Shapes.Cube, [new Material("prop")]);
        (ground.Node.LocalPosition, ground.Node.LocalScale) = (-Vector3.UnitY, new Vector3(30, 1, 30));
        ground.Add<Air>();
    }

    static bool Time(int count, string? place, string folder, double milliseconds, int triangles)
    {
        using var bench = new Bench();
        var wardrobe = new Wardrobe(folder);
        if (place == null) PlainStage();
        else EngineObject.Copy(wardrobe.Model(place));
        var figures = Enumerable.Range(0, count).Select(number => new Figure(wardrobe, number)).ToArray();
        for (var i = 1; i < count; i++) figures[i].Root.LocalPosition = new Vector3((i % 4 - 1.5f) * (0.55f + i * 0.04f), 0, -0.45f * i);

        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Fov, camera.Node.Position) = count == 1 ? (30, new Vector3(0, 1.1f, 4.8f)) : (50, new Vector3(0, 2.6f, 4.5f));
        camera.Node.LookAt(new Vector3(0, 0.9f, count == 1 ? 0 : -2));
        RenderQuality.ShadowDistance = count == 1 ? 10 : 50;

        List<double> times = new(2 * Frames);
        Action draw = Cameras.Draw;
        long drawn = 0, allocated = 0;
        var work = TimeSpan.Zero;
        for (var frame = -60; frame < Frames; frame++)
        {
            if (frame == 0) work = Environment.CpuUsage.TotalTime;
            if (frame == 0) (drawn, allocated) = (ShotPainter.TrianglesDrawn, GC.GetAllocatedBytesForCurrentThread());
            foreach (var figure in figures) figure.Move(frame / 60f);
            times.Add(Bench.Time(draw));
        }

        allocated = GC.GetAllocatedBytesForCurrentThread() - allocated;
        var what = count == 1 ? "one avatar" : $"{count} avatars";
        Bench.Report($"{what}, first frame", times[0], "ms");
        Bench.Report($"{what}, processor time of all threads", (Environment.CpuUsage.TotalTime - work).TotalMilliseconds / Frames, "ms");
        Bench.Report($"{what}, best tenth", Bench.Percentile(times[^Frames..], 10), "ms");
        return Bench.Report($"{what}, median", Bench.Percentile(times[^Frames..], 50), "ms", milliseconds)
            & Bench.Report($"{what}, triangles of all passes", (ShotPainter.TrianglesDrawn - drawn) / Frames, "", triangles)
            & Bench.Report($"{what}, allocated in {Frames} frames", allocated, "bytes", 0);
    }
}
