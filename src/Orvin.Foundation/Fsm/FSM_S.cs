/*
 * Reports the changes of a value-state machine as events, which FSMBase triggers through the three
 * overrides. The exit event comes while CurrentState is still the old state, the enter event once
 * it is the new one. The constructor enters the start state before anyone can subscribe, so that
 * entry reaches no subscriber; destruction does raise a last exit event.
 */
namespace Orvin.Foundation.FSM;

public delegate void OnStateHandler<T>(T state);

public delegate void OnStateUpdateHandler<T>(T state, float deltaTime);

public interface IStateObservable<T> : IStateOwner<T>
{
    event OnStateHandler<T>? OnEnterStateEvent;

    event OnStateHandler<T>? OnExitStateEvent;

    event OnStateUpdateHandler<T>? OnUpdateStateEvent;
}

/// <summary>A machine whose states are plain values; it reports to subscribers.</summary>
public class FSM_S<T>(T startState) : FSMBase<T>(startState), IStateObservable<T>
{
    public event OnStateHandler<T>? OnEnterStateEvent;

    public event OnStateHandler<T>? OnExitStateEvent;

    public event OnStateUpdateHandler<T>? OnUpdateStateEvent;

    protected override void OnEnterState(T state) => OnEnterStateEvent?.Invoke(state);

    protected override void OnExitState(T state) => OnExitStateEvent?.Invoke(state);

    protected override void OnUpdateState(T state, float deltaTime) => OnUpdateStateEvent?.Invoke(state, deltaTime);
}
