namespace Lumo.Character;

public enum StateStatus { Entering, Staying, Exiting, Exit }

/// <summary>One state of a machine, which may have states of its own.</summary>
public class BaseState : BaseStateMachine
{
    public StateStatus status { get; private set; } = StateStatus.Exit;

    /// <summary>Asked for again, it is updated instead of being left and entered anew.</summary>
    public bool allowEnterSelf { get; init; } = true;

    public void EnterState(object? enterData)
    {
        status = StateStatus.Entering;
        DoEnter(enterData);
        status = StateStatus.Staying;
    }

    public void UpdateState(object? enterData) => DoUpdate(enterData);

    public async Task ExitState(bool exitImmediate)
    {
        status = StateStatus.Exiting;
        await DoExit(exitImmediate);
        status = StateStatus.Exit;
    }

    /// <summary>An exit that waits for something must end now.</summary>
    public virtual void MustExit()
    {
    }

    protected virtual void DoEnter(object? enterData)
    {
    }

    protected virtual void DoUpdate(object? enterData)
    {
    }

    protected virtual Task DoExit(bool exitImmediate) => Task.CompletedTask;
}
