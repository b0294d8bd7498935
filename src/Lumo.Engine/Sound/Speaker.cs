using SDL;
using static SDL.SDL3;

namespace Lumo.Engine;

/// <summary>The system's sound device, as the sound thread feeds it.</summary>
sealed unsafe class Speaker : IDisposable
{
    const int BytesPerMillisecond = SoundMix.Rate / 1000 * SoundMix.Channels * sizeof(float);

    const int BlockMilliseconds = 1000 * SoundMix.BlockFrames / SoundMix.Rate, MostCushion = 9;

    /// <summary>Milliseconds. After a device has stood still nothing would catch up with more.</summary>
    const int MostTooMuch = 100;

    static readonly float[] Silence = new float[SoundMix.BlockSamples];

    readonly SDL_AudioStream* _stream;

    /// <summary>
    /// Blocks that wait ahead of what is heard, so that one that comes a little late leaves no gap. Each gap shows that
    /// this machine needs one more; and all who speak with the user wait for it.
    /// </summary>
    int _cushion = 2;

    Speaker(SDL_AudioStream* stream) => _stream = stream;

    /// <summary>
    /// False once the last device is gone. One that comes later is found only by a speaker that is opened anew, when a
    /// sound server has gone with it.
    /// </summary>
    public static bool HasDevice
    {
        get
        {
            using var devices = SDL_GetAudioPlaybackDevices();
            return devices is { Count: > 0 };
        }
    }

    /// <summary>None without a device.</summary>
    public static Speaker? Open()
    {
        if (!SoundSystem.Enter()) return null;
        var format = new SDL_AudioSpec
        {
            format = SDL_AudioFormat.SDL_AUDIO_F32LE,
            channels = SoundMix.Channels,
            freq = SoundMix.Rate
        };
        var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        if (stream == null)
        {
            SoundSystem.Leave();
            return null;
        }

        SDL_SetAudioStreamGain(stream, Maths.Clamp01(Settings.Get("sound.volume", 1f)));
        SDL_ResumeAudioStreamDevice(stream);
        return new Speaker(stream);
    }

    public void Play(float[] block)
    {
        var waiting = SDL_GetAudioStreamQueued(_stream) / BytesPerMillisecond;
        var wanted = _cushion * BlockMilliseconds;
        if (waiting == 0) _cushion = Math.Min(_cushion + 1, MostCushion);
        if (waiting > wanted + MostTooMuch)
        {
            SDL_ClearAudioStream(_stream);
            waiting = 0;
        }

        for (var i = 0; i < _cushion && waiting == 0; i++) Put(Silence);

        // The device's clock is not ours: a pace that nobody hears evens them out.
        SDL_SetAudioStreamFrequencyRatio(_stream, waiting < wanted / 2 ? 0.998f : waiting > wanted * 2 ? 1.002f : 1);
        Put(block);
    }

    public void Dispose()
    {
        SDL_DestroyAudioStream(_stream);
        SoundSystem.Leave();
    }

    void Put(float[] samples)
    {
        fixed (float* start = samples) SDL_PutAudioStreamData(_stream, (nint)start, samples.Length * sizeof(float));
    }
}
