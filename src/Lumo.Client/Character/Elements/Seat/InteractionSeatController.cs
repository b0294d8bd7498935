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
        user.Grounder.OrNull()?.Enabled = true;
        user.Grounder.OrNull()?.Solver.Sink = 0;
        if (user.IsOwn) LookAtSeated?.Invoke(false, null);
    }

    /// <summary>
    /// Whose knees are lower than the seat sits higher and farther back, with dangling feet. Others go down to it.
    /// </summary>
    void Lift(InteractionPlayerController user)
    {
        var body = user.CharaCon.assetController!.characterBodyInfo;
        if (!SeatHeights.TryGetValue(action, out var height)) return;
        var lacking = height - body.KneeHeight;
        user.Grounder!.Solver.Sink = Math.Max(-lacking, 0);
        if (lacking < 0) return;
        var back = -user.Node.Forward * (SitBack * (body.LegLength - body.KneeHeight));
        user.Grounder!.Enabled = false;
        var place = user.Node.Position + back + Vector3.UnitY * lacking;
        if (WorldManager.Instance.GetPlayer((ulong)user.CharaCon.UserId)?.hasSatDown == true) Put(place);
        else
        {
            Tween.To(() => user.Node.Position, Put, place, HipsTravel, user.Movement)
                .Delay(HipsLeave).With(Ease.InOutSine);
        }

        void Put(Vector3 position) => user.Movement.SetPosition(position, true);
    }
}
