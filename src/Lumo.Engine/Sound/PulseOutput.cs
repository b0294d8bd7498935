using SDL;

namespace Lumo.Engine;

/// <summary>
/// Takes what waits in a stream to the loudspeaker of a PulseAudio server. SDL's own way there shares a lock with a thread of
/// the lowest priority: on a busy machine nothing is heard until that one has had its turn.
/// </summary>
sealed unsafe class PulseOutput : IDisposable
{
    /// <summary>Frames: 5 ms are handed over at once, and 15 wait until they are heard.</summary>
    const int Piece = SoundMix.Rate / 200, Ahead = 3 * Piece;

    const int BytesPerFrame = SoundMix.Channels * sizeof(float);

    /// <summary>Held while something is taken.</summary>
    readonly Lock _gate = new();

    readonly nint _server;
    readonly SDL_AudioStream* _source;
    bool _closed;
    volatile bool _ended;

    PulseOutput(nint server, SDL_AudioStream* source)
    {
        _server = server;
        _source = source;
        SoundSystem.StartThread("Speaker", Play);
    }

    /// <summary>The server has gone.</summary>
    public bool Ended => _ended;

    /// <summary>None where another sound system is in use.</summary>
    public static PulseOutput? Open(SDL_AudioStream* source)
    {
        // After a gap it goes on at once, and what came too late is left out.
        var buffer = new PulseSound.Buffer { Wanted = Ahead * BytesPerFrame, Before = 0, Least = Piece * BytesPerFrame };
        var server = PulseSound.Open(PulseSound.Direction.Play, "Sound", SoundMix.Rate, SoundMix.Channels, buffer);
        return server == 0 ? null : new PulseOutput(server, source);
    }

    /// <summary>From now on the stream is left alone.</summary>
    public void Dispose()
    {
        lock (_gate) _closed = true;
    }

    void Play()
    {
        var piece = new float[Piece * SoundMix.Channels];
        while (Take(piece) && PulseSound.Write(_server, piece))
        {
        }

        _ended = true;
        PulseSound.Close(_server);
    }

    /// <summary>Silence where nothing waits.</summary>
    bool Take(float[] piece)
    {
        lock (_gate)
        {
            if (_closed) return false;
            fixed (float* start = piece)
            {
                var bytes = SDL3.SDL_GetAudioStreamData(_source, (nint)start, piece.Length * sizeof(float));
                piece.AsSpan(Math.Max(0, bytes) / sizeof(float)).Clear();
            }

            return true;
        }
    }
}
