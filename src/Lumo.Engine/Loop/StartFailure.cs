namespace Lumo.Engine;

/// <summary>
/// The program cannot run on this machine as it is. The message is meant for the user and says what to do.
/// </summary>
public sealed class StartFailure(string message, Exception? cause = null) : Exception(message, cause);
