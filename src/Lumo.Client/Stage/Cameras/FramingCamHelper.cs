namespace Lumo;

/// <summary>
/// A view from the front that grows with the avatar. The camera is aimed first, and then moved straight up and back, so
/// that its pitch never changes.
/// </summary>
public abstract class FramingCamHelper : CameraHelperBase
{
    /// <summary>Degrees downwards.</summary>
    protected const float FixedPitch = 7.624f;

    /// <summary>The distance from the target, and how far above it the camera aims.</summary>
    public float _defaultZValue, _defaultYValue;

    /// <summary>How far the picture is raised, and how far the camera steps back, after aiming.</summary>
    public float _defaultOffsetY = 0.81f, _defaultOffsetZ;

    protected float currentScale = 1, currentUpOffset, currentForwardOffset;

    bool _unmeasured;

    /// <summary>The height to frame; 0 while it is not known.</summary>
    protected virtual float FramedHeight => AvatarHeight;

    protected virtual float Pitch => FixedPitch;

    protected float Scale => currentScale * _inverseScale;

    /// <summary>The lift that brings the target back to the middle of the picture.</summary>
    protected float CentringLift => MathF.Tan(float.DegreesToRadians(Pitch)) * _cineCamera.FollowOffset.Z;

    public Vector3 GetCurrentOffset() => new(0, currentUpOffset, currentForwardOffset);

    public override void SetFieldOfView(float fov) => _cineCamera.Fov = fov;

    public override void ResetToEnter() => DoScale();

    public override void DoScale()
    {
        _unmeasured = FramedHeight <= 0;
        if (!_unmeasured) currentScale = FramedHeight / _standardHeight;
        _cineCamera.FollowOffset = _cineCamera.FollowOffset with { Z = _defaultZValue * Scale };
        _cineCamera.AimOffset = _cineCamera.AimOffset with { Y = _defaultYValue * Scale };
        (currentUpOffset, currentForwardOffset) = (_defaultOffsetY * Scale + CentringLift, _defaultOffsetZ);
        ApplyOffsets();
    }

    protected override void OnEnabled() => DoScale();

    protected override void OnFrame()
    {
        if (_unmeasured) DoScale();
    }

    protected void ApplyOffsets()
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(Pitch));
        var (up, back) = (currentUpOffset, currentForwardOffset * Scale);
        _cineCamera.ViewOffset = new(_cineCamera.ViewOffset.X, up * cos - back * sin, -up * sin - back * cos);
    }
}
