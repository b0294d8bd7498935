namespace Lumo.Character;

/// <summary>The marks of one kind, by user. They are made from a template of their name.</summary>
sealed class MarkTable<T> where T : Component
{
    readonly Dictionary<long, T> _marks = [];
    SceneObject? _template;

    public T? this[long userId] => _marks.GetValueOrDefault(userId).OrNull();

    public IEnumerable<T> All => _marks.Values.Where(mark => mark);

    /// <summary>Takes no memory, for every frame.</summary>
    public void FindInView(List<T> found)
    {
        found.Clear();
        foreach (var mark in _marks.Values)
        {
            if (mark.OrNull() is OverheadMark { IsInView: true }) found.Add(mark);
        }
    }

    /// <summary>That of the user, made if need be, below the parent and under all others there.</summary>
    public T Get(long userId, Node parent)
    {
        if (this[userId].OrNull() is not { } mark)
        {
            _template = _template.OrNull() ?? Assets.Load<SceneObject>("Sticker/" + typeof(T).Name)!;
            _marks[userId] = mark = EngineObject.Copy(_template, parent).Get<T>()!;
        }

        mark.Node.SetParent(parent, keepWorld: false);
        mark.Node.MoveFirst();
        return mark;
    }

    public void Remove(long userId)
    {
        if (_marks.Remove(userId, out var mark)) EngineObject.Destroy(mark.OrNull()?.Object);
    }

    public void Clear()
    {
        foreach (var userId in _marks.Keys.ToArray()) Remove(userId);
    }

    public void Show(bool state)
    {
        foreach (var mark in All) mark.Object.Active = state;
    }
}
