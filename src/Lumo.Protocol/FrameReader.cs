namespace Lumo.Protocol;

/// <summary>
/// Cuts a stream into frames: a varint length, then that many bytes. One thread at a time.
/// It reads ahead, so frames may be waiting although the socket has no data: block in <see cref="Read"/>, don't poll.
/// Its one buffer grows with the bytes that have really come, never with what a prefix promises.
/// </summary>
public sealed class FrameReader(Stream stream, int maxLength = FrameReader.DefaultMaxLength)
{
    public const int DefaultMaxLength = 64 << 20;

    const int MaxPrefixLength = 5;

    byte[] _buffer = new byte[16 << 10];
    int _start;
    int _end;

    /// <summary>A longer frame counts as a malformed prefix.</summary>
    public int MaxLength { get; set; } = maxLength;

    /// <summary>Waits for the next frame. None when the stream has ended, also inside a frame.</summary>
    /// <exception cref="MalformedFrameException"/>
    public Frame? Read()
    {
        Frame? frame;
        while ((frame = Take()) == null)
        {
            var count = stream.Read(FreeSpace().Span);
            if (count == 0) break;
            _end += count;
        }

        return frame;
    }

    /// <inheritdoc cref="Read"/>
    public async ValueTask<Frame?> ReadAsync(CancellationToken cancel = default)
    {
        Frame? frame;
        while ((frame = Take()) == null)
        {
            var count = await stream.ReadAsync(FreeSpace(), cancel).ConfigureAwait(false);
            if (count == 0) break;
            _end += count;
        }

        return frame;
    }

    Frame? Take()
    {
        var length = 0;
        for (var i = 0; i < MaxPrefixLength; i++)
        {
            if (_start + i == _end) return null;

            var group = _buffer[_start + i];
            length |= (group & 0x7F) << (7 * i);
            if (group < 0x80) return TakeBody(_start + i + 1, length);
        }

        throw new MalformedFrameException("malformed varint.");
    }

    Frame? TakeBody(int from, int length)
    {
        if (length > MaxLength)
        {
            throw new MalformedFrameException($"A frame of {length} bytes is longer than the {MaxLength} allowed.");
        }

        var size = Math.Max(length, 0);
        if (_end - from < size) return null;

        _start = from + size;
        return new Frame(length, _buffer.AsMemory(from, size));
    }

    Memory<byte> FreeSpace()
    {
        if (_start > 0)
        {
            _buffer.AsSpan(_start.._end).CopyTo(_buffer);
            (_start, _end) = (0, _end - _start);
        }
        if (_end == _buffer.Length)
        {
            var largestFrame = (long)MaxLength + MaxPrefixLength;
            Array.Resize(ref _buffer, (int)Math.Min(2L * _end, largestFrame));
        }

        return _buffer.AsMemory(_end);
    }
}
