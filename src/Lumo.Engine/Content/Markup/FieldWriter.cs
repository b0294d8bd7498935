/*
 * Writes attribute texts and child elements into the members of an object, going down into nested
 * records. Fill sends attributes to Set and groups of child elements to SetRecords; Record creates
 * or reuses a nested object and calls Fill on it again. Values turns a text into a plain value, an
 * asset, a template or objects of the tree. Mistakes are thrown as MarkupException and caught in
 * Set or Fill, so one bad member does not keep the others from being set.
 */
using System.Collections;

namespace Lumo.Engine;

/// <summary>Sets the members of components and records from attributes and child elements.</summary>
internal sealed class FieldWriter(AssetFile file, StyleSheet style, ObjectNames names, Faults faults)
{
    /// <summary>Every attribute is a member, every child element a record or an entry of a list.</summary>
    /// <param name="from">The object from which names are looked for; none in a data asset.</param>
    public void Fill(object target, TemplateElement element, SceneObject? from)
    {
        foreach (var attribute in element.Attributes)
        {
            // Events are passed over here, since they are no values to store.
            if (!EventBinder.IsEvent(attribute.Name)) Set(target, attribute, from);
        }
        // Children with the same tag are set together, because a list member receives its entries
        // in a single call.
        foreach (var entries in element.Children.GroupBy(child => child.Tag))
        {
            try
            {
                SetRecords(target, Member(target, entries.Key), [.. entries], from);
            }
            catch (MarkupException e)
            {
                faults.Add(entries.First().Source, $"<{entries.Key}>: {e.Message}");
            }
        }
    }

    public void Set(object target, TemplateAttribute attribute, SceneObject? from) => faults.Try(attribute, () =>
    {
        var member = Member(target, attribute.Name);
        if (Reflect.EntryType(member.Type) is not { } entry)
        {
            member.Set(target, Value(member.Type, attribute.Value, from));
            return;
        }

        // One text may give several entries, as a name can match more than one object.
        var values = ValueText.Entries(attribute.Value).SelectMany(text => Values(entry, text, from));
        member.SetEntries(target, [.. values]);
    });

    static StoredMember Member(object target, string name) => StoredMember.Of(target.GetType()).GetValueOrDefault(name)
        ?? throw new MarkupException($"{target.GetType().Name} has no field \"{name}\".");

    void SetRecords(object target, StoredMember member, List<TemplateElement> elements, SceneObject? from)
    {
        if (member.Type.IsAssignableTo(typeof(IDictionary)))
        {
            SetPairs(target, member, elements, from);
        }
        else if (Reflect.EntryType(member.Type) is { } entry)
        {
            // The entries are new records that replace the list's content, unlike the single
            // record below, which is filled on top of what the member holds.
            member.SetEntries(target, elements.ConvertAll(e => Record(entry, null, e, from)));
        }
        else
        {
            if (elements.Count > 1) throw new MarkupException("It is no list.");
            var record = Record(member.Type, member.Get(target), elements[0], from);
            // A member that cannot be set has still been changed, because its present object was
            // filled in place.
            if (member.CanSet) member.Set(target, record);
        }
    }

    /// <summary>Each element has a "key" and either a "value" or the fields of a record.</summary>
    void SetPairs(object target, StoredMember member, List<TemplateElement> elements, SceneObject? from)
    {
        var types = member.Type.GetInterface("IDictionary`2")?.GenericTypeArguments
            ?? throw new MarkupException("Its keys have no type.");
        // Existing pairs stay; an entry with the same key replaces the old one, and the later of
        // two equal keys wins.
        var pairs = (IDictionary)(member.Get(target) ?? Activator.CreateInstance(member.Type))!;
        foreach (var element in elements)
        {
            var key = Value(types[0], element["key"] ?? throw new MarkupException("An entry needs a key."), from)!;
            // Removed before Record runs, which would take it for a field. It also leaves "value"
            // as the only attribute in key="a" value="5", so that 5 is read as a plain value.
            element["key"] = null;
            pairs[key] = Record(types[1], null, element, from);
        }
        if (member.CanSet) member.Set(target, pairs);
    }

    /// <summary>An element whose type is no record gives its value as "value", which lets texts hold commas.</summary>
    object? Record(Type type, object? present, TemplateElement element, SceneObject? from)
    {
        // A type that has its own member "value" is filled as a record instead.
        if (element.Attributes is [{ Name: "value" } only] && !StoredMember.Of(type).ContainsKey("value"))
        {
            return Value(type, only.Value, from);
        }
        if (type.IsAbstract || type == typeof(string) || Reflect.LivesInTree(type))
        {
            throw new MarkupException($"{type.Name} is no record: write value=\"…\".");
        }
        try
        {
            // Creates an object only when none was passed in, and accepts a constructor that is
            // not public.
            present ??= Activator.CreateInstance(type, nonPublic: true)!;
        }
        catch (MissingMethodException)
        {
            throw new MarkupException($"{type.Name} has no constructor without arguments.");
        }
        Fill(present, element, from);
        return present;
    }

    /// <summary>
    /// Where a name matches several objects, a single member takes the first.
    /// </summary>
    object? Value(Type type, string text, SceneObject? from) => Values(type, text, from).First();

    /// <summary>
    /// The order of the tests matters: plain types first, then "none", then "@" for a template,
    /// then assets, and last the objects of the tree. The empty text is dealt with before its first
    /// character is looked at.
    /// </summary>
    IEnumerable<object?> Values(Type type, string text, SceneObject? from)
    {
        if (ValueText.Read(type, text, style) is { } plain) return [plain];
        if (!type.IsAssignableTo(typeof(EngineObject)) && !type.IsInterface)
            throw new MarkupException($"A {type.Name} is written as a child element.");
        if (text is "" or "none") return [null];
        if (text[0] == '@') return Template(type, text[1..]);
        // Without a tree to search, or for a type that does not live in one, the text names an
        // asset.
        if (from == null || !Reflect.LivesInTree(type)) return [file.Require(type, text)];

        var found = names.Find(text, from, o => ObjectNames.As(type, o) != null);
        if (found.Count > 0) return found.Select(o => ObjectNames.As(type, o));
        // Searches again without the type, only to tell a missing object from one of the wrong
        // type in the message.
        var exists = names.Find(text, from, _ => true).Count > 0;
        throw new MarkupException(exists ? $"\"{text}\" is no {type.Name}." : $"There is no object \"{text}\".");
    }

    /// <summary>
    /// Gives the template's root itself or what it offers as the wanted type; an array of one, to
    /// suit Values.
    /// </summary>
    object?[] Template(Type type, string name)
    {
        var root = file.Find<SceneObject>(name);
        if (root == null) throw new MarkupException($"There is no template \"{name}\".");
        var part = ObjectNames.As(type, root);
        return part != null ? [part] : throw new MarkupException($"The root of {name} is no {type.Name}.");
    }
}
