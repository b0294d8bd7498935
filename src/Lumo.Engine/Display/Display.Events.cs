using SDL;
using static SDL.SDL3;

namespace Lumo.Engine;

internal static unsafe partial class Display
{
    // Some drivers give the window a buffer of the new size only when it has been shown once more.
    static bool _resized;

    // The window stays hidden until there is a picture for it, or it would stand there black.
    static bool _revealed;

    /// <summary>Takes the waiting events of the window and hands each to <see cref="WindowInput"/>.</summary>
    public static void Pump()
    {
        FrameStats.BeginFrame();
        if (Output != Output.Window) return;
        FollowKeepAwake();

        if (_resized) Compositor.Invalidate();
        _resized = false;

        SDL_Event e;
        while (SDL_PollEvent(&e))
        {
            Notice(e.Type);
            WindowPlace.Take(e);
            WindowInput.Take(e);
        }
    }

    /// <summary>Shows what this frame has drawn, if it has drawn.</summary>
    public static void Present()
    {
        if (Compositor.TakeDrawn() && Output == Output.Window)
        {
            if (!_revealed) _revealed = SDL_ShowWindow(Window);
            SDL_GL_SwapWindow(Window);
        }

        DriverMemory.FetchAhead();
        ReleaseContext();
        FrameStats.End(FramePart.Show);
    }

    static void FollowKeepAwake()
    {
        if (Screen.KeepAwake != SDL_ScreenSaverEnabled()) return;
        if (Screen.KeepAwake) SDL_DisableScreenSaver();
        else SDL_EnableScreenSaver();
    }

    static void Notice(SDL_EventType type)
    {
        switch (type)
        {
            case SDL_EventType.SDL_EVENT_QUIT:
                Loop.Close();

                // Nothing could be asked or finished in a minimised one.
                if (!Loop.Quitting && Loop.Paused) SDL_RestoreWindow(Window);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_HIDDEN:
                Loop.SetPaused(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED:
            case SDL_EventType.SDL_EVENT_WINDOW_SHOWN:
            case SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED:
                Loop.SetPaused(false);
                Compositor.Invalidate();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                Loop.SetFocus(type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_EXPOSED:
                ReadWindowSize();
                _resized = true;
                Compositor.Invalidate();
                break;
        }
    }
}
