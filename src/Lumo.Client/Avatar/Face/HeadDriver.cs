namespace Lumo.Character;

/// <summary>Lets the upper body follow a captured head, by the avatar's look-at and chain solvers.</summary>
public class HeadDriver : Component
{
    public Node? lookAtTarget, ccdTarget;

    LookAtSolver? ikLookAt;
    CcdSolver? ccdIK;

    public void StartLookAtIK()
    {
        var avatar = InParents<CharacterAssetController>(inactive: true);
        if (avatar == null || avatar.GetGrounder().OrNull()?.Solver == null)
        {
            EngineLog.Error("The full-body solver was not found.", this);
            return;
        }

        if (avatar.Get<Animator>() == null)
        {
            EngineLog.Error("The look-at solver needs an animator.", this);
            return;
        }

        ikLookAt = avatar.Get<LookAtSolver>();
        if (ikLookAt != null) (ikLookAt.Target, ikLookAt.Enabled) = (lookAtTarget, true);
    }

    public void StopLookAtIK() => ikLookAt.OrNull()?.Enabled = false;

    public bool IsLookAtIKStarted() => ikLookAt != null && ikLookAt.Enabled;

    public void StartCCDIK()
    {
        if (ccdIK == null)
        {
            ccdIK = InParents<CcdSolver>(inactive: true);
            ccdIK.OrNull()?.Target = ccdTarget;
        }

        if (ccdIK == null) EngineLog.Error("CCD IK not found.", this);
        else ccdIK.Enabled = true;
    }

    public void StopCCDIK() => ccdIK.OrNull()?.Enabled = false;

    public bool isCCDIKStarted() => ccdIK != null && ccdIK.Enabled;
}
