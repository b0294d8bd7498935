namespace Orvin.Foundation.Pool;

/// <summary>Scene-object pools by key. A key without a template gets no pool and hands out none.</summary>
public abstract class SceneObjectPoolDictBase<TKey>(Node? poolParent, int initialSize)
    : ObjectPoolDictBase<TKey, SceneObject, SceneObjectPool>(initialSize)
    where TKey : notnull
{
    protected abstract SceneObject? LoadTemplate(TKey key);

    protected abstract void UnLoadTemplate(TKey key, SceneObject template);

    protected override SceneObjectPool? NewPool(TKey key)
    {
        var template = LoadTemplate(key);
        return template == null ? null : new SceneObjectPool(template, poolParent, InitialSize);
    }

    protected override void OnDisposePool(TKey key, SceneObjectPool pool)
    {
        UnLoadTemplate(key, pool.Template);
        base.OnDisposePool(key, pool);
    }
}
