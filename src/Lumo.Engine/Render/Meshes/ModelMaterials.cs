using System.IO.Enumeration;
using System.Text.Json.Nodes;
using Gltf = SharpGLTF.Schema2;

namespace Lumo.Engine;

/// <summary>
/// The materials of a model file. Their names choose the shader through "materials.txt"; extras that begin with "_" set
/// properties.
/// </summary>
sealed class ModelMaterials(Gltf.ModelRoot model)
{
    static readonly Rule[] Rules = [.. TextTable.Read(ShaderFile.Text("materials.txt")).Select(line => new Rule(line))];

    readonly Dictionary<int, Material> _materials = [];
    readonly Dictionary<int, Texture?> _textures = [];

    public Material For(Gltf.Material? source)
    {
        var index = source?.LogicalIndex ?? -1;
        if (!_materials.TryGetValue(index, out var material))
        {
            _materials[index] = material = source == null ? new Material(Rules[^1].Shader) : Read(source);
        }

        return material;
    }

    Material Read(Gltf.Material source)
    {
        var name = source.Name ?? "";
        var extras = source.Extras as JsonObject ?? [];
        var rule = Array.Find(Rules, rule =>
            FileSystemName.MatchesSimpleExpression(rule.Name, name, ignoreCase: false)) ?? Rules[^1];
        var material =
            new Material((string?)extras["shader"] ?? rule.Shader) { Name = name, TwoSided = source.DoubleSided };
        MaterialFile.SwitchOn(material, rule.Switches);
        if (source.Alpha == Gltf.AlphaMode.BLEND && material.File.SwitchBit("_BLEND_ON") != 0)
        {
            material.SetSwitch("_BLEND_ON", true);
        }

        if (source.FindChannel("BaseColor") is { } channel)
        {
            if (channel.Color != Vector4.One) material.SetColor(rule.Color, ModelMeshes.DisplayColor(channel.Color));
            if (material.Has(rule.Picture)) material.SetTexture(rule.Picture, Picture(channel.Texture?.PrimaryImage));
        }

        material.SetTexture("_LightTex", Picture(source.FindChannel("Occlusion")?.Texture?.PrimaryImage));
        foreach (var (key, value) in extras)
        {
            var property = key switch { "pull" => "_Pull", "suit" => "_SuitColor", _ => key };
            if (value == null || !material.Has(property)) continue;
            var text = value is JsonArray numbers ? string.Join(' ', numbers) : value.ToString();
            material.SetFromText(property, text, picture =>
                Picture(model.LogicalImages.FirstOrDefault(image => image.Name == picture)));
        }

        return material;
    }

    Texture? Picture(Gltf.Image? image)
    {
        if (image == null) return null;
        if (_textures.TryGetValue(image.LogicalIndex, out var known)) return known;
        var texture = Texture.Decode(image.Content.Content.ToArray()).OrNull()
            ?? throw new FormatException($"The picture {image.Name} is unreadable.");
        texture.Name = image.Name ?? "";
        return _textures[image.LogicalIndex] = texture;
    }

    sealed class Rule(TableLine line)
    {
        public string Name { get; } = line.Fields[0];

        public string Shader { get; } = line.Fields[1];

        public string Switches { get; } = line.Fields[2].Trim('-');

        public string Color { get; } = line.Fields[3];

        public string Picture { get; } = line.Fields[4];
    }
}
