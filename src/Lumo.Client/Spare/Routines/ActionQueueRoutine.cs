using System.Collections;

namespace Utilities;

/// <summary>
/// A routine that runs one queued action a step, and waits for more until a subclass says that it is done.
/// </summary>
public class ActionQueueRoutine : IEnumerator
{
    /// <summary>How many steps in a row <see cref="DoSync"/> gives the hook to bring work or an end.</summary>
    const int MostIdleSteps = 10_000;

    protected readonly Queue<Action> routines = [];
    int _idleSteps;

    public bool isDone { get; protected set; }

    /// <summary>The number of actions still queued.</summary>
    public virtual object Current => routines.Count;

    public virtual bool MoveNext()
    {
        OnStep();
        if (isDone) return false;
        _idleSteps = routines.TryDequeue(out var action) ? 0 : _idleSteps + 1;
        action?.Invoke();
        return !isDone;
    }

    public virtual void Reset() => routines.Clear();

    /// <summary>Runs to the end inside the call. It is an error when nothing is left that could end it.</summary>
    public void DoSync()
    {
        _idleSteps = 0;
        while (MoveNext())
        {
            if (_idleSteps > MostIdleSteps)
            {
                throw new InvalidOperationException("The queue is empty and nothing ends the routine.");
            }
        }
    }

    /// <summary>Comes before every step.</summary>
    protected virtual void OnStep()
    {
    }
}
