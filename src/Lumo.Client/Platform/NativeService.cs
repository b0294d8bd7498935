namespace Lumo.NativeServices;

/// <summary>
/// The front of a service of the platform. Behind it stands at most one provider, chosen once by the service's Init
/// from <see cref="NativeProviders"/>; until then, and in a build without one, every call is answered neutrally.
/// </summary>
public abstract class NativeService<TService, TProvider> : MonoSingleton<TService>
    where TService : Component where TProvider : class
{
    static NativeService() => Loop.OnReset(() => (provider, providerClass) = (null, ""));

    /// <summary>The full name of the provider's class; empty without one.</summary>
    public static string providerClass { get; private set; } = "";

    public bool HasProvider => provider != null;

    protected static TProvider? provider { get; private set; }

    /// <summary>The provider that is there, else the first of the build that is suitable.</summary>
    protected static TProvider? ChooseProvider(Func<TProvider, bool>? suits = null)
    {
        provider ??= NativeProviders.Create<TProvider>().FirstOrDefault(candidate => suits?.Invoke(candidate) ?? true);
        providerClass = provider?.GetType().FullName ?? "";
        return provider;
    }
}
