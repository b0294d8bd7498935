namespace Lumo.Engine;

/// <summary>
/// Finds the objects that a file names: first below the one that asks, then below each parent in turn.
/// </summary>
internal sealed class ObjectNames(IReadOnlyList<SceneObject> roots)
{
    /// <summary>
    /// "." is the asking object, "outer>inner" one below another, "name*" all whose names begin so. Only objects that
    /// <paramref name="fits"/> accepts count. Empty when there is none.
    /// </summary>
    public List<SceneObject> Find(string name, SceneObject from, Func<SceneObject, bool> fits)
    {
        if (name == ".") return fits(from) ? [from] : [];
        var steps = name.Split('>');
        var found = new List<SceneObject>();
        for (var scope = from.Node; scope != null && found.Count == 0; scope = scope.Parent)
        {
            Search(scope, true, steps, fits, found);
        }
        for (var i = 0; i < roots.Count && found.Count == 0; i++) Search(roots[i].Node, true, steps, fits, found);
        return name.EndsWith('*') || found.Count < 2 ? found : [found[0]];
    }

    /// <summary>The object itself, or its component of this type.</summary>
    public static EngineObject? As(Type type, SceneObject o) => type.IsInstanceOfType(o) ? o : o.Get(type);

    // The top of a search comes last, so that a child wins over a parent of the same name.
    static void Search(
        Node node, bool top, ReadOnlySpan<string> steps, Func<SceneObject, bool> fits, List<SceneObject> found)
    {
        var step = steps[0];
        var matches = step.EndsWith('*') ? node.Name.AsSpan().StartsWith(step.AsSpan()[..^1]) : node.Name == step;
        var wanted = matches && steps.Length == 1 && fits(node.Object);
        if (wanted && !top) found.Add(node.Object);
        var stepsBelow = matches && steps.Length > 1 ? steps[1..] : steps;
        foreach (var child in node.Children) Search(child, top: false, stepsBelow, fits, found);
        if (wanted && top && found.Count == 0) found.Add(node.Object);
    }
}
