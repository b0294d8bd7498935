/*
 * Passes a fixed state name from each button action to Play, which starts that state on all listed
 * animators. The names must exist in the animators' graphs, and the list must hold no null.
 */
namespace Lumo;

/// <summary>Actions for buttons that play one state on all ghosts.</summary>
public class GhostAnimation : Component
{
    public List<Animator> animators = [];

    public void idlePress() => Play("Idle");

    public void ANim2Press() => Play("Look");

    public void ANim3Press() => Play("Hit");

    public void ANim4Press() => Play("Attack");

    public void ANim5Press() => Play("Hide");

    public void ANim6Press() => Play("WalkRun");

    public void ANim7Press() => Play("Celeb");

    void Play(string state) => animators.ForEach(animator => animator.Play(state));
}
