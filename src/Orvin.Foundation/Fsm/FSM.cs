namespace Orvin.Foundation.FSM;

/// <summary>A machine whose states are objects with behaviour of their own; a missing state is skipped.</summary>
public class FSM<T>(T startState) : FSMBase<T>(startState) where T : IState?
{
    protected override void OnEnterState(T state) => state?.OnEnter();

    protected override void OnExitState(T state) => state?.OnExit();

    protected override void OnUpdateState(T state, float deltaTime) => state?.OnUpdate(deltaTime);
}
