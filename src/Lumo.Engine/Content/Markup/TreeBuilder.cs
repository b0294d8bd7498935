namespace Lumo.Engine;

/// <summary>
/// Makes the objects of expanded elements, outside all scenes. First all objects with their components, then the fields
/// that may refer to any of them, then the fields that are filled by name.
/// </summary>
internal sealed class TreeBuilder(AssetFile file, Faults faults)
{
    const string InsideTag = "Inside";

    static readonly string[] FlatAttributes = ["At", "W", "H", "Anchors", "Back", "Order", "Touch", "Alpha"];

    readonly ResourceFolder _folder = Assets.Folder;
    readonly List<ElementReader> _readers = [];
    readonly List<(Component Component, TemplateElement Use)> _uses = [];

    /// <summary>In a scene an order outside all rectangles makes a root canvas.</summary>
    public bool IsScene { get; init; }

    /// <summary>Leaves out the application's classes and every reference.</summary>
    public bool LooksOnly { get; init; }

    /// <param name="made">Gets each root before references are followed.</param>
    public List<SceneObject> Build(List<TemplateElement> elements, Action<EngineObject>? made = null)
    {
        var roots = elements.ConvertAll(element => Make(element, null, Seat.Alone, null));
        foreach (var root in roots) made?.Invoke(root);

        var names = new ObjectNames(roots);
        var fields = new FieldWriter(file, _folder.Style, names, faults);
        var events = new EventBinder(_folder.Style, names);
        foreach (var reader in _readers) SetRest(reader, fields, events);
        foreach (var (component, use) in _uses)
        {
            fields.Fill(component, use, component.Object);
            foreach (var attribute in use.Attributes.Where(a => !LooksOnly && EventBinder.IsEvent(a.Name)))
                faults.Try(attribute, () => events.Bind(component.Object, [component], attribute));
        }
        if (!LooksOnly) NameBinder.Bind(_readers.ConvertAll(reader => reader.Element));
        return roots;
    }

    SceneObject Make(TemplateElement element, Node? parent, Seat seat, ToggleGroup? toggles)
    {
        var (widget, type) = Classify(element);
        _folder.Style.Apply(element, widget.Name, faults);
        var flat = widget.Flat ?? (parent is RectNode && !element.Has("Place") || IsFlat(element));
        var o = element.Object = SceneObject.NewTemplate(element.Name, flat || widget.Name is "Sprite3D" or "Text3D");
        if (parent != null) o.Node.SetParent(parent, keepWorld: false);

        var reader = new ElementReader(element, o, file, _folder.Style, faults) { Class = type, Toggles = toggles };
        _readers.Add(reader);
        o.Tag = reader.Text("Tag") ?? "";
        o.Layer = reader.Whole("Layer") ?? UsualLayer(parent, flat);
        o.Active = reader.Flag("Active") ?? true;

        if (widget.Grounded) Decoration.Ground(reader);
        widget.Make(reader);
        if (flat)
        {
            Decoration.Apply(reader, rootCanvas: IsScene && parent is not RectNode);
            Placement.Apply(reader, seat);
        }
        else SpaceWidgets.Place(reader);
        AddUses(reader);

        if (reader.Choice("Toggles", "one", "any") is { } rule)
        {
            toggles = Widgets.ToggleGroup(reader, mayAllBeOff: rule == 1);
        }

        var holder = reader.Holder.OrNull() ?? o;
        var childSeat = Placement.SeatIn(holder);
        foreach (var child in element.Children)
        {
            if (child.Tag == InsideTag) Amend(child, o);
            else if (!IsRecord(child)) Make(child, holder.Node, childSeat, toggles);
        }
        widget.Finish?.Invoke(reader);
        Decoration.Finish(reader);
        return o;
    }

    /// <summary>That of the parent, but the interface begins on its own layer.</summary>
    static int UsualLayer(Node? parent, bool flat)
    {
        if (flat && parent is not RectNode) return SceneObject.InterfaceLayer;
        return parent != null ? parent.Object.Layer : 0;
    }

    /// <summary>
    /// "Inside" makes no object: it gives components, "Active" and "Layer" to those of its "Name" that a model brought along.
    /// </summary>
    void Amend(TemplateElement inside, SceneObject owner)
    {
        foreach (var name in ValueText.Entries(inside.Name))
        {
            var found = new ObjectNames([]).Find(name, owner, _ => true);
            if (found.Count == 0) faults.Add(inside.Source, $"There is no object \"{name}\".");
            foreach (var o in found)
            {
                var reader = new ElementReader(inside, o, file, _folder.Style, faults);
                o.Active = reader.Flag("Active") ?? o.Active;
                o.Layer = reader.Whole("Layer") ?? o.Layer;
                AddUses(reader);
            }
        }
    }

    /// <summary>The widget that an element makes, and its class if it names one.</summary>
    (Widget, Type?) Classify(TemplateElement element)
    {
        if (Widgets.Named(element.Tag) is { } widget) return (widget, null);
        if (Class(element) is not { } type) return (Widgets.StandIn(element), null);
        var derived = Widgets.For(type);
        return (derived, LooksOnly && !Reflect.IsEngine(type) ? null : type);
    }

    Type? Class(TemplateElement element)
    {
        try
        {
            var type = ClassNames.Find(element.Tag)
                ?? throw new MarkupException($"\"{element.Tag}\" is no widget, part or class.");
            if (!type.IsSubclassOf(typeof(Component)) || type.IsAssignableTo(typeof(Node)))
                throw new MarkupException($"{element.Tag} cannot be added to an object.");
            if (type.GetConstructor(Reflect.Own, Type.EmptyTypes) == null)
                throw new MarkupException($"{element.Tag} has no constructor without arguments.");
            return type;
        }
        catch (MarkupException e)
        {
            faults.Add(element.Source, e.Message);
            return null;
        }
    }

    void AddUses(ElementReader reader)
    {
        var (element, o) = (reader.Element, reader.Object);
        foreach (var (attribute, (type, field)) in Templates.Shorthands)
        {
            if (!element.Has(attribute) || reader.Own is not TextGraphic) continue;
            var written = element.Attributes[element.IndexOf(attribute)];
            var use = new TemplateElement(type.Name, written.Source) { Attributes = { written with { Name = field } } };
            if (!LooksOnly) _uses.Add((o.Add(type), use));
            reader.Text(attribute);
        }

        foreach (var use in element.Uses)
        {
            if (Class(use) is not { } type || (LooksOnly && !Reflect.IsEngine(type))) continue;
            var present = o.Components.Find(component => Continues(component, type));
            _uses.Add((present.OrNull() ?? o.Add(type), use));
        }

        // Several colliders or sources on one object are usual; anything else of the same class is the same component
        // again.
        static bool Continues(Component present, Type type) =>
            present.GetType() == type && present is not (Collider or SoundSource or SpringCollider);
    }

    /// <summary>What no widget understood is an event, or a field or record of the element's component.</summary>
    void SetRest(ElementReader reader, FieldWriter fields, EventBinder events)
    {
        var (element, o, own) = (reader.Element, reader.Object, reader.Own);
        var missing = reader.Class == null && !Widgets.IsWidget(element.Tag);
        foreach (var attribute in reader.Rest)
        {
            if (!EventBinder.IsEvent(attribute.Name))
            {
                if (missing || attribute.Name == "Key" && own is TextGraphic) continue;
                if (own != null) fields.Set(own, attribute, o);
                else faults.Add(attribute.Source, $"{element.Tag} has no attribute \"{attribute.Name}\".");
            }
            else if (!LooksOnly)
            {
                var owners = own != null ? o.Components.Prepend(own) : o.Components;
                faults.Try(attribute, () => events.Bind(o, owners, attribute));
            }
        }

        if (missing || element.Children.Find(IsRecord) is not { } first) return;
        var records = new TemplateElement(element.Tag, element.Source);
        records.Children.AddRange(element.Children.Where(IsRecord));
        if (own != null) fields.Fill(own, records, o);
        else faults.Add(first.Source, $"\"{first.Tag}\" is no widget, part or class.");
    }

    /// <summary>Like attributes, child elements with a small letter are fields.</summary>
    static bool IsRecord(TemplateElement element) =>
        !char.IsUpper(element.Tag[0]) && !element.Tag.Contains('.') && !ClassNames.Exists(element.Tag);

    /// <summary>Whether an element of a class, outside all rectangles, belongs to the interface.</summary>
    bool IsFlat(TemplateElement element) => Widgets.Named(element.Tag)?.Flat
        ?? (element.Attributes.Exists(a => FlatAttributes.Contains(a.Name))
            || element.Uses.Exists(use => use.Tag == nameof(Canvas))
            || (!IsScene && element.Children.Exists(IsFlat)));
}
