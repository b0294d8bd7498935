namespace Lumo.Engine.Tests;

/// <summary>Writes down its hooks.</summary>
class Probe : Component
{
    public Action<string>? When;

    /// <summary>Shared with copies, so that their first hooks are seen too.</summary>
    public Journal? Notes;

    public List<string> Seen
    {
        set => Notes = new Journal(value);
    }

    public static Probe On(SceneObject target, List<string> seen)
    {
        var probe = target.Add<Probe>();
        probe.Seen = seen;
        return probe;
    }

    protected override void OnCreated() => Note("created");

    protected override void OnEnabled() => Note("enabled");

    protected override void OnStarted() => Note("started");

    protected override void OnStep() => Note("step");

    protected override void OnFrame() => Note("frame");

    protected override void OnLate() => Note("late");

    protected override void OnView() => Note("view");

    protected override void OnDisabled() => Note("disabled");

    protected override void OnDestroyed() => Note("destroyed");

    protected override void OnPaused(bool paused) => Note($"paused {paused}");

    protected override void OnQuit() => Note("quit");

    void Note(string hook)
    {
        if (Notes) Notes.Lines.Add($"{Name} {hook}");
        When?.Invoke(hook);
    }

    public sealed class Journal(List<string> lines) : DataAsset
    {
        public List<string> Lines => lines;
    }
}
