using System.Diagnostics.CodeAnalysis;

namespace DBC;

public class DesignByContractException(string? message = null, Exception? inner = null) : Exception(message, inner);

public class PreconditionException(string? message = null, Exception? inner = null)
    : DesignByContractException(message, inner);

public class PostconditionException(string? message = null, Exception? inner = null)
    : DesignByContractException(message, inner);

public class InvariantException(string? message = null, Exception? inner = null)
    : DesignByContractException(message, inner);

public class AssertionException(string? message = null, Exception? inner = null)
    : DesignByContractException(message, inner);

/// <summary>Design by contract: every kind of check has an exception of its own.</summary>
public static class Check
{
    /// <summary>Kept for callers; the checks always throw.</summary>
    public static bool UseAssertions { get; set; }

    public static void Require(
        [DoesNotReturnIf(false)] bool condition, string message = "Precondition failed.", Exception? inner = null)
    {
        if (!condition) throw new PreconditionException(message, inner);
    }

    public static void Ensure(
        [DoesNotReturnIf(false)] bool condition, string message = "Postcondition failed.", Exception? inner = null)
    {
        if (!condition) throw new PostconditionException(message, inner);
    }

    public static void Invariant(
        [DoesNotReturnIf(false)] bool condition, string message = "Invariant failed.", Exception? inner = null)
    {
        if (!condition) throw new InvariantException(message, inner);
    }

    public static void Assert(
        [DoesNotReturnIf(false)] bool condition, string message = "Assertion failed.", Exception? inner = null)
    {
        if (!condition) throw new AssertionException(message, inner);
    }
}
