namespace Lumo.Character;

/// <summary>
/// The eyes of an avatar: finds out who is in front of it, and has it look at the one who is most straight ahead, or
/// ahead when there is nobody.
/// </summary>
public class POITriggerController : Component
{
    const float EnterSeconds = 2, ExitSeconds = 3, LetGoRate = 0.5f, TargetShare = 0.25f;

    /// <summary>Degrees off the chest from which nobody is looked at, and over which the interest grows full.</summary>
    const float WidestAngle = 80, FullInterest = 45;

    /// <summary>The ray goes on a little behind the other's head.</summary>
    const float SightLength = 1.2f;

    /// <summary>Off, it looks ahead.</summary>
    public bool POITriggerToggle = true;

    readonly RayHit[] _hits = new RayHit[3];
    readonly List<LumoCharaCon> _near = [];
    LumoCharaCon _own;
    LookAtSolver _lookAt;
    Node _target;
    Node? _chest;
    LumoCharaCon? _seen;
    float _enter, _exit;

    /// <summary>Those in view range, in the order in which they came.</summary>
    public IReadOnlyList<LumoCharaCon> trackedNCC => _near;

    public void Open(LumoCharaCon own, LookAtSolver lookAt, Node target) =>
        (_own, _lookAt, _target, _chest) =
            (own, lookAt, target, own.assetController.OrNull()?.bodyBoneMap.GetValueOrDefault("Joint_UpperChest"));

    protected override void OnTriggerEnter(Collider other)
    {
        if (AvatarOf(other).OrNull() is { } avatar && avatar != _own && !_near.Contains(avatar)) _near.Add(avatar);
    }

    protected override void OnTriggerExit(Collider other) => _near.Remove(AvatarOf(other)!);

    // Late, when the animation has turned the chest and the gaze has not yet done so.
    protected override void OnLate()
    {
        if (FollowsCapturedFace())
        {
            _lookAt.Weight = 1;
            return;
        }

        _near.RemoveAll(static avatar => !avatar);
        if (_near.Count > 0 && POITriggerToggle && _own.interactionController.OrNull()?.IsPaired != true) LookAround();
        else LookAhead();
    }

    static LumoCharaCon? AvatarOf(Collider collider) =>
        collider.Object.Tag.Contains("Character") ? collider.Object.Get<LumoCharaCon>() : null;

    static Vector3 HeadOf(LumoCharaCon avatar) => CharacterBehaviorController.EyeAnchor(avatar).Position;

    bool FollowsCapturedFace() =>
        _own.assetController.OrNull()?.headAssetInfo.OrNull()?.Get<FaceDetection>().OrNull()?.usingFaceCatch == true;

    Vector3 Ahead() => HeadOf(_own) + (_chest ? _chest.Forward : _own.Node.Forward);

    void LookAhead()
    {
        _enter = 0;
        _exit += Clock.Delta / ExitSeconds;
        Turn(Ahead(), _exit * TargetShare, weight: 0, _exit);
    }

    void LookAround()
    {
        _exit = 0;
        _enter += Clock.Delta / EnterSeconds;
        var (best, angle) = MostAhead();
        if (!best)
        {
            _seen = null;
            Turn(Ahead(), Clock.Delta * LetGoRate, weight: 0, Clock.Delta * LetGoRate);
            return;
        }

        if (best != _seen) (_seen, _enter) = (best, 0);
        Turn(HeadOf(best), _enter * TargetShare, Maths.Clamp01((WidestAngle - angle) / FullInterest), _enter);
    }

    void Turn(Vector3 place, float share, float weight, float weightShare)
    {
        _target.Position = Vector3.Lerp(_target.Position, place, Maths.Clamp01(share));
        _lookAt.Weight = Maths.Lerp(_lookAt.Weight, weight, weightShare);
    }

    (LumoCharaCon? Avatar, float Angle) MostAhead()
    {
        var (best, least, head, facing) = ((LumoCharaCon?)null, WidestAngle, HeadOf(_own), Ahead() - HeadOf(_own));
        foreach (var avatar in _near)
        {
            if (avatar.assetController.OrNull()?.GetFinishLoad() != true) continue;
            var angle = Maths.Angle(HeadOf(avatar) - head, facing);
            if (angle < least && Sees(avatar)) (best, least) = (avatar, angle);
        }

        return (best, least);
    }

    /// <summary>Nothing and nobody stands between the two heads.</summary>
    bool Sees(LumoCharaCon avatar)
    {
        var (from, to) = (HeadOf(_own), HeadOf(avatar));
        var count = Phys.Rays(from, to - from, SightLength * Vector3.Distance(from, to), uint.MaxValue, _hits);
        foreach (var hit in _hits.AsSpan(0, count))
        {
            if (hit.Collider.Object != _own.Object) return hit.Collider.Object == avatar.Object;
        }

        return false;
    }
}
