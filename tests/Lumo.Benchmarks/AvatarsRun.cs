using Lumo.App;
using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.Benchmarks;

/// <summary>The 3D share of the frame, with the residents as the client puts them together and animates them.</summary>
sealed class AvatarsRun : ITimedRun
{
    const int Frames = 150, FirstResident = 1001;

    static readonly Scene[] Scenes =
    [
        new("editor", Avatars: 1, Fov: 36, Eye: new(0, 1.62f, 4.5f), Milliseconds: 7, Triangles: 60_000),
        new("room", Avatars: 4, Fov: 40, Eye: new(0, 1.4f, 5.5f), Milliseconds: 14, Triangles: 130_000),
        new("world", Avatars: 20, Fov: 50, Eye: new(0, 2.6f, 5.5f), Milliseconds: 20, Triangles: 220_000),
    ];

    public string Name => "avatars";

    public string About => "3D drawing of 1, 4 and 20 moving avatars; takes editor, room or world, and a model file";

    public bool Run(string[] arguments)
    {
        var kept = true;
        foreach (var scene in Scenes.Where(scene => arguments is [] || scene.Name == arguments[0]))
        {
            using var bench = new ClientBench(Output.Offscreen);
            SetUp(scene, arguments.ElementAtOrDefault(1));
            kept &= Time(scene);
            KeepPicture(scene.Name);
        }

        return kept;
    }

    static void SetUp(Scene scene, string? place)
    {
        GraphicSettingsManager.Instance.Init();
        var warming = Bench.Time(() => ClientBench.Finish(RenderQuality.Warm("NewShaderVariants")));
        Bench.Report($"{scene.Name}, warming up", warming, "ms");
        if (scene.Avatars > 4) RenderQuality.ShadowDistance = 50;
        foreach (var other in Camera.All) other.Enabled = false;
        AssetManager.Instance.contentUrl = "https://assets.lumo.test/<platform>/";
        var camera = place == null ? DefaultStage() : Place(place, scene.Avatars > 4);
        for (var i = 0; i < scene.Avatars; i++) AddResident(i);
        (camera.Fov, camera.Node.Position, camera.Enabled) = (scene.Fov, scene.Eye, true);
        camera.Node.LookAt(new Vector3(0, 0.9f, -0.1f * scene.Avatars));
    }

    static Camera DefaultStage()
    {
        ClientBench.Finish(BackgroundChangeControl.Instance.LoadDefaultLight());
        BackgroundChangeControl.Instance.ChangeDefaultLightRole();
        var camera = CameraManager.Instance.GetController()!.M_Camera;
        camera.Get<CameraBrain>()!.Enabled = false;
        return camera;
    }

    /// <summary>The middle of a map is taken, so its crowd stands before that.</summary>
    static Camera Place(string file, bool map)
    {
        var place = EngineObject.Copy(new ModelFile("Place", File.ReadAllBytes(file)).MakeTemplate()).Node;
        if (map) (place.Angles, place.Position) = (new Vector3(0, 180, 0), new Vector3(0, 0, -10));
        var camera = new SceneObject("Camera").Add<Camera>();
        camera.Enabled = false;
        return camera;
    }

    static void AddResident(int number)
    {
        var outfit = Path.Combine(ContentFolders.Source, $"avatar/outfits/resident_{FirstResident + number}.json");
        var config = JsonText.Read<CharacterConfig>(File.ReadAllText(outfit))!;
        var side = number == 0 ? 0 : (number % 4 - 1.5f) * (0.5f + number * 0.04f);
        var at = new Vector3(side, 0, -0.35f * number);
        var loading = CharacterManager.Instance.CreatePlayer(number + 1, at, config);
        if (!Loop.StepUntil(() => loading.IsCompleted, 600) || !loading.Result)
            throw new InvalidOperationException("An avatar did not load.");

        var avatar = CharacterManager.Instance.GetController(number + 1)!;
        avatar.Get<Animator>()!.SetFloat("speed", number % 2 * 2.2f);
    }

    static bool Time(Scene scene)
    {
        using var watch = new CameraWatch();
        Step();
        Bench.Report($"{scene.Name}, first frame", watch.Times[0], "ms");
        for (var frame = 0; frame < Frames; frame++) Step();
        watch.Reset();
        var (what, drawn) = (scene.Name, ShotPainter.TrianglesDrawn);
        for (var frame = 0; frame < Frames; frame++) Step();

        var triangles = (ShotPainter.TrianglesDrawn - drawn) / Frames;
        Bench.Report($"{what}, processor time of all threads", Bench.Percentile(watch.Work, 50), "ms");
        Bench.Report($"{what}, best tenth", Bench.Percentile(watch.Times, 10), "ms");
        return Bench.Report($"{what}, median", Bench.Percentile(watch.Times, 50), "ms", scene.Milliseconds)
            & Bench.Report($"{what}, triangles of all passes", triangles, "", scene.Triangles)
            & Bench.Report($"{what}, allocated in {Frames} frames", watch.Allocated, "bytes", 0);

        static void Step() => Bench.Time(() => Loop.Step());
    }

    static void KeepPicture(string name)
    {
        if (Environment.GetEnvironmentVariable("LUMO_PICTURES") is not { } folder) return;
        var stage = Compositor.Stage!;
        var picture = stage.Read(0, 0, stage.Width, stage.Height);
        SafeFile.Write(Path.Combine(folder, name + ".png"), picture.ToPng(), durable: false);
    }

    sealed record Scene(string Name, int Avatars, float Fov, Vector3 Eye, double Milliseconds, int Triangles);
}
