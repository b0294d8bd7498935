namespace Lumo;

/// <summary>Tells an author which objects of a map are ground and which are obstacles.</summary>
public class NavmeshBakerUtility : Component
{
    public SceneObject? walkableObj, walkableCollisionObj, obstacleObj, obstacleCollisionObj;
}
