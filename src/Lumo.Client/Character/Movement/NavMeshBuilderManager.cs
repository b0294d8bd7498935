namespace Lumo.Interaction;

/// <summary>
/// Where the avatars of a place find their ways. The ground of a place never changes, so all of them share one mesh,
/// which is built when the place appears.
/// </summary>
public class NavMeshBuilderManager : Component
{
    const uint Obstacles = 1 | Phys.Fences;

    static NavMeshBuilderManager() => Loop.OnReset(() => instance = null);

    /// <summary>That of the place in which the avatars are.</summary>
    public static NavMeshBuilderManager? instance
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>Until it has ended, avatars walk straight on.</summary>
    public Task Building { get; private set; } = Task.CompletedTask;

    protected override void OnCreated() => instance = this;

    protected override void OnStarted() => (Building = NavMesh.Build(Object.Scene!, Phys.Ground, Obstacles)).Forget();
}
