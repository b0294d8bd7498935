namespace Lumo.Character;

/// <summary>An accessory that trails a point of the body.</summary>
public class CharacterExternalAccessoryAssetInfo : CharacterAssetInfoBase
{
    const float SnapDistance = 0.003f, LeastDamping = 0.01f, FramesPerDamping = 30;

    public string? FollowBodyTransform;

    /// <summary>Its goal, in the space of what it follows.</summary>
    public Vector3 Offset;

    public bool FollowRotation, FollowScale;
    public bool DampingFollow;
    public float Damping = 1;

    /// <summary>None: its parent.</summary>
    public Node? FollowTransform;

    Vector3 _lastPosition;

    public void SetFollowTransform(Node? transform) => FollowTransform = transform;

    protected override void OnStarted() => _lastPosition = Node.Position;

    protected override void OnLate()
    {
        var target = (FollowTransform.OrNull() ?? Node.Parent).OrNull()?.PointToWorld(Offset) ?? _lastPosition;
        var way = target - _lastPosition;
        var eases = DampingFollow && Damping > LeastDamping && way.Length() >= SnapDistance;
        Node.Position = _lastPosition = eases ? _lastPosition + way / Math.Max(Damping * FramesPerDamping, 1) : target;
    }
}
