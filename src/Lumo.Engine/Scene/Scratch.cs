namespace Lumo.Engine;

/// <summary>A list borrowed for one call: <c>using var _ = Scratch&lt;T&gt;.Rent(out var list);</c></summary>
public readonly ref struct Scratch<T>
{
    [ThreadStatic] static Stack<List<T>>? _free;

    readonly List<T> _list;

    Scratch(List<T> list) => _list = list;

    public static Scratch<T> Rent(out List<T> list) => new(list = (_free ??= []).TryPop(out var free) ? free : []);

    public void Dispose()
    {
        _list.Clear();
        _free!.Push(_list);
    }
}
