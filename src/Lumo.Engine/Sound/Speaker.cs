using SDL;
using static SDL.SDL3;

namespace Lumo.Engine;

/// <summary>The system's sound device, as the sound thread feeds it.</summary>
sealed unsafe class Speaker : IDisposable
{
    const int BytesPerMillisecond = SoundMix.Rate / 1000 * SoundMix.Channels * sizeof(float);

    /// <summary>Played first, so that a block that comes a little late leaves no gap.</summary>
    static readonly float[] Cushion = new float[SoundMix.BlockSamples * 5];

    readonly SDL_AudioStream* _stream;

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
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return null;
        var format = new SDL_AudioSpec
        {
            format = SDL_AudioFormat.SDL_AUDIO_F32LE,
            channels = SoundMix.Channels,
            freq = SoundMix.Rate
        };
        var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        if (stream == null)
        {
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            return null;
        }

        SDL_SetAudioStreamGain(stream, Maths.Clamp01(Settings.Get("sound.volume", 1f)));
        SDL_ResumeAudioStreamDevice(stream);
        return new Speaker(stream);
    }

    public void Play(float[] block)
    {
        var waiting = SDL_GetAudioStreamQueued(_stream) / BytesPerMillisecond;
        if (waiting == 0) Put(Cushion);

        // The device's clock is not ours: a pace that nobody hears evens them out.
        SDL_SetAudioStreamFrequencyRatio(_stream, waiting switch { < 15 => 0.998f, > 90 => 1.002f, _ => 1 });
        Put(block);
    }

    public void Dispose()
    {
        SDL_DestroyAudioStream(_stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    void Put(float[] samples)
    {
        fixed (float* start = samples) SDL_PutAudioStreamData(_stream, (nint)start, samples.Length * sizeof(float));
    }
}
