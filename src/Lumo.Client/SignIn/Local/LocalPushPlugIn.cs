namespace Lumo.NativeServices;

/// <summary>Stands in for a push service: ready at once, with a random token that this installation keeps.</summary>
sealed class LocalPushPlugIn : IPlugIn
{
    const string TokenKey = "pushDeviceToken";

    public object? Call(string method, params object?[] arguments) => method switch
    {
        "getInstance" => this,
        "init" => null,
        "getInitialized" => true,
        "getDeviceToken" => DeviceToken(),
        _ => throw new MissingMethodException(nameof(LocalPushPlugIn), method),
    };

    public object? Value(string field) => null;

    static string DeviceToken()
    {
        if (!Prefs.Has(TokenKey)) Prefs.Set(TokenKey, $"{Guid.NewGuid():N}");
        return Prefs.Text(TokenKey);
    }
}
