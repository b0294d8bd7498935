using Lumo.Character;

namespace Lumo.App;

/// <summary>An effect whose copies each follow a part of the own avatar.</summary>
public class ParticlesControllerCharacter : ParticlesControllerBase
{
    /// <summary>The vector of a graph that takes the place of the part.</summary>
    public string propertyKey = "";

    /// <summary>The parts, one for each copy.</summary>
    public string[] avatarName = [];

    Node? _avatar;

    public override void PlayParticle(int index)
    {
        var bones = CharacterManager.Instance.SelfAssetController.OrNull()?.bodyBoneMap;
        _avatar = index < avatarName.Length ? bones?.GetValueOrDefault(avatarName[index]) : null;
        if (_avatar && type == EffectType.particle) Node.SetParent(_avatar, keepWorld: false);
        (Node.LocalPosition, Node.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        base.PlayParticle(index);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        if (particle && propertyKey != "" && particle.Has(propertyKey)) type = EffectType.vfx;
    }

    protected override void OnFrame()
    {
        if (_avatar && type == EffectType.vfx) particle.OrNull()?.SetVector(propertyKey, _avatar.Position);
    }
}
