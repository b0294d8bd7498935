using SDL;
using static SDL.SDL3;

namespace Lumo.Engine;

/// <summary>The system's sound device, as the sound thread feeds it.</summary>
sealed unsafe class Speaker : IDisposable
{
    const int BytesPerMillisecond = SoundMix.Rate / 1000 * SoundMix.Channels * sizeof(float);

    const int BlockMilliseconds = 1000 * SoundMix.BlockFrames / SoundMix.Rate, BlocksPerSecond = 1000 / BlockMilliseconds;

    /// <summary>
    /// Milliseconds that wait ahead of what is heard, so that a block that comes a little late leaves no gap. Each gap shows
    /// that this machine needs more; a share of that is forgotten each second, because all who speak with the user wait for it.
    /// </summary>
    const double LeastReserve = 5, MostReserve = 60, ReserveAfterGap = 10, Forgotten = 0.05;

    /// <summary>
    /// Milliseconds. A device that stood still first fills its own buffer, and takes at once what it gets meanwhile.
    /// </summary>
    const int Filling = 20, FillingTime = 300;

    /// <summary>Milliseconds. After a device has stood still nothing would catch up with more.</summary>
    const int MostTooMuch = 100;

    /// <summary>A pace that nobody hears evens out what the device's clock makes too much or too little.</summary>
    const float Slow = 0.998f, Fast = 1.01f, Correction = 0.0004f;

    static readonly float[] Silence = new float[SoundMix.BlockSamples];

    readonly SDL_AudioStream* _stream;
    readonly PulseOutput? _server;
    double _reserve = LeastReserve;
    int _least = int.MaxValue, _blocks;

    /// <summary>Milliseconds since the last gap.</summary>
    long _played;

    Speaker(SDL_AudioStream* stream, PulseOutput? server)
    {
        _stream = stream;
        _server = server;
    }

    /// <summary>
    /// False once the last device is gone. One that comes later is found only by a speaker that is opened anew, when a
    /// sound server has gone with it.
    /// </summary>
    public bool HasDevice => _server?.Ended != true && IsThereAny;

    static bool IsThereAny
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
        var stream = SDL_CreateAudioStream(&format, &format);
        var server = IsThereAny ? PulseOutput.Open(stream) : null;
        if (server == null)
        {
            SDL_DestroyAudioStream(stream);
            stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
        }

        if (stream == null)
        {
            SoundSystem.Leave();
            return null;
        }

        SDL_SetAudioStreamGain(stream, Maths.Clamp01(Settings.Get("sound.volume", 1f)));
        if (server == null) SDL_ResumeAudioStreamDevice(stream);
        return new Speaker(stream, server);
    }

    /// <param name="block">Of the mix.</param>
    /// <param name="late">Another one is due already. During a gap it is left out, or all that follows would come later.</param>
    public void Play(float[] block, bool late = false)
    {
        var waiting = SDL_GetAudioStreamQueued(_stream) / BytesPerMillisecond;
        if (waiting > _reserve + MostTooMuch)
        {
            SDL_ClearAudioStream(_stream);
            (waiting, _played) = (0, 0);
        }

        if (waiting > 0)
        {
            KeepPace(waiting);
        }
        else
        {
            if (late) return;
            if (_played > FillingTime) _reserve = Math.Min(_reserve + ReserveAfterGap, MostReserve);
            _played = 0;
            for (var ahead = -Filling; ahead < _reserve; ahead += BlockMilliseconds) Put(Silence);
            StartCounting();
        }

        _played += BlockMilliseconds;
        Put(block);
    }

    public void Dispose()
    {
        _server?.Dispose();
        SDL_DestroyAudioStream(_stream);
        SoundSystem.Leave();
    }

    /// <summary>Once a second it follows from the least that was left.</summary>
    void KeepPace(int waiting)
    {
        _least = Math.Min(_least, waiting);
        if (++_blocks < BlocksPerSecond) return;
        _reserve += (LeastReserve - _reserve) * Forgotten;
        var spare = _least - _reserve;
        SDL_SetAudioStreamFrequencyRatio(_stream, PaceFor(spare));
        StartCounting();
    }

    static float PaceFor(double spare) =>
        Math.Abs(spare) > BlockMilliseconds / 2 ? Math.Clamp(1 + (float)spare * Correction, Slow, Fast) : 1;

    void StartCounting() => (_least, _blocks) = (int.MaxValue, 0);

    void Put(float[] samples)
    {
        fixed (float* start = samples) SDL_PutAudioStreamData(_stream, (nint)start, samples.Length * sizeof(float));
    }
}
