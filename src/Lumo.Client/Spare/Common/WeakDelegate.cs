using System.Reflection;

namespace Utilities;

/// <summary>A callback that does not keep its target alive.</summary>
public class WeakDelegate(Delegate callback)
{
    readonly WeakReference targetRef = new(callback.Target), delegateRef = new(callback);
    readonly MethodInfo method = callback.Method;

    /// <summary>None once nobody else holds the callback.</summary>
    public Delegate? Dele => (Delegate?)delegateRef.Target;

    /// <summary>False when the target is gone or there never was one.</summary>
    public bool Invoke(params object?[] arguments)
    {
        if (targetRef.Target is not { } target) return false;
        method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
        return true;
    }
}
