using Lumo.App.Produce;
using Lumo.World.Element;

namespace Lumo.Interaction;

/// <summary>A place to sit on a bench, a chair or the ground.</summary>
public class InteractionSeatController : InteractionObjectController
{
    const string Poses = "object_action_00001_";

    /// <summary>The share of the way from knee to hip by which somebody who is lifted sits farther back.</summary>
    const float SitBack = 0.5f;

    /// <summary>Seconds of the clips in which people sit down: until the hips leave for the seat, and of their way.</summary>
    const float HipsLeave = 0.3f, HipsTravel = 0.6f;

    /// <summary>Those in which they get up, in seconds.</summary>
    const float GetUpSeconds = 1.2f;

    /// <summary>Metres from the ground to what each pose sits on; others sit on the ground.</summary>
    static readonly Dictionary<string, float> SeatHeights = new()
    {
        [Poses + "n40z"] = 0.48f,
        [Poses + "n50z"] = 0.52f,
        [Poses + "v40z"] = 0.52f,
        [Poses + "v50z"] = 0.52f,
        [Poses + "40z"] = 0.48f,
        [Poses + "50z"] = 0.52f,
        [Poses + "ssxc"] = 0.48f,
        [Poses + "ssxc_mirror"] = 0.48f,
        [Poses + "tytx"] = 0.48f,
        [Poses + "tytx_mirror"] = 0.48f,
    };

    /// <summary>
    /// Has the camera of the own avatar look at a seated person, and at who may sit beside them on the same bench; given once
    /// by whoever owns the cameras.
    /// </summary>
    public static Action<bool, Node?>? LookAtSeated { get; set; }

    protected override InteractiveObjectType Kind => InteractiveObjectType.seat;

    protected override string Icon => "seat";

    /// <summary>Only a seat that shows the view says what it is for.</summary>
    public override string OnChangePlayerInfo() =>
        elementComponent.OrNull() is NormalElementComponent { firstPerson: true }
            ? Locale.GetText(LocaleKey.InteractionSeatController_OnChangePlayerInfo)
            : "";

    protected override void Place(InteractionPlayerController user)
    {
        OpenWayPoint(false, false);
        if (user.IsOwn) LookAtSeated?.Invoke(true, elementComponent.OrNull()?.Node);
        user.Movement.IsPathfind = true;
        Lift(user);
    }

    protected override void Release(InteractionPlayerController user, bool immediate)
    {
        Tween.KillAll(user.Movement);
        OpenWayPoint(true, true);
        user.PlayAnimation(
            immediate ? PlayAnimConditionType.exit : PlayAnimConditionType.stateful_interactive_action_end_win_trigger);
        if (user.Grounder.OrNull() is { } grounder)
        {
            grounder.Solver.Sink = 0;
            if (immediate) grounder.Enabled = true;
            else if (!grounder.Enabled) Lower(user);
        }

        if (user.IsOwn) LookAtSeated?.Invoke(false, null);
    }

    /// <summary>
    /// Whose knees are lower than the seat sits higher and farther back, with dangling feet. Others go down to it.
    /// </summary>
    void Lift(InteractionPlayerController user)
    {
        Tween.KillAll(user.Movement);
        var body = user.CharaCon.assetController!.characterBodyInfo;
        var lacking = Lacking(user);
        user.Grounder!.Solver.Sink = Math.Max(-lacking, 0);
        user.Grounder.Enabled = lacking <= 0;
        if (lacking <= 0) return;
        var back = -user.Node.Forward * (SitBack * (body.LegLength - body.KneeHeight));
        var place = user.Node.Position + back + Vector3.UnitY * lacking;
        if (WorldManager.Instance.GetPlayer((ulong)user.CharaCon.UserId)?.hasSatDown == true) Put(place);
        else
        {
            Tween.To(() => user.Node.Position, Put, place, HipsTravel, user.Movement)
                .Delay(HipsLeave).With(Ease.InOutSine);
        }

        void Put(Vector3 position) => user.Movement.SetPosition(position, true);
    }

    /// <summary>
    /// Back to the ground only as the hips rise, since the seat is in the way before. Who is taken elsewhere meanwhile, as
    /// by leaving the map, stays there.
    /// </summary>
    void Lower(InteractionPlayerController user)
    {
        var (node, seated) = (user.Node, user.Node.Position);
        Tween.To(() => seated.Y, Put, seated.Y - Lacking(user), GetUpSeconds, user.Movement)
            .With(Ease.InOutExpo).OnDone(() => user.Grounder.OrNull()?.Enabled = true);

        void Put(float height)
        {
            var place = seated with { Y = height };
            if (Vector3.Distance(node.Position, place) < SeatHeights[action]) node.Position = place;
        }
    }

    /// <summary>Metres from the knees up to the seat.</summary>
    float Lacking(InteractionPlayerController user) => SeatHeights.TryGetValue(action, out var height)
        ? height - user.CharaCon.assetController!.characterBodyInfo.KneeHeight : 0;
}
