namespace Lumo.Character;

/// <summary>
/// States by name, of which the first one registered is the first current one. Leaving a state may take several frames;
/// of what is asked for meanwhile the last wins.
/// </summary>
public class BaseStateMachine
{
    readonly Dictionary<string, BaseState> m_States = [];
    readonly List<string> m_EnterQueue = [];
    string m_CurState = "";

    /// <summary>
    /// A state was entered that somebody else had asked for than the one whose data it got. Ask again.
    /// </summary>
    public Action? Overtaken { get; set; }

    public void RegisterState(string stateName, BaseState state)
    {
        if (m_States.Count == 0) m_CurState = stateName;
        if (!m_States.TryAdd(stateName, state))
            DebugTool.Log(DebugTool.Format.warning, "RegisterState", stateName + " is already exist");
    }

    public BaseState GetCurrentState() => m_States[m_CurState];

    /// <param name="newState">The current one is only updated, if it allows that.</param>
    /// <param name="enterData">Handed through to the state.</param>
    /// <param name="waitTransition">False: the current state is left at once.</param>
    public void ChangeState(string newState, object? enterData, bool waitTransition)
    {
        if (!m_States.ContainsKey(newState))
        {
            DebugTool.Log(DebugTool.Format.error, "ChangeState Failed", "can't find state " + newState);
            return;
        }

        m_EnterQueue.Add(newState);
        if (m_EnterQueue.Count == 1) Change(newState, enterData, waitTransition).Forget();
        else if (!waitTransition) GetCurrentState().MustExit();
    }

    public string GetLog() => m_CurState;

    async Task Change(string newState, object? enterData, bool waitTransition)
    {
        try
        {
            var current = GetCurrentState();
            if (newState == m_CurState && current.allowEnterSelf)
            {
                current.UpdateState(enterData);
                return;
            }

            await current.ExitState(!waitTransition);
            m_CurState = m_EnterQueue[^1];
            GetCurrentState().EnterState(enterData);
        }
        finally
        {
            var wasOvertaken = m_EnterQueue.Count > 1;
            m_EnterQueue.Clear();
            if (wasOvertaken) Overtaken?.Invoke();
        }
    }
}
