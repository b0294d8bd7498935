namespace Lumo.NativeServices;

/// <summary>The plug-in's one answer to a sign-in. It may come on any thread.</summary>
public delegate void SignInCallback(bool success, string? method, string? uid, string? accessToken);

/// <summary>Signs in through the platform's plug-in.</summary>
public class LumoFirebaseSignInServiceProvider : LumoSignInServiceProvider
{
    public const string PlugInClass = "com.orvin.lumofirebasesignin.LumoFirebaseSignInManager";

    const double PollSeconds = 0.1;

    IPlugIn? _managerObject;

    /// <summary>None while the answer is awaited.</summary>
    volatile LumoSignInResult? _signInResult;

    public override Task<bool> Init()
    {
        _managerObject = PlugIns.Find(PlugInClass)?.Call("getInstance") as IPlugIn;
        _managerObject?.Call("init", new SignInCallback(OnSignInCallback));
        return Task.FromResult(_managerObject != null);
    }

    public override string[]? GetSignInMethods() => (_managerObject?.Call("getSignInMethods") as string)?.Split(',');

    public override async Task<LumoSignInResult?> SignInWithMethod(string method)
    {
        if (_managerObject == null) return null;
        _signInResult = null;
        _managerObject.Call("signInWithMethod", method);
        while (_signInResult == null) await Wait.Seconds(PollSeconds);
        return _signInResult;
    }

    public override void SignOut() => _managerObject?.Call("signOut");

    void OnSignInCallback(bool success, string? method, string? uid, string? accessToken) => _signInResult = new()
    {
        result = success ? LumoSignInResultValue.Success : LumoSignInResultValue.Failed,
        method = method ?? "",
        uniqueId = uid ?? "",
        token = accessToken ?? "",
        name = _managerObject?.Value("accountName") as string ?? "",
    };
}
