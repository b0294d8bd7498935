using Lumo.App;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.Interaction;
using Lumo.World.Element;

namespace Lumo;

/// <summary>
/// What scripts can say about the shared world (docs/scripts.md). It goes through stick, camera and taps.
/// </summary>
public sealed class WorldVerbs
{
    /// <summary>Metres from a place at which one is there, and within which the icon of a thing shows.</summary>
    const float Here = 0.7f, NearThing = 5, NearPerson = 1.5f;

    /// <summary>
    /// Degrees off the middle of the view at which an icon is tapped. The camera still follows who has just walked, and
    /// a little beyond twice as many there are no icons.
    /// </summary>
    const float InView = 6;

    /// <summary>Degrees by which somebody has to be beside the own avatar, which may hide them.</summary>
    const float Beside = 9;

    /// <summary>People move, and other things get between.</summary>
    const int MostTaps = 6;

    const float TapSeconds = 0.5f, SteadySeconds = 0.2f;
    const int FramesOfTap = 3;

    /// <summary>Seconds for which an avatar must rest to have arrived.</summary>
    const float RestSeconds = 0.5f;

    /// <summary>Where a drag turns the camera, and how far it goes for each degree.</summary>
    static readonly Vector2 CameraHold = new(540, 1300);

    const float DragForDegree = 4, LongestDrag = 360;

    /// <summary>How much of a direction a key must have to be pressed: they give eight of them.</summary>
    const float KeyShare = 0.38f;

    static readonly Key[] Steering = [Key.W, Key.A, Key.S, Key.D];

    readonly ScriptDriver _driver;

    WorldVerbs(ScriptDriver driver) => _driver = driver;

    static LumoCharaCon Own => CharacterManager.Instance.GetController().OrNull()
        ?? throw new ScriptException("the own avatar is not there");

    public static void AddTo(ScriptDriver driver)
    {
        var verbs = new WorldVerbs(driver);
        driver.AddVerb("use", verbs.Use);
        driver.AddVerb("walk", line => verbs.WalkTo(PlaceOf(line.Word("the place")), Here));
        driver.AddVerb("at", verbs.AwaitRest);
        driver.AddVerb("person", verbs.TapPerson);
        MotionTrace.AddTo(driver);
    }

    /// <param name="name">Or the id, which no language changes.</param>
    static LumoCharaCon? Person(string name) => CharacterManager.Instance.GetControllers().Find(avatar =>
        WorldManager.Instance.GetPlayer((ulong)avatar.UserId)?.playerInfo is { } player
        && (player.Name == name || $"{player.Id}" == name));

    /// <summary>What comes and goes has its place inside a model of its own.</summary>
    static MapElementComponent? Thing(string key) => SceneObject.Find(key).OrNull() is { } place
        ? place.InChildren<MapElementComponent>(inactive: true).OrNull() ?? place.InParents<MapElementComponent>()
        : null;

    static Node PlaceOf(string name)
    {
        if (Person(name).OrNull() is { } person) return person.Node;
        return (SceneObject.Find(name).OrNull() ?? throw new ScriptException($"there is no \"{name}\" here")).Node;
    }

    static float Distance(Node place) =>
        Vector3.Distance(Own.Node.Position with { Y = 0 }, place.Position with { Y = 0 });

    /// <summary>Taps the icon of a seat, of another thing, or of a person who offers something.</summary>
    async Task Use(ScriptLine line)
    {
        var name = line.Word("what to use");
        var seat = line.AtNumber ? (uint)line.Number("the seat") : 1;
        InteractionBaseController? target = Person(name).OrNull()?.interactionController;
        if (!target)
        {
            var thing = Thing(name).OrNull() ?? throw new ScriptException($"there is no \"{name}\" here");
            target = thing.GetSeat(seat).OrNull() ?? thing.InChildren<InteractionObjectController>(inactive: true);
        }

        var icon = target ? target.wiTrackIconController : null;
        if (!icon) throw new ScriptException($"\"{name}\" has no icon");

        // A cabin may leave meanwhile. It comes back, or can be used where it stands then.
        do
        {
            await _driver.Until(() => icon.raycastTarget ? null : $"\"{name}\" cannot be used now");
            if (Distance(icon.Node) > NearThing) await WalkTo(icon.Node, NearThing);
            await TurnTo(icon.Node, 0, InView);
        }
        while (!icon.raycastTarget);

        // What is written over the button belongs to the mark as well.
        var button = SceneObject.Find(icon.MarkName).OrNull()?.InChildren<Button>().OrNull()?.Name;
        await _driver.Play($"tap \"{icon.MarkName}/{button}\"", "use");
    }

    async Task TapPerson(ScriptLine line)
    {
        var name = line.Word("the person");
        await _driver.Until(() => Person(name).OrNull() is not { } newcomer ? $"{name} is not here"
            : CharacterManager.Instance.IsLoading(newcomer.UserId) ? $"{name} is still being dressed" : null);
        var person = Person(name)!;
        for (var tries = 0; tries < MostTaps; tries++)
        {
            // What stands between is passed by going nearer, and by looking from the other side.
            var near = Math.Max(NearThing / (1 + tries), NearPerson);
            if (Distance(person.Node) > near) await WalkTo(person.Node, Math.Max(near / 2, NearPerson));
            var aside = Math.Min(Beside, Beside * Distance(person.Node));
            await TurnTo(person.Node, tries % 2 == 0 ? aside : -aside, aside / 2);
            var height = 0.7f * person.assetController!.characterBodyInfo.Height;
            var chest = person.Node.Position + Vector3.UnitY * height;
            Input.Tap(Camera.Main!.ToScreen(chest).AsVector2());

            // Two frames can take longer than that, and a second tap would close what the first has opened.
            await Wait.Seconds(TapSeconds);
            for (var frame = 0; frame < FramesOfTap; frame++) await Wait.Frame();
            var selected = ClickGetPersonData.Instance.characterSimpleDataAndEvent.userDataSingleInstanced;
            if (selected?.id == person.UserId) return;
        }

        throw new ScriptException($"something stands before {name}");
    }

    Task AwaitRest(ScriptLine line)
    {
        var name = line.Word("the place");
        var rested = 0f;
        return _driver.Until(() =>
        {
            rested = IsAt(name) ? rested + Clock.Delta : 0;
            return rested < RestSeconds ? $"the avatar does not rest at \"{name}\"" : null;
        });
    }

    static bool IsAt(string name)
    {
        var own = Own;
        var player = WorldManager.Instance.GetPlayer((ulong)own.UserId);
        if (player?.pathfindTarget) return false;
        if (Thing(name).OrNull() is { } thing && player?.SitsOn(thing.Id) == true) return true;
        return own.movementController.OrNull() is { IsPathfind: false, IsMoving: false }
            && Distance(PlaceOf(name)) < 2 * Here;
    }

    /// <summary>Steers along the way with the keys that push the stick.</summary>
    async Task WalkTo(Node place, float near)
    {
        var before = Own.Node.Position;
        try
        {
            await _driver.Until(() =>
            {
                // A portal asks before one stands in its middle.
                if (!place || Distance(place) <= near || SceneObject.First<WorldElementPortalPopup>()) return null;
                var from = Own.Node.Position;

                // A teleporter carries it away before that.
                if (Vector3.Distance(from, before) > NearThing) return null;
                before = from;
                var next = NavMesh.Way(from, place.Position).Find(corner => Vector3.Distance(corner, from) > Here / 2);
                var way = (next == default ? place.Position : next) - from;
                var view = Camera.Main!.Node.Forward;
                Steer(MathF.Atan2(way.X, way.Z) - MathF.Atan2(view.X, view.Z));
                return "the avatar does not get there";
            });
        }
        finally
        {
            foreach (var key in Steering) Input.Hold(key, false);
        }

        await Wait.Frame();
    }

    /// <param name="angle">0 is straight ahead.</param>
    static void Steer(float angle)
    {
        var (aside, ahead) = MathF.SinCos(angle);
        bool[] held = [ahead > KeyShare, aside < -KeyShare, ahead < -KeyShare, aside > KeyShare];
        for (var i = 0; i < held.Length; i++)
        {
            if (Input.KeyHeld(Steering[i]) != held[i]) Input.Hold(Steering[i], held[i]);
        }
    }

    /// <summary>Drags the world until a place is so many degrees right of the middle of the view.</summary>
    Task TurnTo(Node place, float aside, float within)
    {
        var (restsUntil, seenSince) = (0.0, Clock.Now);
        return _driver.Until(() =>
        {
            if (Input.Waiting) restsUntil = seenSince = Clock.Now + TapSeconds;
            if (Clock.Now < restsUntil) return "the camera turns";
            var camera = Camera.Main!.Node;
            var (way, view) = (place.Position - camera.Position, camera.Forward);
            var off = Maths.DeltaAngle(
                float.RadiansToDegrees(MathF.Atan2(view.X, view.Z)), float.RadiansToDegrees(MathF.Atan2(way.X, way.Z)));
            off -= aside;

            // It may still be on its way past.
            if (Math.Abs(off) < within) return Clock.Now < seenSince + SteadySeconds ? "the camera turns" : null;
            Input.Feed(TouchPhase.Began, CameraHold);
            var drag = Math.Clamp(off * DragForDegree, -LongestDrag, LongestDrag);
            for (var step = 1; step <= 5; step++)
                Input.Feed(TouchPhase.Moved, CameraHold + new Vector2(drag * step / 5, 0));
            Input.Feed(TouchPhase.Ended, CameraHold + new Vector2(drag, 0));
            return "the camera does not turn there";
        });
    }
}
