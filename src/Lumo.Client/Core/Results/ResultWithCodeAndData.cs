namespace Lumo.App.Data;

/// <summary>How a request to a server ended. Failures come back this way, never as exceptions.</summary>
public class ResultWithCodeAndData<T>
{
    /// <summary>
    /// Set by envelope replies and account operations only: <see cref="Ok"/> is the test that holds for all.
    /// </summary>
    public bool success;

    public string? code;

    public T? data;

    /// <summary>For the user, when it failed.</summary>
    public string? error;

    /// <summary>The application server accepted the request.</summary>
    public bool Ok => code == LumoNetCode.HTTPOK;

    /// <summary>The state of a world request that has not been answered.</summary>
    public void InitNetResult() =>
        (success, code, error) = (false, LumoNetCode.Default, LumoNetError.ConnectionUnstable);

    /// <summary>The server has said no. After any other failure the same may be tried again.</summary>
    public bool IsRefused => code is "401" or ['A', ..];

    public override string ToString() => $"result code: {code}, result error: {error}, result data: {data}";
}
