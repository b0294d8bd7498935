using System.Xml.Linq;
using Lumo.Content.Building;

namespace Lumo.Content.Steps.Avatars;

/// <summary>Short words for putting templates and records together.</summary>
static class Markup
{
    /// <summary>Attributes without a value, or with an empty text, are left out.</summary>
    public static XElement Element(string name, params (string Name, object? Value)[] attributes) =>
        new(name, attributes.Where(a => a.Value is not (null or "")).Select(a => new XAttribute(a.Name, a.Value!)));

    public static XElement With(this XElement element, params object?[] children)
    {
        element.Add(children);
        return element;
    }

    public static string List(IEnumerable<string> entries) => string.Join(", ", entries);

    public static BundleItem AsItem(this XElement element, string name, AssetKind kind) =>
        BundleItem.Xml(name, kind, element.ToString());
}
