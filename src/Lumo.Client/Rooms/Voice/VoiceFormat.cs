using Concentus;
using Concentus.Enums;

namespace Lumo;

/// <summary>How voices travel: as Opus, each packet for itself, in one channel.</summary>
static class VoiceFormat
{
    public const int Rate = 48000;

    /// <summary>Samples of a packet: 10 ms. Its first one waits for the last.</summary>
    public const int Packet = Rate / 100;

    /// <summary>What other programs may put into one.</summary>
    public const int LongestPacket = Rate * 120 / 1000, MostBytes = 1275;

    const int BitsPerSecond = 32000, Effort = 5;

    // The same code everywhere, whatever libraries a machine has.
    static VoiceFormat() => OpusCodecFactory.AttemptToUseNativeLibrary = false;

    public static IOpusEncoder Encoder()
    {
        var encoder = OpusCodecFactory.CreateEncoder(Rate, 1, OpusApplication.OPUS_APPLICATION_VOIP);
        encoder.SignalType = OpusSignal.OPUS_SIGNAL_VOICE;
        encoder.Bitrate = BitsPerSecond;
        encoder.Complexity = Effort;
        return encoder;
    }

    public static IOpusDecoder Decoder() => OpusCodecFactory.CreateDecoder(Rate, 1);

    /// <summary>Into the beginning of the samples, which hold a <see cref="LongestPacket"/>.</summary>
    /// <returns>How many; none of what cannot be read.</returns>
    public static int Read(this IOpusDecoder decoder, ReadOnlySpan<byte> packet, float[] samples)
    {
        try
        {
            return decoder.Decode(packet, samples, LongestPacket, decode_fec: false);
        }
        catch (Exception e) when (e is OpusException or ArgumentException or IndexOutOfRangeException)
        {
            decoder.ResetState();
            return 0;
        }
    }
}
