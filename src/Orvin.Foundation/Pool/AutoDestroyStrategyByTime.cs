namespace Orvin.Foundation.Pool;

/// <summary>Tells whether an object has lain in a cache for at least so many real seconds.</summary>
public sealed class AutoDestroyStrategyByTime(float timeout) : IAutoDestroyStrategy
{
    readonly Dictionary<object, double> _inactivedTimeDict = [];

    public void OnRelease(object obj) => _inactivedTimeDict[obj] = Clock.Real;

    public void OnGet(object obj) => _inactivedTimeDict.Remove(obj);

    public bool CheckDestroy(object obj) =>
        _inactivedTimeDict.TryGetValue(obj, out var since) && (float)(Clock.Real - since) >= timeout;

    public void Dispose() => _inactivedTimeDict.Clear();
}
