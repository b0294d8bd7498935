using System.Reflection;

namespace Utilities;

/// <summary>A callback that does not keep its target alive.</summary>
public class WeakDelegate(Delegate callback)
{
    readonly WeakReference _targetRef = new(callback.Target), _delegateRef = new(callback);
    readonly MethodInfo _method = callback.Method;

    /// <summary>None once nobody else holds the callback.</summary>
    public Delegate? Dele => (Delegate?)_delegateRef.Target;

    /// <summary>False when the target is gone or there never was one.</summary>
    public bool Invoke(params object?[] arguments)
    {
        if (_targetRef.Target is not { } target) return false;
        _method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
        return true;
    }
}
