namespace Lumo.NativeServices;

/// <summary>The plug-in's one answer to a sign-in. It may come on any thread.</summary>
public delegate void SignInCallback(bool success, string? method, string? uid, string? accessToken);

/// <summary>Signs in through the platform's plug-in.</summary>
public class LumoFirebaseSignInServiceProvider : LumoSignInServiceProvider
{
    public const string PlugInClass = "com.orvin.lumofirebasesignin.LumoFirebaseSignInManager";

    const double PollSeconds = 0.1;

    IPlugIn? managerObject;

    /// <summary>None while the answer is awaited.</summary>
    volatile LumoSignInResult? signInResult;

    public override Task<bool> Init()
    {
        managerObject = PlugIns.Find(PlugInClass)?.Call("getInstance") as IPlugIn;
        managerObject?.Call("init", new SignInCallback(OnSignInCallback));
        return Task.FromResult(managerObject != null);
    }

    public override string[]? GetSignInMethods() => (managerObject?.Call("getSignInMethods") as string)?.Split(',');

    public override async Task<LumoSignInResult?> SignInWithMethod(string method)
    {
        if (managerObject == null) return null;
        signInResult = null;
        managerObject.Call("signInWithMethod", method);
        while (signInResult == null) await Wait.Seconds(PollSeconds);
        return signInResult;
    }

    public override void SignOut() => managerObject?.Call("signOut");

    void OnSignInCallback(bool success, string? method, string? uid, string? accessToken) => signInResult = new()
    {
        result = success ? LumoSignInResultValue.Success : LumoSignInResultValue.Failed,
        method = method ?? "",
        uniqueId = uid ?? "",
        token = accessToken ?? "",
        name = managerObject?.Value("accountName") as string ?? "",
    };
}
