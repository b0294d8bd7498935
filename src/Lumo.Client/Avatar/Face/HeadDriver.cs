namespace Lumo.Character;

/// <summary>Lets the upper body follow a captured head, by the avatar's look-at and chain solvers.</summary>
public class HeadDriver : Component
{
    public Node? lookAtTarget, ccdTarget;

    LookAtSolver? _ikLookAt;
    CcdSolver? _ccdIK;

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

        _ikLookAt = avatar.Get<LookAtSolver>();
        if (_ikLookAt != null) (_ikLookAt.Target, _ikLookAt.Enabled) = (lookAtTarget, true);
    }

    public void StopLookAtIK() => _ikLookAt.OrNull()?.Enabled = false;

    public bool IsLookAtIKStarted() => _ikLookAt != null && _ikLookAt.Enabled;

    public void StartCCDIK()
    {
        if (_ccdIK == null)
        {
            _ccdIK = InParents<CcdSolver>(inactive: true);
            _ccdIK.OrNull()?.Target = ccdTarget;
        }

        if (_ccdIK == null) EngineLog.Error("CCD IK not found.", this);
        else _ccdIK.Enabled = true;
    }

    public void StopCCDIK() => _ccdIK.OrNull()?.Enabled = false;

    public bool isCCDIKStarted() => _ccdIK != null && _ccdIK.Enabled;
}
