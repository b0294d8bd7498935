using System.Diagnostics.CodeAnalysis;
using Google.Protobuf;

namespace Lumo.Protocol;

/// <summary>
/// One frame as it was read. <paramref name="Body"/> lies in the reader's buffer and is good until the next read.
/// </summary>
/// <param name="Length">
/// What the prefix said. From 2^31 on it reads as negative: such a frame has no body and never parses.
/// </param>
public readonly record struct Frame(int Length, ReadOnlyMemory<byte> Body)
{
    /// <summary>The message owns its bytes. A frame that does not parse leaves the ones after it readable.</summary>
    public bool TryParse<T>(MessageParser<T> parser, [NotNullWhen(true)] out T? message,
        [NotNullWhen(false)] out string? fault)
        where T : class, IMessage<T>
    {
        (message, fault) = (null, null);
        if (Length < 0)
        {
            fault = $"A frame gave its length as {Length}.";
            return false;
        }

        try
        {
            message = parser.ParseFrom(Body.Span);
            return true;
        }
        catch (InvalidProtocolBufferException failure)
        {
            fault = failure.Message;
            return false;
        }
    }
}
