using System.Reflection;

namespace Lumo;

/// <summary>
/// Fills the component fields of a screen from the objects of the same names in it. Of several, the last one wins.
/// </summary>
public static class FieldBinder
{
    /// <param name="nonPublic">Also fields that are not public, but for the private ones of base classes.</param>
    /// <param name="rebind">Also fields that hold something already.</param>
    public static void Bind(Component owner, bool nonPublic = false, bool rebind = false)
    {
        var fields = new Dictionary<string, FieldInfo>();
        var flags = BindingFlags.Instance | BindingFlags.Public | (nonPublic ? BindingFlags.NonPublic : 0);
        foreach (var field in owner.GetType().GetFields(flags))
        {
            if (!field.FieldType.IsSubclassOf(typeof(Component))) continue;
            if (rebind || EngineObject.IsNone(field.GetValue(owner))) fields.TryAdd(field.Name, field);
        }
        if (fields.Count == 0) return;

        foreach (var node in All<Node>(owner))
        {
            if (!fields.TryGetValue(node.Name, out var field)) continue;
            var component = node.Object.Get(field.FieldType);
            if (component != null) field.SetValue(owner, component);
            else EngineLog.Warn($"Component not found: {field.Name}", owner);
        }
    }

    /// <summary>The components on the owner's object and below it, inactive ones too.</summary>
    internal static T[] All<T>(Component owner) where T : Component
    {
        var found = new List<T>();
        owner.AllInChildren(found, inactive: true);
        return [.. found];
    }
}
