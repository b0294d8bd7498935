namespace Lumo.Character;

/// <summary>
/// States by name, of which the first one registered is the first current one. Leaving a state may take several frames;
/// of what is asked for meanwhile the last wins.
/// </summary>
public class BaseStateMachine
{
    readonly Dictionary<string, BaseState> _states = [];
    readonly List<string> _enterQueue = [];
    string _curState = "";

    /// <summary>
    /// A state was entered that somebody else had asked for than the one whose data it got. Ask again.
    /// </summary>
    public Action? Overtaken { get; set; }

    public void RegisterState(string stateName, BaseState state)
    {
        if (_states.Count == 0) _curState = stateName;
        if (!_states.TryAdd(stateName, state))
            DebugTool.Log(DebugTool.Format.warning, "RegisterState", stateName + " is already exist");
    }

    public BaseState GetCurrentState() => _states[_curState];

    /// <param name="newState">The current one is only updated, if it allows that.</param>
    /// <param name="enterData">Handed through to the state.</param>
    /// <param name="waitTransition">False: the current state is left at once.</param>
    public void ChangeState(string newState, object? enterData, bool waitTransition)
    {
        if (!_states.ContainsKey(newState))
        {
            DebugTool.Log(DebugTool.Format.error, "ChangeState Failed", "can't find state " + newState);
            return;
        }

        _enterQueue.Add(newState);
        if (_enterQueue.Count == 1) Change(newState, enterData, waitTransition).Forget();
        else if (!waitTransition) GetCurrentState().MustExit();
    }

    public string GetLog() => _curState;

    async Task Change(string newState, object? enterData, bool waitTransition)
    {
        try
        {
            var current = GetCurrentState();
            if (newState == _curState && current.allowEnterSelf)
            {
                current.UpdateState(enterData);
                return;
            }

            await current.ExitState(!waitTransition);
            _curState = _enterQueue[^1];
            GetCurrentState().EnterState(enterData);
        }
        finally
        {
            var wasOvertaken = _enterQueue.Count > 1;
            _enterQueue.Clear();
            if (wasOvertaken) Overtaken?.Invoke();
        }
    }
}
