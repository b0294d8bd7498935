using System.Xml;
using System.Xml.Linq;

namespace Lumo.Engine;

/// <summary>A parsed XML file of the content.</summary>
internal sealed record MarkupFile(string Name, string Origin, XElement Root)
{
    /// <summary>Any thread. Throws <see cref="XmlException"/>; document types and entities are refused.</summary>
    public static MarkupFile Parse(AssetFile file)
    {
        var settings = new XmlReaderSettings { IgnoreWhitespace = true, IgnoreComments = true };
        using var reader = XmlReader.Create(new MemoryStream(file.Bytes), settings);
        return new MarkupFile(file.Name, file.Origin, XElement.Load(reader, LoadOptions.SetLineInfo));
    }

    /// <summary>None, with a fault, when the file is not well formed.</summary>
    public static MarkupFile? Parse(AssetFile file, Faults faults)
    {
        try
        {
            return Parse(file);
        }
        catch (XmlException e)
        {
            faults.Add(new SourceLine(file.Origin, Math.Max(1, e.LineNumber)), e.Message);
            return null;
        }
    }

    public SourceLine Where(XObject node) => new(Origin, ((IXmlLineInfo)node).LineNumber);
}
