using Lumo.Character;

namespace Lumo.World.Element;

/// <summary>An element that minds whether the own avatar is in its area.</summary>
public abstract class OwnAvatarArea : MapElementComponent
{
    public override float Radius
    {
        get => base.Radius;
        set
        {
            base.Radius = value;
            if (value <= 0) return;
            if (Get<SphereCollider>().OrNull() is { } sphere) sphere.Radius = value;
            else if (Get<BoxCollider>().OrNull() is { } box) box.Size = new(value);
        }
    }

    protected abstract void Entered();

    protected abstract void Left();

    protected override void OnTriggerEnter(Collider other)
    {
        if (IsOwn(other)) Entered();
    }

    protected override void OnTriggerExit(Collider other)
    {
        if (IsOwn(other)) Left();
    }

    static bool IsOwn(Collider other) =>
        other.Object.Tag == "Character" && other.Get<LumoCharaCon>().OrNull() is { } avatar
        && avatar.UserId == CharacterManager.OwnId;
}
