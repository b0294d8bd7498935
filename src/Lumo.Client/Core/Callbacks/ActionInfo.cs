using System.Reflection;

namespace InternalBus;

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
