namespace Lumo.Server;

public enum Outcome
{
    /// <summary>The HTTP status in the value, 500 without one, and no sentence. On the world socket, code "800".</summary>
    Fail,

    /// <summary>The ordinary answer, after the milliseconds in the value (3000 without one) on the server's clock.</summary>
    Slow,

    /// <summary>An empty list; on the world socket, success and nothing else.</summary>
    Empty,

    /// <summary>A refusal with the code in the value, written as the route writes its own.</summary>
    Code,

    /// <summary>Status 200 with the value as its body; without a value, JSON that breaks off. On the world socket, the reply's payload.</summary>
    Body,

    /// <summary>The connection ends without an answer.</summary>
    Drop,

    /// <summary>No answer until the rule is removed; then the ordinary one.</summary>
    Hold,
}

/// <summary>Changes what happens to the requests for one target.</summary>
/// <param name="Target">A path of any host, the beginning of paths followed by "*", or a socket request such as "LOGIN_REQ".</param>
public sealed record Rule(string Target, Outcome Outcome, string Value = "")
{
    /// <summary>None: every method.</summary>
    public string? Method { get; init; }

    /// <summary>How many requests it meets before it is used up; 0 is without end.</summary>
    public int Times { get; init; }

    /// <summary>How many matching requests pass untouched first.</summary>
    public int Skip { get; init; }

    internal TimeSpan Delay => TimeSpan.FromMilliseconds(Value == "" ? 3000 : int.Parse(Value));

    internal bool Meets(string? method, string target) =>
        (Method == null || Method == method) && (Target.EndsWith('*') ? target.StartsWith(Target[..^1], StringComparison.Ordinal) : target == Target);
}
