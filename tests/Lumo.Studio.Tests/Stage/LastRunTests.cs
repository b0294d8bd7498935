/*
 * Checks through weak references that the garbage collector can free the formerly active scene
 * objects after a restart.
 */
using System.Runtime.CompilerServices;

namespace Lumo.Client.Tests;

public class LastRunTests : StageTest
{
    [Fact]
    public void Nothing_on_the_stage_outlives_the_run()
    {
        var shown = ShowTwoWhoLookAtEachOther();
        Restart();
        Until(() =>
        {
            GC.Collect();
            return !shown.Exists(part => part.IsAlive);
        });
    }

    /// <summary>
    /// Kept out of line so that its locals cannot stay on the caller's stack and hold objects
    /// alive.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    List<WeakReference> ShowTwoWhoLookAtEachOther()
    {
        PutOwn().behaviorController!.WorldMode(true);
        TestAvatars.Put(2).Node.Position = new(0, 0, 2);
        Advance(1);
        return [.. SceneObject.AllActive().Select(part => new WeakReference(part))];
    }
}
