namespace Lumo.App;

/// <summary>The data unit of a proxy, shared with the other proxies of the facade that name it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class RequireDUAttribute(Type duType) : RequirementAttribute
{
    public Type DUType { get; } = Checked<BaseDataUnit>(duType);
}
