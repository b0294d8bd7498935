namespace Orvin.Foundation.Core.DI;

/// <summary>One object for each type, found only under exactly the type it was bound as. Main thread only.</summary>
public static class DIContainer
{
    static readonly Dictionary<Type, object?> Instances = [];

    static DIContainer() => Loop.OnReset(Clear);

    public static void Bind<T>(T? instance) where T : class => Instances[typeof(T)] = instance;

    public static T? Get<T>() where T : class => (T?)Instances.GetValueOrDefault(typeof(T));

    public static void UnBind<T>() where T : class => Instances.Remove(typeof(T));

    public static void Clear() => Instances.Clear();
}
