using SDL;
using static SDL.SDL3;

namespace Lumo.Engine;

/// <summary>A microphone of the system.</summary>
sealed unsafe class SoundInput : ISoundInput
{
    /// <summary>Frames that the device brings at once: what is spoken must not wait there.</summary>
    const string FramesAtOnce = "480";

    readonly SDL_AudioStream* _stream;

    SoundInput(SDL_AudioStream* stream) => _stream = stream;

    public static IReadOnlyList<string> Names
    {
        get
        {
            if (!SoundSystem.Enter()) return [];
            string[] names = [.. Ids().Select(id => SDL_GetAudioDeviceName(id) ?? "")];
            SoundSystem.Leave();
            return names;
        }
    }

    /// <summary>The system goes over to another device by itself, as long as there is one.</summary>
    public bool Gone => Ids().Length == 0;

    /// <summary>None when there is no such device.</summary>
    public static ISoundInput? Open(string? device, int rate)
    {
        if (!SoundSystem.Enter()) return null;
        if (device == null && Ids().Length > 0 && PulseInput.Open(rate) is { } input) return input;
        var stream = OpenStream(device, rate);
        if (stream == null)
        {
            SoundSystem.Leave();
            return null;
        }

        SDL_ResumeAudioStreamDevice(stream);
        return new SoundInput(stream);
    }

    public int Read(Span<float> samples)
    {
        fixed (float* start = samples)
        {
            var bytes = SDL_GetAudioStreamData(_stream, (nint)start, samples.Length * sizeof(float));
            return Math.Max(0, bytes) / sizeof(float);
        }
    }

    public void Dispose()
    {
        SDL_DestroyAudioStream(_stream);
        SoundSystem.Leave();
    }

    static SDL_AudioStream* OpenStream(string? device, int rate)
    {
        var ids = Ids();
        var id = device == null
            ? SDL_AUDIO_DEVICE_DEFAULT_RECORDING
            : ids.FirstOrDefault(id => SDL_GetAudioDeviceName(id) == device);
        if (ids.Length == 0 || id == 0) return null;

        var format = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_F32LE, channels = 1, freq = rate };
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, FramesAtOnce);
        var stream = SDL_OpenAudioDeviceStream(id, &format, null, 0);
        SDL_ResetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES);
        return stream;
    }

    static SDL_AudioDeviceID[] Ids()
    {
        using var devices = SDL_GetAudioRecordingDevices();
        return devices == null ? [] : [.. Enumerable.Range(0, devices.Count).Select(i => devices[i])];
    }
}
