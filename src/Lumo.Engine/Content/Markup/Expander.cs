/*
 * Turns the XML of a content file into a tree of TemplateElement in which parts, slots, conditions
 * and repeats are resolved. Include opens a file and Add walks its elements; AddOne hands "Put"
 * and part tags to Put and Part, which call Include again for the other file. A Scope travels
 * along and says which file, parameters and repeat number the text belongs to, while the list of
 * open files stops a file from including itself. Problems are noted as faults and the element
 * concerned is left out.
 */
using System.Globalization;
using System.Xml.Linq;

namespace Lumo.Engine;

/// <summary>
/// Writes out parts with their parameters and slots, repeats, conditions and copies of other templates.
/// </summary>
internal sealed class Expander(ResourceFolder folder, Faults faults)
{
    const int MostRepeats = 1000;

    /// <summary>
    /// The origins of the files being read, outermost first. The last one is the file whose
    /// elements are being added, which FillSlot relies on.
    /// </summary>
    readonly List<string> _open = [];

    /// <summary>The files that went into the result.</summary>
    public HashSet<string> Sources { get; } = [];

    public TemplateElement? Expand(MarkupFile file)
    {
        var root = Include(new Scope(file, Declared(file)), file.Where(file.Root));
        root?.DefaultName = file.Name;
        return root;
    }

    TemplateElement? Include(Scope scope, SourceLine from)
    {
        if (_open.Contains(scope.File.Origin))
        {
            faults.Add(from, $"{scope.File.Name} contains itself.");
            return null;
        }
        Sources.Add(scope.File.Origin);
        _open.Add(scope.File.Origin);
        // A nameless parent that only collects the result. It stays empty, and null is returned,
        // when the root was dropped by its condition or could not be made.
        var holder = new TemplateElement("", from);
        Add(scope.File.Root, scope, holder);
        _open.RemoveAt(_open.Count - 1);
        return holder.Children.FirstOrDefault();
    }

    void Add(XElement xml, Scope scope, TemplateElement parent)
    {
        var tag = xml.Name.LocalName;
        if (tag == "Slot")
        {
            FillSlot(scope, parent);
            return;
        }
        // Decided once, before the repeat starts, so "$" here is the number of an enclosing repeat
        // and not of this one.
        if (xml.Attribute("If") is { } condition && Fill(condition, scope) is "" or "false") return;
        if (xml.Attribute("Repeat") is not { } repeat)
        {
            AddOne(xml, scope, parent);
            return;
        }
        // 0 is allowed and makes nothing; 1000 is the last count that passes.
        if (!int.TryParse(Fill(repeat, scope), CultureInfo.InvariantCulture, out var count)
            || count is < 0 or > MostRepeats)
        {
            faults.Add(scope.File.Where(repeat), $"Repeat needs a whole number up to {MostRepeats}.");
            return;
        }
        // "$" counts from 1 but Repeat from 0: with Repeat="3" the second copy reads "$" as 2 and
        // holds (1, 3).
        for (var i = 0; i < count; i++) AddOne(xml, scope with { Number = i + 1 }, parent)?.Repeat = (i, count);
    }

    TemplateElement? AddOne(XElement xml, Scope scope, TemplateElement parent)
    {
        var tag = xml.Name.LocalName;
        var use = IsUse(xml);
        var element = new TemplateElement(use ? tag["Use.".Length..] : tag, scope.File.Where(xml));
        foreach (var attribute in xml.Attributes())
        {
            var name = attribute.Name.LocalName;
            if (name is "If" or "Repeat" or "Params") continue;
            var value = Fill(attribute, scope);
            // Title="{title}" with an empty parameter is left out, as if it had not been written,
            // whereas a literal Title="" is kept.
            var emptiedByParameter = value == "" && attribute.Value != "";
            if (emptiedByParameter) continue;
            element.Attributes.Add(new TemplateAttribute(name, value, scope.File.Where(attribute)));
        }

        var result = element;
        if (!use && tag == "Put") result = Put(element, xml, scope);
        else if (!use && folder.PartPath(tag) is { } part) result = Part(part, element, xml, scope);
        else AddAll(xml.Elements(), scope, element);

        if (result != null) (use ? parent.Uses : parent.Children).Add(result);
        return result;
    }

    void AddAll(IEnumerable<XElement> children, Scope scope, TemplateElement parent)
    {
        foreach (var child in children) Add(child, scope, parent);
    }

    TemplateElement? Put(TemplateElement written, XElement xml, Scope scope)
    {
        var name = written["Of"] ?? "";
        // Taken away so that it is not copied to the root of the template below.
        written["Of"] = null;
        if ((folder.PathOf(name) ?? folder.PartPath(name)) is not { } path)
        {
            faults.Add(written.Source, $"There is no template \"{name}\".");
            return null;
        }
        if (folder.Markup(path, faults) is not { } file) return null;
        // The template sees only the defaults of its own parameters; what was written on "Put"
        // goes to its root instead.
        if (Include(new Scope(file, Declared(file)), written.Source) is not { } root) return null;
        root.DefaultName = file.Name;
        // Set after the template is read, so what the user wrote replaces the template's own
        // attributes.
        foreach (var attribute in written.Attributes) root.Set(attribute);
        AddAll(xml.Elements(), scope, root);
        return root;
    }

    TemplateElement? Part(string path, TemplateElement written, XElement xml, Scope scope)
    {
        if (folder.Markup(path, faults) is not { } file) return null;
        var parameters = Declared(file);
        // An attribute that names a declared parameter becomes its value; the others are set on
        // the root further down.
        foreach (var attribute in written.Attributes)
        {
            if (parameters.ContainsKey(attribute.Name)) parameters[attribute.Name] = attribute.Value;
        }

        // Looks at the file as written, so a slot inside an element that its condition drops still
        // counts, and the user's children are then not appended to the root.
        var hasSlot = file.Root.Descendants("Slot").Any();
        // Number starts at 0 again: "$" in the part's file does not see a repeat around its use.
        var inside = new Scope(file, parameters) { User = xml, UserScope = scope };
        if (Include(inside, written.Source) is not { } root) return null;
        root.DefaultName = file.Name;
        foreach (var attribute in written.Attributes)
        {
            if (!parameters.ContainsKey(attribute.Name)) root.Set(attribute);
        }
        if (!hasSlot) AddAll(xml.Elements(), scope, root);
        return root;
    }

    void FillSlot(Scope scope, TemplateElement parent)
    {
        // Only Part sets these two, so a slot in a file opened directly or by "Put" stays empty.
        if (scope.User == null || scope.UserScope == null) return;

        // What stands in a slot belongs to the file that wrote it, which may well use this part again there.
        var part = _open[^1];
        _open.RemoveAt(_open.Count - 1);
        AddAll(scope.User.Elements(), scope.UserScope, parent);
        _open.Add(part);
    }

    static string Fill(XAttribute attribute, Scope scope)
    {
        var value = attribute.Value;
        // Replaced before the parameters, so a "$" inside a parameter's value is not touched here.
        if (scope.Number > 0) value = value.Replace("$", scope.Number.ToString(CultureInfo.InvariantCulture));
        if (value.Contains('{'))
        {
            // A name in braces that is not declared stays in the text as it is.
            foreach (var (name, given) in scope.Parameters) value = value.Replace($"{{{name}}}", given);
        }

        // ".Title" is short for the key of a text that belongs to this file.
        var isOwnKey = value is ['.', var first, ..] && char.IsLetter(first);
        // In a file named "Shop", ".Title" becomes "Shop/Template/Title"; ".5" stays because a
        // digit follows the dot.
        return isOwnKey ? $"{scope.File.Name}/Template/{value[1..]}" : value;
    }

    static bool IsUse(XElement xml) => xml.Name.LocalName.StartsWith("Use.", StringComparison.Ordinal);

    /// <summary>
    /// "size=3 title" gives "3" for size and an empty text for title. The dictionary is new at each
    /// call, so Part may overwrite the defaults.
    /// </summary>
    static Dictionary<string, string> Declared(MarkupFile file)
    {
        var parameters = new Dictionary<string, string>();
        foreach (var declaration in ValueText.Words(file.Root.Attribute("Params")?.Value ?? ""))
        {
            var halves = declaration.Split('=', 2);
            parameters[halves[0]] = halves.Length > 1 ? halves[1] : "";
        }
        return parameters;
    }

    /// <summary>
    /// The file that is being read, with the values of its parameters and the element that included it.
    /// </summary>
    sealed record Scope(MarkupFile File, Dictionary<string, string> Parameters)
    {
        /// <summary>What "$" stands for; 0 outside repeats.</summary>
        public int Number { get; init; }

        public XElement? User { get; init; }

        public Scope? UserScope { get; init; }
    }
}
