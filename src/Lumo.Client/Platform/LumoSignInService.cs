namespace Lumo.NativeServices;

/// <summary>Signing in with the account of another provider.</summary>
public class LumoSignInService : NativeService<LumoSignInService, LumoSignInServiceProvider>
{
    public Task<bool> Init()
    {
        ChooseProvider();
        EngineLog.Info($"[LumoSignInService] providerClass = {providerClass}");
        return provider?.Init() ?? Task.FromResult(false);
    }

    public string[]? GetSignInMethods() => provider?.GetSignInMethods();

    /// <summary>Lasts as long as the user takes. No result without a provider.</summary>
    public Task<LumoSignInResult?> SignInWithMethod(string method) =>
        provider?.SignInWithMethod(method) ?? Task.FromResult<LumoSignInResult?>(null);

    public void SignOut() => provider?.SignOut();
}

public class LumoSignInServiceProvider
{
    public virtual Task<bool> Init() => Task.FromResult(false);

    public virtual string[]? GetSignInMethods() => null;

    public virtual Task<LumoSignInResult?> SignInWithMethod(string method) => Task.FromResult<LumoSignInResult?>(null);

    public virtual void SignOut()
    {
    }
}
