namespace Lumo.Server.Http;

/// <summary>How a route's answer is written.</summary>
public enum ReplyKind
{
    /// <summary>Bare JSON.</summary>
    Json,

    /// <summary>A bare number, "true" or "false".</summary>
    Number,

    /// <summary>Bare text.</summary>
    Text,

    /// <summary>Only status 200 and the headers count.</summary>
    Status,

    /// <summary>
    /// JSON inside {code, desc, data}. Refusals come in the envelope too; all other kinds refuse by status 400 and
    /// headers.
    /// </summary>
    Envelope,
}

public enum Access
{
    SignedIn,
    Open,
    Operator,

    /// <summary>Programs of this machine that send "lumo-local: 1".</summary>
    Local,

    /// <summary>Anything on this machine, a browser too.</summary>
    Loopback,
}

public sealed record Route(string Method, string Path, ReplyKind Kind, Access Access = Access.SignedIn);
