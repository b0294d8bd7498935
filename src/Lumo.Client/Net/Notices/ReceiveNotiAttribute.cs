namespace Lumo.App;

/// <summary>The notice that starts a command, or that a method of a module, mediator or proxy handles.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method, AllowMultiple = true)]
public sealed class ReceiveNotiAttribute(string noti, object? type = null, int priority = 0) : Attribute
{
    public string Noti => noti;

    /// <inheritdoc cref="NotiInfo.NotiType"/>
    public object? Type => type;

    /// <inheritdoc cref="NotiInfo.Priority"/>
    public int Priority => priority;
}
