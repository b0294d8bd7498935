namespace Orvin.Foundation.Pool;

/// <summary>Pools by key whose objects are made and destroyed by callbacks that are told the key.</summary>
public class ObjectPoolDict<TKey, TObject>(
    Func<TKey, TObject?>? createAction, Action<TKey, TObject>? destroyAction = null, int initialSize = 0)
    : ObjectPoolDictBase<TKey, TObject, ObjectPool<TObject>>(initialSize)
    where TKey : notnull
    where TObject : class
{
    protected override ObjectPool<TObject> NewPool(TKey key) =>
        new(() => createAction?.Invoke(key), obj => destroyAction?.Invoke(key, obj), InitialSize);

    protected override void OnDestroy()
    {
        base.OnDestroy();
        createAction = null;
        destroyAction = null;
    }
}
