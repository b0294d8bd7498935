namespace Lumo.NativeServices;

/// <summary>The providers that this build contains.</summary>
public static partial class NativeProviders
{
    static NativeProviders() => Loop.OnReset(() => Kinds = BuiltIn);

    /// <summary>The first one that derives from a service's provider base serves it.</summary>
    public static Type[] Kinds { get; set; } = BuiltIn;

    static Type[] BuiltIn =>
        [typeof(LumoAppsFlyer), typeof(LumoFirebasePushServiceProvider), typeof(LumoFirebaseSignInServiceProvider)];

    /// <summary>Each is made only when the enumeration reaches it.</summary>
    internal static IEnumerable<T> Create<T>() =>
        Kinds.Where(kind => kind.IsSubclassOf(typeof(T))).Select(kind => (T)Activator.CreateInstance(kind)!);
}
