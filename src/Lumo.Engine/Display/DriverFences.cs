using Silk.NET.OpenGL;

namespace Lumo.Engine;

/// <summary>
/// A software driver frees the mark that ends a pass as soon as that counts as drawn, although the thread that has drawn
/// it may still have to unlock it, and then writes into what belongs to somebody else. So each is held for some time.
/// </summary>
static class DriverFences
{
    /// <summary>Frames, by far longer than a thread waits for its turn.</summary>
    const int Kept = 60;

    static readonly Queue<(long Frame, nint Fence)> Held = new();

    /// <summary>Sends off what was drawn, between two passes and after the last.</summary>
    public static void Hold()
    {
        if (!Display.Software) return;
        var gl = Display.Gl;
        gl.Flush();
        while (Held.TryPeek(out var oldest) && oldest.Frame < Clock.Frame - Kept) gl.DeleteSync(Held.Dequeue().Fence);
        Held.Enqueue((Clock.Frame, gl.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None)));
    }
}
