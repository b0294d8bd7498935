namespace Lumo.Server;

public enum Outcome
{
    /// <summary>
    /// The HTTP status in the value, 500 without one, and no sentence. On the world socket, code "800".
    /// </summary>
    Fail,

    /// <summary>
    /// The ordinary answer, after the milliseconds in the value (3000 without one) on the server's clock.
    /// </summary>
    Slow,

    /// <summary>An empty list; on the world socket, success and nothing else.</summary>
    Empty,

    /// <summary>A refusal with the code in the value, written as the route writes its own.</summary>
    Code,

    /// <summary>
    /// Status 200 with the value as its body; without a value, JSON that breaks off. On the world socket, the reply's
    /// payload.
    /// </summary>
    Body,

    /// <summary>The connection ends without an answer.</summary>
    Drop,

    /// <summary>What was asked is done, but the connection ends without the answer.</summary>
    Lose,

    /// <summary>The request arrives a second time, as over a bad line. The world socket has no such lines.</summary>
    Twice,

    /// <summary>No answer until the rule is removed; then the ordinary one.</summary>
    Hold,
}
