using System.Collections;
using System.Reflection;

namespace Lumo.Engine;

/// <summary>
/// What a content file can set by name: a public field, a <see cref="StoredAttribute"/> field, any field that refers to
/// engine objects, or a public property.
/// </summary>
internal sealed class StoredMember
{
    static readonly Dictionary<Type, Dictionary<string, StoredMember>> ByOwner = [];

    readonly PropertyInfo? _property;

    StoredMember(FieldInfo field) => (Field, Type) = (field, field.FieldType);

    StoredMember(PropertyInfo property) => (_property, Type) = (property, property.PropertyType);

    public Type Type { get; }

    /// <summary>None for a property.</summary>
    public FieldInfo? Field { get; }

    public bool CanSet => _property == null || _property.SetMethod is { IsPublic: true };

    /// <summary>A member of a derived class hides one of the same name above it.</summary>
    public static IReadOnlyDictionary<string, StoredMember> Of(Type owner)
    {
        if (ByOwner.TryGetValue(owner, out var members)) return members;
        members = owner.BaseType is { } above ? new(Of(above)) : [];
        foreach (var field in owner.GetFields(Reflect.Own))
        {
            var stored = field.IsPublic || field.IsDefined(typeof(StoredAttribute));
            if (stored || Reflect.RefersToEngineObjects(field.FieldType)) members[field.Name] = new StoredMember(field);
        }
        foreach (var property in owner.GetProperties(Reflect.Own))
        {
            if (property.GetMethod is { IsPublic: true } && property.GetIndexParameters().Length == 0)
                members[property.Name] = new StoredMember(property);
        }
        return ByOwner[owner] = members;
    }

    public object? Get(object owner) => Field != null ? Field.GetValue(owner) : _property!.GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (!CanSet) throw new MarkupException("It can only be read.");
        if (Field != null) Field.SetValue(owner, value);
        else _property!.SetValue(owner, value);
    }

    /// <summary>Makes an array or list hold exactly these entries.</summary>
    public void SetEntries(object owner, IReadOnlyList<object?> entries)
    {
        if (Type.IsArray)
        {
            var array = Array.CreateInstanceFromArrayType(Type, entries.Count);
            for (var i = 0; i < entries.Count; i++) array.SetValue(entries[i], i);
            Set(owner, array);
            return;
        }
        var list = (IList)(CanSet ? Activator.CreateInstance(Type) : Get(owner))!;
        list.Clear();
        foreach (var entry in entries) list.Add(entry);
        if (CanSet) Set(owner, list);
    }
}
