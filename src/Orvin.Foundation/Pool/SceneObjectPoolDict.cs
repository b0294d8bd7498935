namespace Orvin.Foundation.Pool;

/// <summary>Scene-object pools whose templates come from callbacks.</summary>
public class SceneObjectPoolDict<TKey>(
    Func<TKey, SceneObject?>? load, Action<TKey, SceneObject>? unload, Node? parent, int initialSize = 0)
    : SceneObjectPoolDictBase<TKey>(parent, initialSize)
    where TKey : notnull
{
    protected override SceneObject? LoadTemplate(TKey key) => load?.Invoke(key);

    protected override void UnLoadTemplate(TKey key, SceneObject template) => unload?.Invoke(key, template);
}

public class SceneObjectPoolIntDict(
    Func<int, SceneObject?>? load, Action<int, SceneObject>? unload, Node? parent, int initialSize = 0)
    : SceneObjectPoolDict<int>(load, unload, parent, initialSize);

public class SceneObjectPoolStringDict(
    Func<string, SceneObject?>? load, Action<string, SceneObject>? unload, Node? parent, int initialSize = 0)
    : SceneObjectPoolDict<string>(load, unload, parent, initialSize);

public class SceneObjectPoolTypeDict(
    Func<Type, SceneObject?>? load, Action<Type, SceneObject>? unload, Node? parent, int initialSize = 0)
    : SceneObjectPoolDict<Type>(load, unload, parent, initialSize);
