using System.Collections;

namespace Lumo.App.Tool;

public enum CoroutineState { Waiting, Running, Paused, Stop }

/// <summary>
/// Drives a routine by a state. Neither a pause nor a stop cuts a wait short; they hold back the next step.
/// </summary>
public class MyCoroutine
{
    public CoroutineState State;

    public IEnumerator Helper(IEnumerator? runner)
    {
        while (State != CoroutineState.Stop)
        {
            if (State != CoroutineState.Running) yield return null;
            else if (runner != null && runner.MoveNext()) yield return runner.Current;
            else State = CoroutineState.Stop;
        }
    }
}
