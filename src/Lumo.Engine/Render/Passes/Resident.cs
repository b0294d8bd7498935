namespace Lumo.Engine;

/// <summary>
/// Memory of the driver that its owner can make again. It goes with its owner, and also when it has not been drawn for
/// a while: so nothing stays behind when an owner is merely dropped.
/// </summary>
abstract class Resident
{
    public const int IdleFrames = 600;

    static readonly HashSet<Resident> All = [];

    long _used = Clock.Frame;

    static Resident() => Loop.OnReset(() => FreeUnusedSince(long.MaxValue));

    protected Resident() => All.Add(this);

    public static int Count => All.Count;

    public bool Present { get; private set; } = true;

    public static void FreeIdle()
    {
        if (Clock.Frame % 60 == 0) FreeUnusedSince(Clock.Frame - IdleFrames);
    }

    public void Touch() => _used = Clock.Frame;

    public void Free()
    {
        if (!All.Remove(this)) return;
        Present = false;
        Delete();
    }

    protected abstract void Delete();

    static void FreeUnusedSince(long frame)
    {
        foreach (var resident in All)
        {
            if (resident._used < frame) resident.Free();
        }
    }
}
