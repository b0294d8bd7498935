using System.Xml.Linq;

namespace Lumo.Engine;

/// <summary>Attributes of the engine's own asset files.</summary>
static class XmlValues
{
    public static string? Text(this XElement element, string name) => (string?)element.Attribute(name);

    public static string Required(this XElement element, string name) =>
        element.Text(name) ?? throw new MarkupException($"<{element.Name}> needs {name}.");

    public static float Number(this XElement element, string name, float usual) =>
        element.Text(name) is { } text ? ValueText.Number(text) : usual;

    public static float[] Numbers(this XElement element, string name) =>
        Array.ConvertAll(ValueText.Words(element.Text(name) ?? ""), ValueText.Number);

    public static bool Flag(this XElement element, string name) => ValueText.Flag(element.Text(name) ?? "false");
}
