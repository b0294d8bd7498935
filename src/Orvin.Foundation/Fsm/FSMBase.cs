namespace Orvin.Foundation.FSM;

public interface IStateOwner<out T>
{
    T CurrentState { get; }
}

public interface IFSM<T> : IStateOwner<T>
{
    void ChangeState(T state);

    void UpdateState(float deltaTime);
}

/// <summary>
/// Holds one state. Every change is made, also to the same state; the start state is entered by the constructor.
/// </summary>
public abstract class FSMBase<T> : BaseObject, IFSM<T>
{
    protected FSMBase(T startState)
    {
        CurrentState = startState;
        OnEnterState(startState);
    }

    public T CurrentState { get; private set; }

    public virtual void ChangeState(T state)
    {
        OnExitState(CurrentState);
        CurrentState = state;
        OnEnterState(state);
    }

    public virtual void UpdateState(float deltaTime) => OnUpdateState(CurrentState, deltaTime);

    protected override void OnDestroy()
    {
        OnExitState(CurrentState);
        CurrentState = default!;
    }

    protected abstract void OnEnterState(T state);

    protected abstract void OnExitState(T state);

    protected abstract void OnUpdateState(T state, float deltaTime);
}
