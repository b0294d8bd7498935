using Concentus;

namespace Lumo;

/// <summary>Makes packets of what the microphone hears, on the sound thread.</summary>
sealed class VoiceRecorder(Action<ReadOnlySpan<byte>> send)
{
    readonly float[] _samples = new float[VoiceFormat.Packet];
    readonly byte[] _packet = new byte[VoiceFormat.MostBytes];
    IOpusEncoder? _encoder;
    Microphone? _microphone;
    int _count;

    public SpeechSign Sign { get; } = new();

    /// <summary>The microphone is open.</summary>
    public bool Recording => _microphone != null;

    /// <summary>The microphone has been taken away.</summary>
    public bool Lost => _microphone?.Gone == true;

    /// <summary>False without a microphone.</summary>
    public bool Start()
    {
        _microphone = Microphone.Open(rate: VoiceFormat.Rate);
        if (_microphone == null) return false;
        (_encoder, _count) = (VoiceFormat.Encoder(), 0);
        _microphone.Heard += Hear;
        return true;
    }

    /// <summary>Nothing is sent after it has returned.</summary>
    public void Stop()
    {
        _microphone?.Close();
        _microphone = null;
    }

    void Hear(float[] samples)
    {
        Sign.Hear(samples);
        foreach (var sample in samples)
        {
            _samples[_count++] = sample;
            if (_count < _samples.Length) continue;
            _count = 0;
            send(_packet.AsSpan(0, _encoder!.Encode(_samples, _samples.Length, _packet, _packet.Length)));
        }
    }
}
