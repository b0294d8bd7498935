using SDL;
using static SDL.SDL3;

namespace Lumo.Engine;

/// <summary>
/// The system's sound, for as long as somebody uses a device. Who has left it finds a sound server that came back.
/// </summary>
static class SoundSystem
{
    /// <summary>False without one; then there is nothing to leave.</summary>
    public static bool Enter() => SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);

    public static void Leave() => SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
}
