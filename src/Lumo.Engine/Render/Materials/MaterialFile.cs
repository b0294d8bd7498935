using System.Xml.Linq;

namespace Lumo.Engine;

/// <summary>Reads <c>&lt;Material Shader="sky" Switches="_A_ON" _MainTex="sky_dusk" _Color="#FFF"/&gt;</c>.</summary>
static class MaterialFile
{
    public static Material Read(XElement root, AssetFile file)
    {
        var material =
            new Material((string?)root.Attribute("Shader") ?? throw new FormatException("A material needs a Shader."));
        foreach (var attribute in root.Attributes())
        {
            var name = attribute.Name.LocalName;
            if (name == "Switches") SwitchOn(material, attribute.Value);
            else if (name != "Shader") material.SetFromText(name, attribute.Value, file.Find<Texture>);
        }

        return material;
    }

    public static void SwitchOn(Material material, string keywords)
    {
        foreach (var keyword in keywords.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            material.SetSwitch(keyword, true);
        }
    }
}
