namespace Lumo.Engine;

/// <summary>
/// Changes the pose after every late hook. What it changed is taken back before the next animation and when it is
/// disabled, so it leaves no trace, also on bones that no animator writes. Unseen and far bodies are skipped.
/// </summary>
public abstract class PoseSolver : Component, IFramePart
{
    static readonly Stack<PoseSolver> Solved = [];

    readonly List<Change> _changes = [];

    static PoseSolver() => Loop.OnReset(Solved.Clear);

    private protected PoseSolver()
    {
    }

    /// <summary>Goes on for figures that are far or unseen.</summary>
    private protected virtual bool SolvesFar => false;

    void IFramePart.Advance(float seconds)
    {
        if (!SolvesFar && InParents<CullGroup>() is var group && group && group.Level >= CullGroup.Far) return;
        Solved.Push(this);
        Solve(seconds);
    }

    /// <summary>The last one first, since several may have turned one bone.</summary>
    internal static void UndoAll()
    {
        while (Solved.TryPop(out var solver)) solver.Undo();
    }

    /// <summary>What somebody else has written meanwhile stays.</summary>
    internal void Undo()
    {
        for (var i = _changes.Count - 1; i >= 0; i--)
        {
            var (bone, moved, before, after) = _changes[i];
            if (moved && bone.LocalPosition == after.AsVector3()) bone.LocalPosition = before.AsVector3();
            if (!moved && bone.LocalRotation == after.AsQuaternion()) bone.LocalRotation = before.AsQuaternion();
        }

        _changes.Clear();
    }

    internal override void Entered() => MotionFrame.Solvers.Add(this);

    internal override void Left() => Undo();

    /// <summary>Gives a bone this rotation in the world.</summary>
    internal void Turn(Node bone, Quaternion rotation)
    {
        var before = bone.LocalRotation;
        bone.Rotation = rotation;
        _changes.Add(new Change(bone, Moved: false, before.AsVector4(), bone.LocalRotation.AsVector4()));
    }

    /// <summary>Turns a bone so that a point which it carries comes to lie towards a goal.</summary>
    private protected void Swing(Node bone, Vector3 point, Vector3 goal, float share = 1)
    {
        var swing = Maths.FromTo(point - bone.Position, goal - bone.Position);
        Turn(bone, Quaternion.Slerp(Quaternion.Identity, swing, share) * bone.Rotation);
    }

    private protected void Move(Node bone, Vector3 by)
    {
        var before = bone.LocalPosition;
        bone.Position += by;
        _changes.Add(new Change(bone, Moved: true, before.AsVector4(), bone.LocalPosition.AsVector4()));
    }

    /// <summary>Looks at others before the first one changes its pose.</summary>
    internal virtual void Prepare()
    {
    }

    private protected abstract void Solve(float seconds);

    readonly record struct Change(Node Bone, bool Moved, Vector4 Before, Vector4 After);
}
