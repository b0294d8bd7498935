namespace Lumo;

/// <summary>
/// What a camera measures of an avatar in the first pose of its motion, and not all the time: it goes down to who sits,
/// but does not bob with a dance. While one motion fades into the next, so does the value.
/// </summary>
sealed class FirstPose(Func<float> measure)
{
    AnimClip? _motion;
    float _before, _measured;
    float? _value;

    public float In(Animator animator)
    {
        if (animator.Shown().OrNull() is { } motion && _motion != motion)
        {
            animator.WhileBeginning(motion, () => _measured = measure());
            (_before, _motion) = (_value ?? _measured, motion);
        }

        var arrived = animator.Arrived();
        if (arrived >= 1) _before = _measured;
        _value = Maths.Lerp(_before, _measured, arrived);
        return _value.Value;
    }
}
