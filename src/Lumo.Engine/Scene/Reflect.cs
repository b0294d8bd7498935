using System.Reflection;

namespace Lumo.Engine;

/// <summary>What templates, copies and JSON all ask of a class.</summary>
static class Reflect
{
    /// <summary>The instance members that a class itself declares, public or not.</summary>
    public const BindingFlags Own =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static bool IsEngine(Type type) => type.Assembly == typeof(Reflect).Assembly;

    public static bool IsList(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>);

    /// <summary>Of an array or list; none for other types.</summary>
    public static Type? EntryType(Type type) => IsList(type) ? type.GenericTypeArguments[0] : ArrayEntry(type);

    /// <summary>An engine object, or an array or list of them.</summary>
    public static bool RefersToEngineObjects(Type type) =>
        (EntryType(type) ?? type).IsAssignableTo(typeof(EngineObject));

    /// <summary>A scene object, a component, or an interface that a component may have.</summary>
    public static bool LivesInTree(Type type) =>
        type == typeof(SceneObject) || type.IsAssignableTo(typeof(Component)) || type.IsInterface;

    static Type? ArrayEntry(Type type) => type.IsArray ? type.GetElementType() : null;
}
