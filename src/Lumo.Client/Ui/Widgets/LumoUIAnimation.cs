namespace Lumo;

public enum UIAnimationType { rotate, breath, blink, scale }

/// <summary>
/// The small looping effects of the interface: a spin, a breathing colour, a blink in three steps, a pulse.
/// </summary>
public class LumoUIAnimation : Component
{
    const float BreathTime = 0.8f;

    public UIAnimationType type;

    /// <summary>Blinks when enabled again; stops spinning and breathing when disabled.</summary>
    public bool autoStart = true;

    /// <summary>The object goes after its last blink.</summary>
    public bool destroyAfterFinish;

    /// <summary>Degrees a frame; negative is clockwise.</summary>
    public float rotateSpeed = -10;

    public Image? breathImage;
    public Color breathColor1, breathColor2;
    public Graphic? blinkGraphic;

    /// <summary>Below 1: without end.</summary>
    public int blinkTimes;

    public float blinkStartScale, blinkDefaultScale, blinkEndScale;
    public Color blinkStartColor, blinkDefaultColor, blinkEndColor;
    public float blinkFirstStep, blinkSecondStep, blinkThirdStep;
    public RectNode? scaleRectTransform;
    public float minScalePercent = 0.8f;

    /// <summary>The pulse also hops, by <see cref="moveYAmount"/>.</summary>
    public bool moveTransform;

    public float moveYAmount;

    /// <summary>Up while shrinking, instead of while growing.</summary>
    public bool invertCurveForMove = true;

    Curve? _animationCurve;
    Tween? _breathStep, _blinkScale, _blinkColor;
    bool _rotate, _breath, _mayBlink, _blinking;
    int _blinkRunTime;

    public static float Remap(float from, float fromMin, float fromMax, float toMin, float toMax) =>
        (from - fromMin) / (fromMax - fromMin) * (toMax - toMin) + toMin;

    public void StartRotate() => _rotate = true;

    public void StopRotate() => _rotate = false;

    public void StartBreath()
    {
        if (breathImage == null) return;
        breathImage.Object.Active = true;
        _breath = true;
        Breathe(toSecond: true);
    }

    /// <param name="now">Hides the image; otherwise it ends its step and fades to white.</param>
    public void StopBreath(bool now)
    {
        _breath = false;
        if (now && breathImage != null) breathImage.Object.Active = false;
    }

    /// <summary>Does nothing before the object has been shown.</summary>
    public void StartBlink()
    {
        if (!_mayBlink || blinkGraphic == null) return;
        StopBlink(now: false);
        if (blinkTimes >= 1 && _blinkRunTime >= blinkTimes)
        {
            _blinkRunTime = 0;
            if (destroyAfterFinish) Destroy(Object);
            return;
        }

        _blinking = true;
        blinkGraphic.Node.LocalScale = Flat(blinkStartScale);
        blinkGraphic.Color = blinkStartColor;
        BlinkStep(blinkDefaultScale, blinkDefaultColor, blinkFirstStep, Hold);

        void Hold() => BlinkStep(blinkDefaultScale, blinkDefaultColor, blinkSecondStep, Fade);

        void Fade() => BlinkStep(blinkEndScale, blinkEndColor, blinkThirdStep, () =>
        {
            _blinkRunTime++;
            StartBlink();
        });
    }

    /// <param name="now">Jumps to the end of the running step first.</param>
    public void StopBlink(bool now)
    {
        _blinking = false;
        foreach (var tween in (ReadOnlySpan<Tween?>)[_blinkColor, _blinkScale])
        {
            if (now && tween is { Active: true }) tween.Complete();
            else tween?.Kill();
        }
    }

    public void SetCurve() =>
        _animationCurve =
            new Curve(Key(0, 1), Key(0.5f, minScalePercent), Key(0.65f, minScalePercent), Key(1.15f, 1), Key(1.3f, 1))
            {
                Before = Wrap.Loop,
                After = Wrap.Loop
            };

    /// <summary>All pulses read the same clock, so they beat together.</summary>
    public void AnimateScale()
    {
        if (scaleRectTransform == null || _animationCurve == null) return;
        var scale = _animationCurve.At((float)Clock.Real);
        scaleRectTransform.LocalScale = new Vector3(scale);
        if (!moveTransform || minScalePercent >= 1) return;

        var grown = Remap(scale, minScalePercent, 1, 0, 1);
        scaleRectTransform.LocalPosition =
            scaleRectTransform.LocalPosition with { Y = moveYAmount * (invertCurveForMove ? 1 - grown : grown) };
    }

    protected override void OnEnabled()
    {
        switch (type)
        {
            case UIAnimationType.rotate:
                StartRotate();
                break;
            case UIAnimationType.breath:
                StartBreath();
                break;
            case UIAnimationType.blink:
                if (autoStart) StartBlink();
                _mayBlink = true;
                break;
            case UIAnimationType.scale:
                SetCurve();
                break;
        }
    }

    protected override void OnDisabled()
    {
        if (autoStart) _rotate = _breath = false;
    }

    protected override void OnFrame()
    {
        if (type == UIAnimationType.scale) AnimateScale();
        else if (_rotate)
            Node.LocalRotation =
                Quaternion.Normalize(Node.LocalRotation * Maths.FromAngles(new Vector3(0, 0, rotateSpeed)));
    }

    static CurveKey Key(float time, float value) => new(time, value, 0, 0);

    static Vector3 Flat(float scale) => new(scale, scale, 1);

    void Breathe(bool toSecond)
    {
        _breathStep?.Kill();
        _breathStep = breathImage!.ColorTo(!_breath ? Color.White : toSecond ? breathColor2 : breathColor1, BreathTime);
        if (_breath) _breathStep.OnDone(() => Breathe(!toSecond));
    }

    // The colour's tween comes first, so that it has ended when the scale's starts the next step.
    void BlinkStep(float scale, Color color, float seconds, Action next)
    {
        _blinkColor = blinkGraphic!.ColorTo(color, seconds);
        _blinkScale = blinkGraphic!.Node.ScaleTo(Flat(scale), seconds).OnDone(() =>
        {
            if (_blinking) next();
        });
    }
}
