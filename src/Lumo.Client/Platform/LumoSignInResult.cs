namespace Lumo.NativeServices;

public enum LumoSignInResultValue { Success, Failed }

public class LumoSignInResult
{
    public LumoSignInResultValue result;

    /// <summary>The token is a secret: it never goes to the log.</summary>
    public string method = "", uniqueId = "", token = "";

    public string message = "", extra = "";

    /// <summary>What the provider calls the person; empty when it doesn't say.</summary>
    public string name = "";
}
