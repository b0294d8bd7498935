namespace Lumo.Server;

/// <summary>Changes what happens to the requests for one target.</summary>
/// <param name="Target">
/// A path of any host, the beginning of paths followed by "*", or a socket request such as "LOGIN_REQ".
/// </param>
public sealed record Rule(string Target, Outcome Outcome, string Value = "")
{
    const int UsualDelay = 3000;

    /// <summary>None: every method.</summary>
    public string? Method { get; init; }

    /// <summary>How many requests it meets before it is used up; 0 is without end.</summary>
    public int Times { get; init; }

    /// <summary>How many matching requests pass untouched first.</summary>
    public int Skip { get; init; }

    internal TimeSpan Delay => TimeSpan.FromMilliseconds(Value == "" ? UsualDelay : int.Parse(Value));

    internal bool Meets(string? method, string target)
    {
        if (Method != null && Method != method) return false;
        return Target.EndsWith('*') ? target.StartsWith(Target[..^1], StringComparison.Ordinal) : target == Target;
    }
}
