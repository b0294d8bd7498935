/*
 * Clones an object shallowly, then replaces what its fields or elements refer to with copies,
 * recursively. Copy notes each clone in _copies before going deeper, which ends cycles and keeps
 * sharing. Use a new instance for each graph, as DataTool.DeepCopy does, since a second call would
 * return the earlier copies.
 */
using System.Reflection;

namespace Lumo.App.Tool;

/// <summary>
/// Copies records field by field. What was shared, or referred back to itself, does so in the copy too.
/// </summary>
sealed class GraphCopier
{
    const BindingFlags Own =
        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly Func<object, object> Clone =
        typeof(object).GetMethod(nameof(MemberwiseClone), Own)!.CreateDelegate<Func<object, object>>();

    /// <summary>
    /// Compared by reference, so two equal but separate records get two copies.
    /// </summary>
    readonly Dictionary<object, object> _copies = new(ReferenceEqualityComparer.Instance);

    public object? Copy(object? source)
    {
        if (source is null || IsShared(source)) return source;
        if (_copies.TryGetValue(source, out var copy)) return copy;

        copy = _copies[source] = Clone(source);
        if (copy is Array array) CopyElements(array, new int[array.Rank], 0);
        else CopyFields(copy);
        return copy;
    }

    /// <summary>
    /// These stay the same object in the copy; a delegate therefore still calls its original
    /// target.
    /// </summary>
    static bool IsShared(object value) =>
        value is string or Enum or Delegate or MemberInfo or EngineObject || value.GetType().IsPrimitive;

    void CopyElements(Array array, int[] index, int dimension)
    {
        // The shallow clone already holds the primitive values.
        if (array.GetType().GetElementType()!.IsPrimitive) return;
        for (index[dimension] = 0; index[dimension] < array.GetLength(dimension); index[dimension]++)
        {
            if (dimension + 1 < array.Rank) CopyElements(array, index, dimension + 1);
            else array.SetValue(Copy(array.GetValue(index)), index);
        }
    }

    void CopyFields(object record)
    {
        // DeclaredOnly lists one type's fields, so private fields of base types need this walk.
        for (var type = record.GetType(); type != null; type = type.BaseType)
        {
            foreach (var field in type.GetFields(Own))
            {
                var skipped = field.IsDefined(typeof(NonSerializedAttribute));
                // Setting null gives a skipped value-type field its default, such as 0.
                field.SetValue(record, skipped ? null : Copy(field.GetValue(record)));
            }
        }
    }
}
