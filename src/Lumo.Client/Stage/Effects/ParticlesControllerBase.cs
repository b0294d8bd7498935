namespace Lumo.App;

/// <summary>A graph is told where to emit; particles are carried along.</summary>
public enum EffectType { vfx, particle }

public enum EffectActiveTo { character, scene, other }

/// <summary>On the root of a particle effect.</summary>
public class ParticlesControllerBase : Component
{
    public EffectType type;

    /// <summary>How many copies of the effect are shown, at most five.</summary>
    public int m_CreateCount = 1;

    public EffectActiveTo activeTo;

    protected Particles? particle { get; private set; }

    public virtual void PlayParticle(int index) => Node.LocalScale = Vector3.One;

    /// <summary>From now on the effect moves with it.</summary>
    public virtual void BindTarget(SceneObject? target)
    {
        if (!target) return;
        Node.SetParent(target.Node, keepWorld: false);
        Node.LocalPosition = Vector3.Zero;
    }

    public void SetSortOrder(int order)
    {
        if (type == EffectType.particle) particle.OrNull()?.SortOrder = order;
    }

    protected override void OnCreated()
    {
        particle = Get<Particles>();
        if (particle) type = EffectType.particle;
    }
}
