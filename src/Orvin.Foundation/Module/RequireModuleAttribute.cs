namespace Orvin.Foundation.Module;

/// <summary>The named module is complete before the marked one is built.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequireModuleAttribute(Type requiredModuleType) : Attribute
{
    public Type RequiredModuleType { get; } = requiredModuleType;
}
