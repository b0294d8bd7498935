using System.Buffers.Binary;

namespace Lumo.Engine;

/// <summary>
/// Pictures on their way to the encoder, each once and with its place in the film. The encoder repeats them itself, which
/// costs it next to nothing: one that is behind can catch up. They travel as a Matroska stream.
/// </summary>
sealed class PictureStream
{
    const uint Header = 0x1A45DFA3, DocumentType = 0x4282, Segment = 0x18538067, Info = 0x1549A966, TimeScale = 0x2AD7B1;
    const uint Tracks = 0x1654AE6B, Track = 0xAE, TrackNumber = 0xD7, TrackId = 0x73C5, TrackType = 0x83, Codec = 0x86;
    const uint Video = 0xE0, Width = 0xB0, Height = 0xBA, Colours = 0x2EB524;
    const uint Cluster = 0x1F43B675, Time = 0xE7, Block = 0xA3;
    const int SizeLength = 8;

    /// <summary>Of a block: the track, no offset from its cluster's time, and that it needs no other one.</summary>
    static readonly byte[] BlockStart = [0x81, 0, 0, 0x80];

    static readonly byte[] Endless = [0x01, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF, 0xFF];

    readonly Stream _encoder;

    public PictureStream(Stream encoder, int width, int height, int fps)
    {
        _encoder = encoder;
        Write(
        [
            .. Element(Header, Element(DocumentType, "matroska"u8)),
            .. Id(Segment), .. Endless,
            .. Element(Info, Element(TimeScale, Number(1_000_000_000 / fps))),
            .. Element(Tracks, Element(Track,
            [
                .. Element(TrackNumber, Number(1)), .. Element(TrackId, Number(1)), .. Element(TrackType, Number(1)),
                .. Element(Codec, "V_UNCOMPRESSED"u8),
                .. Element(Video,
                [
                    .. Element(Width, Number(width)), .. Element(Height, Number(height)), .. Element(Colours, "RGBA"u8)
                ])
            ]))
        ]);
    }

    public void Write(byte[] rgba, int number)
    {
        var time = Element(Time, Number(number));
        var block = BlockStart.Length + rgba.Length;
        Write(
        [
            .. Id(Cluster), .. Size(time.Length + Id(Block).Length + SizeLength + block), .. time,
            .. Id(Block), .. Size(block), .. BlockStart
        ]);
        Write(rgba);
    }

    void Write(ReadOnlySpan<byte> bytes) => _encoder.Write(bytes);

    static byte[] Element(uint id, ReadOnlySpan<byte> content) => [.. Id(id), .. Size(content.Length), .. content];

    static byte[] Id(uint id) => Number((int)id).AsSpan().TrimStart((byte)0).ToArray();

    static byte[] Size(int size)
    {
        var bytes = new byte[SizeLength];
        BinaryPrimitives.WriteInt64BigEndian(bytes, size);
        bytes[0] = 1;
        return bytes;
    }

    static byte[] Number(int number)
    {
        var bytes = new byte[sizeof(int)];
        BinaryPrimitives.WriteInt32BigEndian(bytes, number);
        return bytes;
    }
}
