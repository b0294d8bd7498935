using System.Buffers;
using Google.Protobuf;

namespace Lumo.Protocol;

/// <summary>Writes messages as the frames that <see cref="FrameReader"/> reads.</summary>
public static class FrameWriter
{
    /// <summary>What four bytes of prefix can say.</summary>
    public const int MaxLength = (1 << 28) - 1;

    /// <summary>What a client sends first on a new connection. It reads as an empty frame.</summary>
    public static ReadOnlySpan<byte> Probe => [0];

    /// <summary>Prefix and body leave in one write.</summary>
    public static void WriteFrame(this Stream stream, IMessage message)
    {
        var length = Measure(message);
        var size = CodedOutputStream.ComputeLengthSize(length) + length;
        var buffer = ArrayPool<byte>.Shared.Rent(size);
        try
        {
            Fill(buffer, message, length);
            stream.Write(buffer, 0, size);
            stream.Flush();
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(buffer);
        }
    }

    public static void WriteFrame(this IBufferWriter<byte> output, IMessage message)
    {
        var length = Measure(message);
        var size = CodedOutputStream.ComputeLengthSize(length) + length;
        Fill(output.GetSpan(size), message, length);
        output.Advance(size);
    }

    static int Measure(IMessage message)
    {
        var length = message.CalculateSize();
        if (length > MaxLength) throw new MalformedFrameException($"{length} bytes do not fit into a frame.");
        return length;
    }

    static void Fill(Span<byte> frame, IMessage message, int length)
    {
        var (at, rest) = (0, length);
        for (; rest >= 0x80; rest >>= 7)
        {
            frame[at++] = (byte)(rest | 0x80);
        }

        frame[at++] = (byte)rest;
        message.WriteTo(frame.Slice(at, length));
    }
}
