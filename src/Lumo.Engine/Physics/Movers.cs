namespace Lumo.Engine;

/// <summary>What moves in fixed steps: platforms first, then motors.</summary>
static class Movers
{
    public static Roster<Mover> All { get; } = new();

    public static void BeginStep()
    {
        foreach (var mover in All)
        {
            if (mover.Moves) mover.Pose.BeginStep();
        }
    }

    public static void Step()
    {
        foreach (var mover in All)
        {
            if (!mover.Moves) continue;
            try
            {
                mover.Step(Clock.StepLength);
            }
            catch (Exception e)
            {
                EngineLog.Exception(e, mover);
            }

            mover.Pose.EndStep();
        }
    }

    public static void Show()
    {
        foreach (var mover in All)
        {
            if (mover.Moves) mover.Pose.Show(Clock.StepShare);
        }
    }
}
