using Lumo.App.Panel;
using static Lumo.ApiRequest;

namespace Lumo.NativeServices;

/// <summary>Stands in for the providers' own windows: the user picks or makes a test account of the backend.</summary>
sealed class LocalSignInPlugIn : IPlugIn
{
    const string Accounts = "/local/identities";

    SignInCallback? _callback;
    string? _name;

    public object? Call(string method, params object?[] arguments)
    {
        switch (method, arguments)
        {
            case ("getInstance", _):
                return this;
            case ("getSignInMethods", _):
                return "apple,google,facebook";
            case ("init", [SignInCallback callback]):
                _callback = callback;
                return null;
            case ("signInWithMethod", [string provider]):
                SignIn(provider).Forget();
                return null;
            case ("signOut", _):
                // Its tokens serve once, so there is no session to end.
                return null;
            default:
                throw new MissingMethodException(nameof(LocalSignInPlugIn), method);
        }
    }

    public object? Value(string field) => field == "accountName" ? _name : null;

    async Task<string?> ChooseAccount(string type)
    {
        var known = await Get(Accounts, ("type", type)).Local().AsRecord<List<LocalAccount>>();
        if (known.data == null || await UIDialogManager.Instance.AskForLocalAccount(known.data) is not { } chosen)
            return null;

        _name = chosen.name;
        return chosen.uid
            ?? (await Post(Accounts, ("type", type), ("name", chosen.name)).Local().AsRecord<LocalAccount>()).data?.uid;
    }

    static async Task<string?> TokenFor(string type, string uid) =>
        await Post($"{Accounts}/token", ("type", type), ("uid", uid)).Local().AsText() is { Ok: true } reply
            ? reply.data
            : null;

    /// <summary>However it ends, it answers once: the caller waits without limit.</summary>
    async Task SignIn(string provider)
    {
        string? uid = null, token = null;
        try
        {
            var type = provider.ToUpperInvariant();
            uid = await ChooseAccount(type);
            if (uid != null) token = await TokenFor(type, uid);
        }
        finally
        {
            _callback?.Invoke(token != null, provider, uid, token);
        }
    }
}
