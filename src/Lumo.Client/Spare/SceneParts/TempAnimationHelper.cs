namespace Lumo;

/// <summary>A map element with a marker that points the way to it.</summary>
public interface IWayPointOwner
{
    void OpenWayPoint(bool trucking, bool raycast);
}

/// <summary>Puts a collected thing and its marker away.</summary>
public class TempAnimationHelper : Component
{
    public Component elementComponent;
    public SceneObject hideObject;

    public void OnCollectionCollected()
    {
        if (elementComponent is IWayPointOwner element) element.OpenWayPoint(trucking: false, raycast: false);
        else EngineLog.Warn("The element has no way point.", this);
        hideObject.Active = false;
    }
}
