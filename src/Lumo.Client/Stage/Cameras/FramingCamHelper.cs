namespace Lumo;

/// <summary>
/// A view from the front that grows with the avatar. The camera is aimed first, and then moved straight up and back, so
/// that its pitch never changes.
/// </summary>
public abstract class FramingCamHelper : CameraHelperBase
{
    /// <summary>Degrees downwards.</summary>
    protected const float FixedPitch = 7.624f;

    const float SheetSeconds = 0.3f;

    /// <summary>The distance from the target, and how far above it the camera aims.</summary>
    public float _defaultZValue, _defaultYValue;

    /// <summary>How far the picture is raised, and how far the camera steps back, after aiming.</summary>
    public float _defaultOffsetY = 0.81f, _defaultOffsetZ;

    protected float currentScale = 1, currentUpOffset, currentForwardOffset;

    /// <summary>How far the avatar stands left of the middle, beside a menu, in shares of the picture's width.</summary>
    public float _besideMenu;

    /// <summary>How far the camera sinks for each metre that it comes nearer: what is looked at stays in its place.</summary>
    public float _sinksByZoom;

    bool _unmeasured;

    /// <summary>The share of the height that a sheet covers, and how far it has come.</summary>
    float _sheet, _sheetUp;

    /// <summary>The height to frame; 0 while it is not known.</summary>
    protected virtual float FramedHeight => AvatarHeight;

    protected virtual float Pitch => FixedPitch;

    protected float Scale => currentScale * _inverseScale;

    /// <summary>The lift that brings the target back to the middle of the picture.</summary>
    protected float CentringLift => MathF.Tan(float.DegreesToRadians(Pitch)) * _cineCamera.FollowOffset.Z;

    public Vector3 GetCurrentOffset() => new(0, currentUpOffset, currentForwardOffset);

    /// <summary>All that the picture shows moves above a sheet, which takes the place of the menu.</summary>
    /// <param name="sheet">The share of the picture's height that it covers; 0 when it goes.</param>
    public void StandAbove(float sheet)
    {
        if (sheet > 0) _sheet = sheet;
        Tween.To(() => _sheetUp, share =>
        {
            _sheetUp = share;
            ApplyOffsets();
        }, sheet > 0 ? 1 : 0, SheetSeconds, this).With(Ease.OutQuad);
    }

    public override void SetFieldOfView(float fov) => _cineCamera.Fov = fov;

    public override void ResetToEnter() => DoScale();

    public override void DoScale()
    {
        (_unmeasured, _sheetUp) = (FramedHeight <= 0, 0);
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
        var (back, covered) = (currentForwardOffset * Scale, _sheet * _sheetUp);
        var up = currentUpOffset + (back - _defaultOffsetZ * Scale) * _sinksByZoom;
        var further = (_cineCamera.FollowOffset.Z + back) / cos * covered / (1 - covered);
        _cineCamera.ViewOffset = new(0, up * cos - back * sin, -up * sin - back * cos - further);
        _cineCamera.Shift = new(-_besideMenu * (1 - _sheetUp), covered / 2);
    }
}
