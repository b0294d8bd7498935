using Lumo.Interaction;

namespace Lumo;

/// <summary>Puts a collected thing away, and the icons that invite to collect it.</summary>
public class TempAnimationHelper : Component
{
    /// <summary>The map element.</summary>
    public Component elementComponent;

    public SceneObject hideObject;

    public void OnCollectionCollected()
    {
        List<InteractionBaseController> things = [];
        elementComponent.AllInChildren(things, inactive: true);
        foreach (var thing in things) thing.OpenWayPoint(trucking: false, raycast: false);
        hideObject.Active = false;
    }
}
