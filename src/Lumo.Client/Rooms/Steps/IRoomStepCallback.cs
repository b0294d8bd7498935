namespace Lumo.App;

/// <summary>A step's panel, as its room asks it. It registers itself when it is loaded.</summary>
public interface IRoomStepCallback
{
    /// <summary>The step begins again, for example under another leader.</summary>
    void OnRestart()
    {
    }

    /// <summary>Ends the panel's work before the room leaves the step.</summary>
    Task PrepareExit() => Task.CompletedTask;

    /// <summary>Whether the panel lets the room return to its first step.</summary>
    bool OnLoopRoom();

    void OnDisconnect()
    {
    }
}
