using Silk.NET.OpenGL;

namespace Lumo.Engine;

/// <summary>
/// A software driver frees the mark that ends a pass as soon as that counts as drawn, although the thread that has drawn
/// it may still have to unlock it, and then writes into what belongs to somebody else. So each is held for some time.
/// </summary>
static class DriverFences
{
    /// <summary>The last ones: those of a second or more, by far longer than a thread waits for its turn.</summary>
    static readonly nint[] Held = new nint[2048];

    static int _next;

    /// <summary>Sends off what was drawn, between two passes and after the last.</summary>
    public static void Hold()
    {
        if (!Display.Software) return;
        var gl = Display.Gl;
        gl.Flush();
        gl.DeleteSync(Held[_next]);
        Held[_next] = gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
        _next = (_next + 1) % Held.Length;
    }
}
