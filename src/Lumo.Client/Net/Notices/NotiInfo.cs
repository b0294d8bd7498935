using System.Reflection;

namespace Lumo.App;

/// <summary>A method bound to a notice. It may take the notice, its body, or nothing.</summary>
/// <param name="notiType">Only notices of this type are handled; none takes all.</param>
public sealed class NotiInfo(MethodInfo method, object? notiType = null, int priority = 0)
{
    internal const BindingFlags Handlers =
        BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    readonly MethodInvoker _invoker = MethodInvoker.Create(method);
    readonly Type? _parameter = method.GetParameters().FirstOrDefault()?.ParameterType;

    public MethodInfo Method => method;

    public object? NotiType => notiType;

    /// <summary>Lower comes first.</summary>
    public int Priority => priority;

    internal bool Is(MethodInfo other, object? filter) =>
        method.MethodHandle == other.MethodHandle && Equals(notiType, filter);

    internal void Invoke(object target, Notification notification)
    {
        if (notiType != null && !notiType.Equals(notification.Type)) return;

        if (_parameter == null) _invoker.Invoke(target);
        else _invoker.Invoke(
            target, _parameter.IsAssignableTo(typeof(Notification)) ? notification : notification.Body);
    }
}
