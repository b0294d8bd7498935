namespace Lumo.Engine;

/// <summary>A place in a content file.</summary>
public readonly record struct SourceLine(string File, int Line)
{
    public override string ToString() => $"{File}:{Line}";
}

/// <summary>An attribute after parameters were filled in, with the place that wrote it.</summary>
public readonly record struct TemplateAttribute(string Name, string Value, SourceLine Source);

/// <summary>
/// One element of a template after its parts, repeats and copies of other templates were written out.
/// </summary>
public sealed class TemplateElement(string tag, SourceLine source)
{
    public string Tag { get; set; } = tag;

    public SourceLine Source { get; } = source;

    public List<TemplateAttribute> Attributes { get; } = [];

    /// <summary>Objects below it; of a component or record: its lists and records.</summary>
    public List<TemplateElement> Children { get; } = [];

    /// <summary>Further components, with the class name as tag.</summary>
    public List<TemplateElement> Uses { get; } = [];

    /// <summary>Which one, from 0, of how many it is when it was repeated.</summary>
    public (int Index, int Count) Repeat { get; internal set; } = (0, 1);

    /// <summary>What was made of it; none before it is built.</summary>
    public SceneObject? Object { get; internal set; }

    /// <summary>The name of its object.</summary>
    public string Name => this["Name"] ?? DefaultName;

    internal string DefaultName { get; set; } = tag;

    /// <summary>Made by a widget for itself, not written in a file.</summary>
    internal bool Implied { get; init; }

    /// <summary>Its width is that of its folder, which any group overrules.</summary>
    internal bool UsualWidth { get; set; }

    /// <summary>None for an absent attribute; writing none removes it.</summary>
    public string? this[string name]
    {
        get => IndexOf(name) is >= 0 and var at ? Attributes[at].Value : null;
        set
        {
            if (value != null) Set(new TemplateAttribute(name, value, Source));
            else if (IndexOf(name) is >= 0 and var at) Attributes.RemoveAt(at);
        }
    }

    /// <summary>This element and all below it, depth first.</summary>
    public List<TemplateElement> Tree()
    {
        var all = new List<TemplateElement>();
        Collect(this);
        return all;

        void Collect(TemplateElement element)
        {
            all.Add(element);
            foreach (var child in element.Children) Collect(child);
        }
    }

    internal bool Has(string name) => IndexOf(name) >= 0;

    internal void Set(TemplateAttribute attribute)
    {
        if (IndexOf(attribute.Name) is >= 0 and var at) Attributes[at] = attribute;
        else Attributes.Add(attribute);
    }

    internal int IndexOf(string name)
    {
        for (var i = 0; i < Attributes.Count; i++)
        {
            if (Attributes[i].Name == name) return i;
        }
        return -1;
    }
}
