namespace Lumo;

/// <summary>
/// The second half of a double click falls on what the first has changed, and must not ask whether to take it back.
/// </summary>
static class DoubleClick
{
    const float Seconds = 0.3f;

    static double _changed = double.NegativeInfinity;

    static DoubleClick() => Loop.OnReset(Forget);

    public static bool IsUnderWay => Clock.Now - _changed < Seconds;

    /// <summary>A relation to somebody has just changed.</summary>
    public static void Note() => _changed = Clock.Now;

    static void Forget() => _changed = double.NegativeInfinity;
}
