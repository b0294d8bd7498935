namespace Lumo.Engine;

/// <summary>Who moves in the animate phase.</summary>
static class MotionFrame
{
    /// <summary>Animators and clip players.</summary>
    public static Roster<Component> Players { get; } = new();

    public static void Animate() => Advance(Players);

    static void Advance(Roster<Component> parts)
    {
        foreach (var part in parts)
        {
            try
            {
                ((IFramePart)part).Advance(Clock.Delta);
            }
            catch (Exception e)
            {
                EngineLog.Exception(e, part);
            }
        }
    }
}
