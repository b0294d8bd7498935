/*
 * Draws PNG pictures of one map offscreen. Run starts the client bench, places the map and the
 * things that the built records list for it, loads five avatars, and then takes the walk file line
 * by line. Overview or Ahead moves avatars and camera, steps some frames and returns the picture,
 * which Run writes to the folder. The avatars and the camera are shared by all pictures, so both
 * methods set every position and field of view they depend on.
 */
using Lumo.App;
using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.Benchmarks;

/// <summary>
/// Pictures of a map as a player sees it, from the places of "art/maps/walks/MAP.txt". A line NAME X Z TURN [TOP] is a
/// person who stands there, below TOP metres, and looks ahead; @NAME EYE TARGET FOV is a wide view without anybody.
/// </summary>
sealed class MapsRun : ITimedRun
{
    /// <summary>
    /// People must be one more than the entries of Others, since Ahead uses avatar 1 for the spot
    /// itself and avatars 2 to 5 for those around it. Wide and High size only the @ views; the
    /// others take the size of the stage.
    /// </summary>
    const int People = 5, Wide = 1024, High = 576;

    /// <summary>As the camera of the world stands behind its avatar.</summary>
    const float EyeHeight = 1.5f, Distance = 2.7f;

    static readonly Vector3 Away = new(0, -200, 0);

    /// <summary>Those who stand before the avatar: to its right, ahead, turned by.</summary>
    static readonly Vector3[] Others =
        [new(-1.3f, 2.6f, 160), new(1.5f, 3.4f, 215), new(-2.3f, 5.6f, 80), new(2.6f, 6.4f, 260)];

    public string Name => "maps";

    public string About => "pictures of a map; takes its name, a folder, and another model to draw instead";

    public bool Run(string[] arguments)
    {
        // The first two arguments are required. A third replaces only the model of the map, while
        // the things and the walk file still go by the map's name.
        var (map, folder) = (arguments[0], arguments[1]);
        var model = arguments.ElementAtOrDefault(2) ?? Source($"assets/maps/{map}.glb");
        using var bench = new ClientBench(Output.Offscreen);
        GraphicSettingsManager.Instance.Init();
        foreach (var other in Camera.All) other.Enabled = false;
        AssetManager.Instance.contentUrl = "https://assets.lumo.test/<platform>/";
        Place(model);
        foreach (var thing in ThingsThatComeAndGo(map)) Place(Source($"assets/maps/{thing.asset}.glb"), thing);

        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.Enabled, camera.Near, camera.Far) = (false, 0.1f, 1000);
        for (var i = 0; i < People; i++) AddResident(i);
        // Stays off until the avatars are loaded, so the frames spent on loading are not drawn
        // through it.
        camera.Enabled = true;
        for (var i = 0; i < 40; i++) Loop.Step();
        Directory.CreateDirectory(folder);
        foreach (var line in TextTable.ReadFile(Source($"art/maps/walks/{map}.txt")))
        {
            var words = line[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
            // "gate 3 -4 90" gives the name gate and the numbers 3, -4, 90. An @ line needs seven
            // numbers, as Overview reads up to at[6].
            var numbers = Array.ConvertAll(words[1..], line.Parse<float>);
            var picture = words[0][0] == '@' ? Overview(camera, numbers) : Ahead(camera, numbers);
            SafeFile.Write(Path.Combine(folder, words[0].Trim('@') + ".png"), picture.ToPng(), durable: false);
            // The counter is a running total, so the difference over one further frame is what a
            // single frame draws from this view.
            var drawn = ShotPainter.TrianglesDrawn;
            Loop.Step();
            Console.WriteLine($"{words[0],-16} {ShotPainter.TrianglesDrawn - drawn,8} triangles");
        }

        return true;
    }

    static string Source(string path) => Path.Combine(ContentFolders.Source, path);

    static void Place(string model, Thing? at = null)
    {
        var node = EngineObject.Copy(new ModelFile("Place", File.ReadAllBytes(model)).MakeTemplate()).Node;
        // Both lists must have exactly three numbers, or the model stays where its template puts
        // it, as the map itself does. Of the turn only the middle number is used.
        if (at is not { place: [var x, var y, var z], turn: [_, var turn, _] }) return;
        (node.Position, node.Angles) = (new(x, y, z), new(0, turn, 0));
    }

    static IEnumerable<Thing> ThingsThatComeAndGo(string map)
    {
        var records = JsonText.Read<Record[]>(File.ReadAllText(Path.Combine(ContentFolders.Built, "data/maps.json")))!;
        return records.Where(record => record.asset == map).SelectMany(record => record.elements)
            .Where(thing => thing.asset != "");
    }

    static Texture Overview(Camera camera, float[] at)
    {
        for (var i = 1; i <= People; i++) Avatar(i).Position = Away;
        (camera.Node.Position, camera.Fov) = (new(at[0], at[1], at[2]), at[6]);
        camera.Node.LookAt(new(at[3], at[4], at[5]));
        camera.Target = new RenderTexture(Wide, High, TextureForm.Color8);
        for (var i = 0; i < 12; i++) Loop.Step();
        camera.Render();
        var picture = camera.Target.Read(0, 0, Wide, High);
        // Gives the camera back to the stage, which a following Ahead reads.
        camera.Target = null;
        return picture;
    }

    static Texture Ahead(Camera camera, float[] at)
    {
        // A missing TOP and a zero both become 60. The ray starts at that height, so a TOP below a
        // roof finds the floor under it.
        var feet = Ground(at[0], at[1], at.ElementAtOrDefault(3) is var top and not 0 ? top : 60);
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(at[2]));
        (Avatar(1).Position, Avatar(1).Angles) = (feet, new(0, at[2], 0));
        foreach (var (i, other) in Others.Index())
        {
            // Turns the offset with the avatar: at 90 degrees, 1.3 to the left and 2.6 ahead
            // become x + 2.6 and z + 1.3. The ground is then sought from one metre above the feet,
            // which keeps the others off higher floors.
            var place = feet + new Vector3(sin * other.Y + cos * other.X, 0, cos * other.Y - sin * other.X);
            (Avatar(i + 2).Position, Avatar(i + 2).Angles) =
                (Ground(place.X, place.Z, feet.Y + 1), new(0, at[2] + other.Z, 0));
        }

        var (eye, back) = (feet + new Vector3(0, EyeHeight, 0), new Vector3(-sin, 0, -cos));
        // Looks 0.2 further than the camera goes, because the camera keeps that gap to a wall: a
        // hit at 1.5 puts it at 1.3, and a hit at 2.9 just at the full 2.7. It comes no nearer
        // than 0.4.
        var isHeld = Phys.Ray(eye, back, Distance + 0.2f, ~(Phys.Ground | Phys.Fences), out var wall);
        camera.Fov = 60;
        camera.Node.Position = eye + back * (isHeld ? Math.Max(0.4f, wall.Distance - 0.2f) : Distance);
        camera.Node.LookAt(eye);
        for (var i = 0; i < 12; i++) Loop.Step();
        var stage = Compositor.Stage!;
        return stage.Read(0, 0, stage.Width, stage.Height);
    }

    static Node Avatar(int number) => CharacterManager.Instance.GetController(number)!.Node;

    static Vector3 Ground(float x, float z, float from) =>
        Phys.Ray(new(x, from, z), -Vector3.UnitY, 200, Phys.Ground, out var hit) ? hit.Point : new(x, 0, z);

    static void AddResident(int number)
    {
        // Numbers 0 to 4 take outfits 1001, 1003 and on to 1009, and become players 1 to 5, as
        // Avatar expects.
        var outfit = Source($"avatar/outfits/resident_{1001 + number * 2}.json");
        var config = JsonText.Read<CharacterConfig>(File.ReadAllText(outfit))!;
        var loading = CharacterManager.Instance.CreatePlayer(number + 1, new Vector3(number, 0, 0), config);
        if (!Loop.StepUntil(() => loading.IsCompleted, 600) || !loading.Result)
            throw new InvalidOperationException("An avatar did not load.");
    }

    sealed record Record(string asset, Thing[] elements);

    sealed record Thing(string asset, float[] place, float[] turn);
}
