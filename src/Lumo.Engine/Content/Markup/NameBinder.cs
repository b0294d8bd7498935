using System.Collections;

namespace Lumo.Engine;

/// <summary>
/// Lets each object fill the empty field of its own name in the nearest component above it that has such a field of a
/// fitting type. An array or list "buttons" takes "buttons1", "buttons2" and so on.
/// </summary>
internal static class NameBinder
{
    public static void Bind(List<TemplateElement> elements)
    {
        var lists = new Dictionary<(Component Owner, StoredMember Member), SortedList<int, object?>>();
        var components = new List<Component>();

        // The children that widgets make for themselves come last: their plain names must not take the field of a
        // written object.
        foreach (var element in elements.Where(e => !e.Implied).Concat(elements.Where(e => e.Implied)))
        {
            var child = element.Object;
            if (child == null) continue;
            var stem = child.Name.TrimEnd('0', '1', '2', '3', '4', '5', '6', '7', '8', '9');
            var numbered = int.TryParse(child.Name.AsSpan(stem.Length), out var number);
            var taken = false;
            for (var above = child.Node.Parent; above != null && !taken; above = above.Parent)
            {
                above.Object.All(components);
                foreach (var component in components)
                {
                    if (Reflect.IsEngine(component.GetType())) continue;
                    taken |= Fill(component, child) || numbered && Collect(component, child, stem, number, lists);
                }
            }
        }
        foreach (var ((owner, member), entries) in lists) member.SetEntries(owner, [.. entries.Values]);
    }

    /// <summary>The public fields for objects that a component's own class declares and that are still empty.</summary>
    public static IEnumerable<string> Unbound(Component component) =>
        from member in StoredMember.Of(component.GetType()).Values
        let field = member.Field
        where field is { IsPublic: true } && field.DeclaringType == component.GetType()
        where !field.IsDefined(typeof(NonSerializedAttribute), false)
        where member.Type == typeof(SceneObject) || member.Type.IsAssignableTo(typeof(Component))
        where member.Get(component) == null
        select field.Name;

    static bool Fill(Component owner, SceneObject child)
    {
        if (FieldOf(owner, child.Name) is not { } member || Fitting(member.Type, child) is not { } value) return false;
        if (EngineObject.IsNone(member.Get(owner))) member.Set(owner, value);
        return true;
    }

    static bool Collect(Component owner, SceneObject child, string stem, int number,
        Dictionary<(Component, StoredMember), SortedList<int, object?>> lists)
    {
        if (FieldOf(owner, stem) is not { } member || Reflect.EntryType(member.Type) is not { } type) return false;
        if (Fitting(type, child) is not { } value) return false;
        if (member.Get(owner) is IList present && present.Cast<object?>().Any(entry => entry != null)) return true;
        if (!lists.TryGetValue((owner, member), out var entries)) lists[(owner, member)] = entries = [];
        entries.TryAdd(number, value);
        return true;
    }

    static StoredMember? FieldOf(Component owner, string name)
    {
        var member = StoredMember.Of(owner.GetType()).GetValueOrDefault(name);
        return member?.Field is { } field && !Reflect.IsEngine(field.DeclaringType!) ? member : null;
    }

    static object? Fitting(Type type, SceneObject child) =>
        Reflect.LivesInTree(type) ? ObjectNames.As(type, child) : null;
}
