namespace Lumo;

/// <summary>Keeps switched-off copies of the templates in "UIPanel/" by name.</summary>
public class ObjectPool
{
    static ObjectPool? _instance;

    readonly Dictionary<string, Queue<SceneObject>> _pool = [];
    readonly Dictionary<string, SceneObject?> _templates = [];

    static ObjectPool() => Loop.OnReset(() => _instance = null);

    public static ObjectPool GetInstance() => _instance ??= new ObjectPool();

    /// <summary>A recycled object stays under the parent it had. None when there is no such template.</summary>
    public SceneObject? GetObj(string objName, Node? parent)
    {
        while (_pool.TryGetValue(objName, out var waiting) && waiting.TryDequeue(out var kept))
        {
            if (!kept) continue;
            EngineLog.Info("有该名字");
            kept.Active = true;
            return kept;
        }

        if (!_templates.TryGetValue(objName, out var template))
        {
            template = _templates[objName] = Assets.Load<SceneObject>($"UIPanel/{objName}");
        }
        if (!template) return null;
        var copy = EngineObject.Copy(template, parent);
        copy.Name = objName;
        return copy;
    }

    public void RecycleObj(SceneObject obj)
    {
        obj.Active = false;
        if (!_pool.TryGetValue(obj.Name, out var waiting)) waiting = _pool[obj.Name] = [];
        waiting.Enqueue(obj);
    }

    /// <summary>Has no effect: the kept objects end with their parents.</summary>
    public void DestroyAll()
    {
    }
}
