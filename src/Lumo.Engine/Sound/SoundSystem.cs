using SDL;
using static SDL.SDL3;

namespace Lumo.Engine;

/// <summary>
/// The system's sound, for as long as somebody uses a device. Who has left it finds a sound server that came back.
/// </summary>
static class SoundSystem
{
    /// <summary>
    /// What can play without a card of this machine. The others cannot, and complain at length in the terminal.
    /// </summary>
    const string SoundServers = "pipewire,pulseaudio";

    /// <summary>Who comes while another thread still looks for the devices would find none.</summary>
    static readonly Lock Gate = new();

    static bool HasCard => !OperatingSystem.IsLinux()
        || (Directory.Exists("/dev/snd") && Directory.EnumerateFiles("/dev/snd", "controlC*").Any());

    /// <summary>False without one; then there is nothing to leave.</summary>
    public static bool Enter()
    {
        const SDL_InitFlags Sound = SDL_InitFlags.SDL_INIT_AUDIO;
        lock (Gate)
        {
            // SDL would end the program: it takes for granted that there is a usual device.
            if (SDL_WasInit(Sound) == 0 && PulseSound.HasNoDevice()) return false;
            if (SDL_GetHint(SDL_HINT_AUDIO_DRIVER) is null or SoundServers)
                SDL_SetHint(SDL_HINT_AUDIO_DRIVER, HasCard ? null : SoundServers);
            return SDL_InitSubSystem(Sound);
        }
    }

    public static void Leave()
    {
        lock (Gate) SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    /// <summary>
    /// A thread that sound waits for. It goes before those that draw, where the system lets it: there, .NET's own
    /// priorities do nothing.
    /// </summary>
    public static void StartThread(string name, Action run) => new Thread(() =>
    {
        SDL_SetCurrentThreadPriority(SDL_ThreadPriority.SDL_THREAD_PRIORITY_TIME_CRITICAL);
        run();
    })
    { IsBackground = true, Name = name }.Start();
}
