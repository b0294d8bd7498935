namespace Lumo;

/// <summary>The states of a panel by their names. One of them runs at a time.</summary>
public class ProduceStateMachine : Component
{
    readonly Dictionary<string, ProduceState> _states = [];

    public ProduceState? curState { get; private set; }

    /// <summary>The first state of a name stays.</summary>
    public void RegisterState(string name, ProduceState state) => _states.TryAdd(name, state);

    public void UnRegisterState(string name) => _states.Remove(name);

    /// <summary>Begins the present one anew when it is named again. An unknown name changes nothing.</summary>
    public void ExChangeState(string name)
    {
        if (!_states.TryGetValue(name, out var next)) return;
        curState?.ExitState();
        next.EnterState();
        curState = next;
    }

    protected override void OnFrame() => curState?.Stating();
}
