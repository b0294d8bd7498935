namespace Orvin.Foundation.Pool;

/// <summary>Copies of one template: active when handed out, inactive under the pool's parent while cached.</summary>
public class SceneObjectPool : ObjectPool<SceneObject>
{
    public SceneObjectPool(SceneObject template, Node? parent, int initialSize = 0)
        : base(createAction: null, destroyAction: null, initialSize)
    {
        Template = template;
        PoolParent = parent;
        CreateAction = CreateSceneObject;
        DestroyAction = DestroySceneObject;
        OnGetEvent += Show;
        OnReleaseEvent += PutAway;
        CacheObject(initialSize);
    }

    public SceneObject Template { get; }

    public Node? PoolParent { get; }

    static void DestroySceneObject(SceneObject obj) => EngineObject.Destroy(obj);

    static SceneObject Show(SceneObject obj)
    {
        obj.Active = true;
        return obj;
    }

    SceneObject? CreateSceneObject() => Template == null ? null : EngineObject.Copy(Template, PoolParent);

    bool PutAway(SceneObject obj)
    {
        obj.Node.SetParent(PoolParent, keepWorld: false);
        obj.Active = false;
        return true;
    }
}
