namespace Orvin.Foundation.Pool;

/// <summary>A strategy that watches one pool, frame by frame.</summary>
public interface IAutoStrategy<T> : IUpdatable where T : class
{
    IObjectPool<T> Pool { get; }

    void OnRelease(T obj);

    void OnGet(T obj);
}
