using SDL;
using static SDL.SDL3;

namespace Lumo.Engine;

/// <summary>A stream of stereo floats to the system's sound device; silent where there is none.</summary>
sealed unsafe class Speaker : IDisposable
{
    public const int Rate = 48000, Channels = 2, BytesPerSecond = Rate * Channels * sizeof(float);

    /// <summary>Played first, so that a frame that comes a little late leaves no gap.</summary>
    static readonly byte[] Cushion = new byte[BytesPerSecond / 20];

    static bool? _started;

    SDL_AudioStream* _stream;

    public Speaker()
    {
        _started ??= SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        if (_started == false) return;
        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = Channels, freq = Rate };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        if (_stream != null) SDL_ResumeAudioStreamDevice(_stream);
    }

    /// <summary>A run without a window makes no sound.</summary>
    public static bool MayExist => Display.Output == Output.Window && _started != false;

    /// <summary>What would be heard more than a quarter of a second late is left out.</summary>
    public void Play(byte[] samples, float volume)
    {
        if (_stream == null) return;
        var waiting = SDL_GetAudioStreamQueued(_stream);
        if (waiting > BytesPerSecond / 4) return;
        SDL_SetAudioStreamGain(_stream, Maths.Clamp01(volume));
        if (waiting == 0) Put(Cushion);
        Put(samples);
    }

    public void Dispose()
    {
        if (_stream != null) SDL_DestroyAudioStream(_stream);
        _stream = null;
    }

    void Put(byte[] samples)
    {
        fixed (byte* start = samples) SDL_PutAudioStreamData(_stream, (nint)start, samples.Length);
    }
}
