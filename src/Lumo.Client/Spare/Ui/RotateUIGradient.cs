namespace Lumo;

/// <summary>Lets the gradient of its object drift from one random angle to the next.</summary>
public class RotateUIGradient : Component
{
    /// <summary>Frames to each new angle.</summary>
    public int StepsToAngle = 100;

    [Stored] Vector2 _minMaxRandomAngle = new(32, 152);
    GradientEffect? _uIGradient;
    float _targetAngle, _step;

    protected override void OnCreated()
    {
        _uIGradient = Get<GradientEffect>();
        if (_uIGradient != null) _targetAngle = _uIGradient.Angle;
    }

    protected override void OnFrame()
    {
        if (_uIGradient == null) return;
        if (MathF.Abs(_uIGradient.Angle - _targetAngle) < 0.1f)
        {
            _targetAngle = Maths.Lerp(_minMaxRandomAngle.X, _minMaxRandomAngle.Y, Random.Shared.NextSingle());
            _step = (_targetAngle - _uIGradient.Angle) / Math.Max(StepsToAngle, 1);
        }
        _uIGradient.Angle += _step;
    }
}
