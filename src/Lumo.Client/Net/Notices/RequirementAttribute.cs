namespace Lumo.App;

/// <summary>Names a class that the declaring one needs.</summary>
public abstract class RequirementAttribute : Attribute
{
    protected static Type Checked<TBase>(Type type) => type.IsSubclassOf(typeof(TBase))
        ? type
        : throw new ArgumentException($"{type.Name} is not subclass of {typeof(TBase).Name}.");
}
