namespace Lumo.Engine;

/// <summary>The names of colours, fonts and distances, and the styles of widgets: "style/style.xml".</summary>
internal sealed class StyleSheet
{
    readonly Dictionary<string, string> _colors = [], _fonts = [], _spaces = [];
    readonly Dictionary<(string Widget, string Name), List<TemplateAttribute>> _styles = [];

    public StyleSheet(MarkupFile? file)
    {
        if (file == null) return;
        foreach (var element in file.Root.Elements())
        {
            var tag = element.Name.LocalName;
            var attributes = element.Attributes()
                .Select(a => new TemplateAttribute(a.Name.LocalName, a.Value, file.Where(a))).ToList();
            if (tag switch { "Color" => _colors, "Font" => _fonts, "Space" => _spaces, _ => null } is { } names)
            {
                foreach (var attribute in attributes) names[attribute.Name] = attribute.Value;
            }
            else if (tag == "ProperNames") ProperNames.UnionWith(ValueText.Words(element.Value));
            else _styles[(tag, element.Attribute("Name")?.Value ?? "")] = attributes.FindAll(a => a.Name != "Name");
        }
    }

    /// <summary>Words that are the same in every language and so may stand in a template.</summary>
    public HashSet<string> ProperNames { get; } = [];

    /// <summary>
    /// Adds what the element's styles and the widget's defaults say and the element does not. A later style wins.
    /// </summary>
    public void Apply(TemplateElement element, string widget, Faults faults)
    {
        var names = ValueText.Words(element["Style"] ?? "");
        foreach (var name in Enumerable.Reverse(names))
        {
            if (!AddMissing(element, widget, name)) faults.Add(element.Source, $"{widget} has no style \"{name}\".");
        }

        AddMissing(element, widget, style: "");
    }

    /// <summary>A colour that widgets take when nothing is said; black in a style without it.</summary>
    public Color Usual(string name) => _colors.ContainsKey(name) ? Color(name) : Engine.Color.Black;

    /// <summary>Hexadecimal digits, a name or "none", optionally with "/" and per cent of its alpha.</summary>
    public Color Color(string text)
    {
        if (text == "none") return Engine.Color.Clear;
        var halves = text.Split('/', 2);
        var hex = _colors.GetValueOrDefault(halves[0], halves[0]);
        if (hex is not ['#', .. var digits] || !Engine.Color.TryHex(digits, out var color))
            throw new MarkupException($"\"{halves[0]}\" is no colour.");
        if (halves.Length > 1) color.A *= ValueText.Number(halves[1]) / 100;
        return color;
    }

    /// <summary>A number or the name of a distance.</summary>
    public float Length(string text) => ValueText.Number(_spaces.GetValueOrDefault(text, text));

    public float[] Lengths(string text) => Array.ConvertAll(ValueText.Words(text), Length);

    /// <summary>One length for all sides, "x y", or "left top right bottom".</summary>
    public (float Left, float Top, float Right, float Bottom) Sides(string text) => Lengths(text) switch
    {
        [var all] => (all, all, all, all),
        [var x, var y] => (x, y, x, y),
        [var left, var top, var right, var bottom] => (left, top, right, bottom),
        _ => throw new MarkupException("One, two or four lengths are expected."),
    };

    public Edges Edges(string text)
    {
        var (left, top, right, bottom) = Sides(text);
        return new Edges((int)left, (int)right, (int)top, (int)bottom);
    }

    /// <summary>
    /// A font style or a size, optionally followed by a weight, which is the name of the font's file.
    /// </summary>
    public (float Size, string Weight) Font(string text)
    {
        var words = ValueText.Words(text);
        if (words.Length is not (1 or 2))
        {
            throw new MarkupException("A font style or size and at most a weight are expected.");
        }
        var style = ValueText.Words(_fonts.GetValueOrDefault(words[0], words[0]));
        if (!char.IsDigit(style[0][0])) throw new MarkupException($"\"{words[0]}\" is no font style.");
        var weight = words.ElementAtOrDefault(1) ?? style.ElementAtOrDefault(1) ?? "regular";
        return (ValueText.Number(style[0]), weight);
    }

    /// <summary>False when the widget has no such style.</summary>
    bool AddMissing(TemplateElement element, string widget, string style)
    {
        if (!_styles.TryGetValue((widget, style), out var attributes)) return false;
        foreach (var attribute in attributes)
        {
            if (!element.Has(attribute.Name)) element.Attributes.Add(attribute);
        }

        return true;
    }
}
