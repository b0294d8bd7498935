using System.Diagnostics.CodeAnalysis;

namespace Orvin.Foundation.Common;

/// <summary>Misuse of the library. Ordinary outcomes, such as a missing file, are results instead.</summary>
public class FrameworkException(string? message = null, Exception? innerException = null)
    : Exception(message, innerException)
{
    internal static void ThrowIf([DoesNotReturnIf(true)] bool condition, string message)
    {
        if (condition) throw new FrameworkException(message);
    }

    internal static void ThrowIfNull([NotNull] object? value, string message) => ThrowIf(value is null, message);

    internal static void ThrowIfEmpty([NotNull] string? text, string message) =>
        ThrowIf(string.IsNullOrEmpty(text), message);

    /// <summary>Unless the range lies inside an array of this size; safe against overflow.</summary>
    internal static void ThrowIfOutside(int start, int length, int size, string message) =>
        ThrowIf(start < 0 || length < 0 || length > size - start, message);
}
