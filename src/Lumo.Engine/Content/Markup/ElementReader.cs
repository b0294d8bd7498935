namespace Lumo.Engine;

/// <summary>
/// One element while its object is made. It remembers which attributes were understood; the rest are fields of its
/// component. A value that does not parse is noted as a fault and reads as absent.
/// </summary>
internal sealed class ElementReader(
    TemplateElement element, SceneObject made, AssetFile file, StyleSheet style, Faults faults)
{
    readonly HashSet<string> _taken = ["Name", "Style", "Sample", "Optional", "UniqueNames"];

    public TemplateElement Element => element;

    public SceneObject Object => made;

    public StyleSheet Style => style;

    /// <summary>The component that the element stands for; none for a plain box or node.</summary>
    public Component? Own { get; private set; }

    /// <summary>The class that the element names; none for a widget of the engine.</summary>
    public Type? Class { get; init; }

    /// <summary>The nearest group of toggles above.</summary>
    public ToggleGroup? Toggles { get; init; }

    /// <summary>Where the children go when that is not the object itself.</summary>
    public SceneObject? Holder { get; set; }

    public IEnumerable<TemplateAttribute> Rest =>
        element.Attributes.Where(attribute => !_taken.Contains(attribute.Name));

    public bool Has(string name) => element.Has(name);

    public string? Text(string name)
    {
        var value = element[name];
        if (value != null) _taken.Add(name);
        return value;
    }

    /// <summary>Hands the value on if there is one.</summary>
    public void With(string name, Action<string> use)
    {
        if (Text(name) is not { } value) return;
        faults.Try(element.Attributes[element.IndexOf(name)], () => use(value));
    }

    public T? Value<T>(string name, Func<string, T> parse) where T : struct
    {
        if (!Has(name)) return null;
        T? result = null;
        With(name, text => result = parse(text));
        return result;
    }

    public bool? Flag(string name) => Value(name, ValueText.Flag);

    public int? Whole(string name) => Value(name, ValueText.Whole);

    public float? Length(string name) => Has(name) ? Value(name, style.Length) : null;

    public Color? Color(string name) => Has(name) ? Value(name, style.Color) : null;

    public Vector2? Pair(string name) =>
        Has(name) ? Value(name, text => new Vector2(ValueText.Numbers(text, 2, style))) : null;

    public Vector3? Triple(string name) =>
        Has(name) ? Value(name, text => new Vector3(ValueText.Numbers(text, 3, style))) : null;

    public int? Choice(string name, params string[] allowed) =>
        Has(name) ? Value(name, text => ValueText.Choice(text, allowed)) : null;

    public Align Align(Align usual) =>
        (Has("Align") ? Value("Align", text => ValueText.Align(text, usual)) : null) ?? usual;

    public T? Asset<T>(string name) where T : EngineObject
    {
        T? asset = null;
        With(name, text => asset = (T)file.Require(typeof(T), text));
        return asset;
    }

    /// <summary>
    /// Adds the element's own component: of its class if it names one, which then derives from this one.
    /// </summary>
    public T AddOwn<T>() where T : Component => (T)(Own = made.Add(Class ?? typeof(T)));

    /// <summary>
    /// A child that the widget makes for itself, in the place of this element. Attributes without a value are left out.
    /// </summary>
    public TemplateElement Implied(
        string tag, string name, params ReadOnlySpan<(string Name, string? Value)> attributes)
    {
        var child = new TemplateElement(tag, element.Source) { Implied = true, DefaultName = name };
        foreach (var (attribute, value) in attributes) child[attribute] = value;
        return child;
    }

    /// <summary>The component of this class on the object, added when it is not there yet.</summary>
    public T Part<T>() where T : Component => made.Get<T>().OrNull() ?? made.Add<T>();
}
