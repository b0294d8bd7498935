using System.Collections;

namespace Lumo.App.Tool;

/// <summary>A routine that its owner can pause, resume, stop and take up again.</summary>
public class CoroutineController(Component owner, IEnumerator? runner)
{
    readonly MyCoroutine _myCoroutine = new();
    Routine? _driver;

    public CoroutineState State => _myCoroutine.State;

    /// <summary>
    /// Runs the first step inside the call. An earlier driver goes on; <see cref="Restart"/> replaces it.
    /// </summary>
    public void Start()
    {
        _myCoroutine.State = CoroutineState.Running;
        _driver = owner.Run(_myCoroutine.Helper(runner));
    }

    public void Paused() => _myCoroutine.State = CoroutineState.Paused;

    public void Resume()
    {
        if (State == CoroutineState.Paused) _myCoroutine.State = CoroutineState.Running;
    }

    public void Stop() => _myCoroutine.State = CoroutineState.Stop;

    /// <summary>Abandons the present wait and goes on with the next step at once; the routine is not rewound.</summary>
    public void Restart()
    {
        _driver?.Stop();
        Start();
    }
}
