/*
 * Checks how messages are framed on a byte stream: each one follows its own length, a base-128
 * varint with the low seven bits first. WriteFrame makes the bytes and FrameReader takes them
 * apart again, behind Trickle when they should arrive in small pieces and inside ReadAll when the
 * stream is broken. A body that does not parse costs one frame, while an unusable length ends the
 * reading.
 */
using System.Buffers;
using Com.Orvin.Protobuf.Common;
using Google.Protobuf;
using Lumo.Protocol;
using static Lumo.Server.Tests.Protocol.SchemaTests;

namespace Lumo.Server.Tests.Protocol;

public sealed class FrameTests
{
    /// <summary>
    /// A payload brings its key and its own length along: 125 + 1 + 1 = 127 still fits one length
    /// byte, 126 makes 128 and needs two. An empty payload isn't written at all, hence 0.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "00")]
    [InlineData(125, 127, "7F")]
    [InlineData(126, 128, "80 01")]
    [InlineData(297, 300, "AC 02")]
    [InlineData(16380, 16383, "FF 7F")]
    [InlineData(16381, 16384, "80 80 01")]
    public void The_length_comes_first(int payload, int length, string prefix)
    {
        var (stream, buffer) = (new MemoryStream(), new ArrayBufferWriter<byte>());
        stream.WriteFrame(Envelope(payload));
        buffer.WriteFrame(Envelope(payload));

        Assert.Equal(Hex(prefix), stream.ToArray()[..^length]);
        Assert.Equal(stream.ToArray(), buffer.WrittenSpan.ToArray());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(4093)]
    [InlineData(int.MaxValue)]
    public async Task Frames_come_out_whole_however_they_arrive(int bytesARead)
    {
        LumoMsg[] sent = [Envelope(3), Envelope(0), Envelope(16_000), Envelope(1_100_000), Envelope(200)];
        var bytes = new MemoryStream();
        Array.ForEach(sent, bytes.WriteFrame);
        // The largest message takes 1,100,000 bytes, one for the key and three for the payload's
        // length, so it meets the limit exactly and must still pass.
        var reader = new FrameReader(new Trickle(bytes.ToArray(), bytesARead), maxLength: 1_100_004);

        var kept = new List<LumoMsg?>();
        while ((kept.Count % 2 == 0 ? reader.Read() : await reader.ReadAsync()) is { } frame)
        {
            kept.Add(frame.TryParse(LumoMsg.Parser, out var message, out _) ? message : null);
        }

        Assert.Equal(sent, kept);
    }

    /// <summary>
    /// 80 80 80 80 08 sets bit 31, which is negative as an int; 81 80 80 20 is 64 MiB and one byte,
    /// just over the default limit. A stream that stops inside a frame ends without an error.
    /// </summary>
    [Theory]
    [InlineData("82 80 80 80 00 08 07", "7")]
    [InlineData("02 0F 01 02 08 07", "dropped 7")]
    [InlineData("80 80 80 80 08 02 08 07", "dropped 7")]
    [InlineData("02 08 07 80 80 80 80 80 02 08 07", "7 malformed")]
    [InlineData("81 80 80 20", "malformed")]
    [InlineData("02 08 07 05 08", "7")]
    [InlineData("02 08 07 80", "7")]
    public void Broken_streams(string bytes, string outcome) =>
        Assert.Equal(outcome, string.Join(' ', ReadAll(Hex(bytes))));

    [Fact]
    public void A_promise_of_much_costs_no_memory()
    {
        var stream = new MemoryStream([.. Hex("80 80 80 20"), .. new byte[1000]]);
        var before = GC.GetAllocatedBytesForCurrentThread();

        Assert.Null(new FrameReader(stream).Read());
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100_000);
    }

    /// <summary>
    /// Counting up to 250 rather than 255 makes misplaced pieces visible: bytes shifted by 4096
    /// differ by 80.
    /// </summary>
    static LumoMsg Envelope(int payload) => new()
    {
        Payload = ByteString.CopyFrom([.. Enumerable.Range(0, payload).Select(i => (byte)(i % 251))]),
    };

    static List<string> ReadAll(byte[] bytes)
    {
        var (reader, seen) = (new FrameReader(new MemoryStream(bytes)), new List<string>());
        try
        {
            while (reader.Read() is { } frame)
            {
                seen.Add(frame.TryParse(LumoMsg.Parser, out var message, out _) ? $"{message.Seq}" : "dropped");
            }
        }
        catch (MalformedFrameException)
        {
            seen.Add("malformed");
        }

        return seen;
    }

    sealed class Trickle(byte[] bytes, int most) : MemoryStream(bytes)
    {
        public override int Read(Span<byte> buffer) => base.Read(buffer[..Math.Min(most, buffer.Length)]);

        public override ValueTask<int> ReadAsync(Memory<byte> buffer, CancellationToken cancel = default) =>
            new(Read(buffer.Span));
    }
}
