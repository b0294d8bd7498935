namespace Lumo.Engine;

/// <summary>What the engine moves between the hooks of a frame.</summary>
static class MotionFrame
{
    /// <summary>Timeline players, animators and clip players.</summary>
    public static Roster<Component> Players { get; } = new();

    public static Roster<Component> Agents { get; } = new();

    public static Roster<Component> Solvers { get; } = new();

    /// <summary>Target groups, then camera brains.</summary>
    public static Roster<Component> Viewers { get; } = new();

    public static void Walk() => Advance(Agents);

    public static void Animate()
    {
        PoseSolver.UndoAll();
        Advance(Players);
    }

    public static void Solve()
    {
        foreach (var solver in Solvers) ((PoseSolver)solver).Prepare();
        Advance(Solvers);
    }

    public static void View() => Advance(Viewers);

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
