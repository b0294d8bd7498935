namespace Lumo.Engine;

// Closing the window.
public static partial class Loop
{
    const double FinishSeconds = 5, DoubleClickSeconds = 1;

    static int _unfinished;
    static bool _closing;
    static double _closedAt;

    /// <summary>Asks the user about what a closed window would lose; false keeps it open.</summary>
    public static Func<Task<bool>>? MayClose { get; set; }

    /// <summary>For what the user has confirmed: a window closed meanwhile goes once it has ended.</summary>
    public static async Task<T> Finish<T>(Task<T> work)
    {
        _unfinished++;
        try
        {
            return await work;
        }
        finally
        {
            _unfinished--;
        }
    }

    /// <summary>The user closes the window. Who does so again before it has gone does not want to wait.</summary>
    public static void Close()
    {
        if (!_closing) QuitInOrder().Forget();
        else if (Clock.Real >= _closedAt + DoubleClickSeconds) Quit();
    }

    static async Task QuitInOrder()
    {
        _closing = true;
        _closedAt = Clock.Real;
        var end = _closedAt + FinishSeconds;
        await Wait.Until(() => _unfinished == 0 || Clock.Real >= end);
        if (MayClose == null || await MayClose()) Quit();
        else _closing = false;
    }
}
