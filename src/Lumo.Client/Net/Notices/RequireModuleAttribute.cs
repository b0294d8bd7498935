namespace Lumo.App;

/// <summary>Tells the reader which module this one builds on. Nothing is loaded because of it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RequireModuleAttribute(Type moduleType, bool subModule = false) : RequirementAttribute
{
    public Type ModuleType { get; } = Checked<BaseModule>(moduleType);

    public bool SubModule => subModule;
}
