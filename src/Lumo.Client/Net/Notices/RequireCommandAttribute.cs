namespace Lumo.App;

/// <summary>A command that is registered while the module is loaded.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequireCommandAttribute(Type commandType, bool keepAlive = false) : RequirementAttribute
{
    public Type CommandType { get; } = Checked<BaseCommand>(commandType);

    public bool KeepAliveWhileModuleUnloaded => keepAlive;
}
