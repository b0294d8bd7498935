namespace InternalBus;

/// <summary>An entry of the main-thread queue.</summary>
public abstract class ActionBase : IDisposable
{
    /// <summary>Never throws: a failure goes to the log.</summary>
    public abstract void exec();

    public abstract void Dispose();
}
