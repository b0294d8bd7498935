namespace Lumo.App.Data;

/// <summary>
/// The moments of an account's stay, for every feature that remembers something of the user. A feature registers once
/// in a process: in a static constructor, or in <see cref="ClientSetup"/> when it has to act before it is used.
/// </summary>
public static class Account
{
    static readonly List<Func<Task>> Entering = [], Leaving = [], SignedOut = [];
    static readonly List<Action> Entered = [], Disconnecting = [], Left = [];

    /// <summary>The account's data is there; it counts as signed in when this is done.</summary>
    public static void OnEntering(Func<Task> load) => Entering.Add(load);

    public static void OnEntered(Action start) => Entered.Add(start);

    /// <summary>Before a sign-out, still connected.</summary>
    public static void OnLeaving(Func<Task> leave) => Leaving.Add(leave);

    /// <summary>The connection of this sign-in has to end now.</summary>
    public static void OnDisconnecting(Action disconnect) => Disconnecting.Add(disconnect);

    /// <summary>The sign-in is gone, however it ended: forget what belongs to the user.</summary>
    public static void OnLeft(Action forget) => Left.Add(forget);

    /// <summary>After the user's own sign-out: make ready for whoever comes next.</summary>
    public static void OnSignedOut(Func<Task> tidy) => SignedOut.Add(tidy);

    internal static Task RaiseEntering() => All(Entering);

    internal static void RaiseEntered() => All(Entered);

    internal static Task RaiseLeaving() => All(Leaving);

    internal static void RaiseDisconnecting() => All(Disconnecting);

    internal static void RaiseLeft() => All(Left);

    internal static Task RaiseSignedOut() => All(SignedOut);

    static void All(List<Action> steps)
    {
        foreach (var step in steps) Loop.Guard(step);
    }

    /// <summary>One after the other. None can keep the others from their turn.</summary>
    static async Task All(List<Func<Task>> steps)
    {
        foreach (var step in steps)
        {
            try
            {
                await step();
            }
            catch (Exception e)
            {
                EngineLog.Exception(e);
            }
        }
    }
}
