using System.Reflection;

namespace InternalBus;

/// <summary>An entry of the main-thread queue.</summary>
public abstract class ActionBase : IDisposable
{
    /// <summary>Never throws: a failure goes to the log.</summary>
    public abstract void exec();

    public abstract void Dispose();
}

/// <summary>A callback with the arguments it is to be called with.</summary>
public sealed class ActionInfo<T>(T callback, object?[]? param) : ActionBase where T : Delegate
{
    public T? callback = callback;
    public object?[]? param = param;

    public override void exec()
    {
        try
        {
            if (callback is Action plain && param is null or []) plain();
            else callback?.DynamicInvoke(param);
        }
        catch (Exception e)
        {
            EngineLog.Exception(e is TargetInvocationException { InnerException: { } cause } ? cause : e);
        }
    }

    public override void Dispose() => (callback, param) = (null, null);
}
