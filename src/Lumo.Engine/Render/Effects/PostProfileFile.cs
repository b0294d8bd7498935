using System.Xml.Linq;

namespace Lumo.Engine;

/// <summary>Reads a profile: one element for each effect, named after its class.</summary>
static class PostProfileFile
{
    public static PostProfile Read(XElement root, AssetFile file) =>
        new([.. root.Elements().Select(element => ReadEffect(element, file))]);

    static PostEffect ReadEffect(XElement element, AssetFile file)
    {
        PostEffect effect = element.Name.LocalName switch
        {
            nameof(Bloom) => new Bloom { Threshold = Number("Threshold", 1), Strength = Number("Strength", 0) },
            nameof(Vignette) => new Vignette { Strength = Number("Strength", 0) },
            nameof(Marker) => new Marker { Name = Text("Name") ?? "" },
            nameof(AmbientOcclusion) => new AmbientOcclusion(),
            nameof(ColorLookup) => new ColorLookup
            {
                Texture = Text("Src") is { } name ? file.Find<Texture>(name) : null,
                Contribution = Number("Amount", 1),
            },
            nameof(ColorAdjust) => new ColorAdjust
            {
                Brightness = Number("Brightness", 1),
                Contrast = Number("Contrast", 1),
                Saturation = Number("Saturation", 1),
                Tint = Color.FromVector(ShaderFile.ParseValue(Text("Tint") ?? "#FFF")),
            },
            var other => throw new FormatException($"There is no effect {other}."),
        };
        effect.Active = (bool?)element.Attribute("Active") ?? true;
        return effect;

        string? Text(string attribute) => (string?)element.Attribute(attribute);

        float Number(string attribute, float usual) => (float?)element.Attribute(attribute) ?? usual;
    }
}
