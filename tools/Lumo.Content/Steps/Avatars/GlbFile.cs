using System.Runtime.InteropServices;
using System.Text;
using System.Text.Json.Nodes;

namespace Lumo.Content.Steps.Avatars;

/// <summary>
/// A binary glTF file as its JSON and its one buffer, for the small changes that the build makes to generated models
/// and clips.
/// </summary>
sealed class GlbFile
{
    const uint Magic = 0x46546C67, JsonChunk = 0x4E4F534A, BufferChunk = 0x004E4942;
    const uint Version = 2;
    const int JsonStart = 20, ChunkHeader = 8;

    readonly JsonObject _json;
    readonly Func<byte[]> _buffer;

    GlbFile(JsonObject json, Func<byte[]> buffer) => (_json, _buffer) = (json, buffer);

    /// <summary>Reads the JSON only; the buffer is read when it is needed.</summary>
    public static GlbFile Open(string path)
    {
        using var reader = new BinaryReader(File.OpenRead(path));
        if (reader.BaseStream.Length < JsonStart || reader.ReadUInt32() != Magic)
        {
            throw new InvalidDataException($"{path} is no binary glTF file");
        }
        reader.BaseStream.Position = JsonStart - ChunkHeader;
        var length = reader.ReadInt32();
        reader.ReadUInt32();
        var json = JsonNode.Parse(reader.ReadBytes(length))!.AsObject();
        return new GlbFile(json, () => File.ReadAllBytes(path)[(JsonStart + length + ChunkHeader)..]);
    }

    /// <summary>One of the file's lists: nodes, meshes, materials, animations ...</summary>
    public JsonNode[] this[string list] => [.. _json[list]?.AsArray().OfType<JsonNode>() ?? []];

    public static string NameOf(JsonNode entry) => (string?)entry["name"] ?? "";

    public IEnumerable<string> Names(string list) => this[list].Select(NameOf);

    /// <summary>The values of an accessor, which must fill its part of the buffer without gaps.</summary>
    public T[] Read<T>(int accessor) where T : unmanaged
    {
        var values = this["accessors"][accessor];
        var view = this["bufferViews"][(int)values["bufferView"]!];
        var start = ((int?)view["byteOffset"] ?? 0) + ((int?)values["byteOffset"] ?? 0);
        return MemoryMarshal.Cast<byte, T>(_buffer().AsSpan(start))[..(int)values["count"]!].ToArray();
    }

    /// <summary>The blend shapes of the mesh of this name, in the order of their indices.</summary>
    public List<string> Shapes(string mesh) =>
        [.. Mesh(mesh)?["extras"]?["targetNames"]?.AsArray().Select(name => (string)name!) ?? []];

    public bool Draws(string mesh, string material)
    {
        var (primitives, materials) = (Mesh(mesh)?["primitives"]!.AsArray() ?? [], this["materials"]);
        return primitives.Any(primitive => NameOf(materials[(int)primitive!["material"]!]) == material);
    }

    /// <summary>
    /// The model with shader properties set on its materials, and with the pictures (PNG files) that these name.
    /// </summary>
    public byte[] WithValues(IEnumerable<(string Material, string Property, JsonNode Value)> values,
        IEnumerable<string> pictures)
    {
        foreach (var (material, property, value) in values)
        {
            var entry = this["materials"].First(entry => NameOf(entry) == material);
            (entry["extras"] ??= new JsonObject())[property] = value;
        }

        var buffer = new MemoryStream();
        buffer.Write(_buffer());
        foreach (var picture in pictures)
        {
            var (name, bytes) = (Path.GetFileNameWithoutExtension(picture), File.ReadAllBytes(picture));
            var view = Append("bufferViews", new()
            {
                ["buffer"] = 0,
                ["byteOffset"] = buffer.Length,
                ["byteLength"] = bytes.Length,
            });
            var image = Append("images", new() { ["name"] = name, ["mimeType"] = "image/png", ["bufferView"] = view });
            Append("textures", new() { ["name"] = name, ["source"] = image, ["sampler"] = 0 });
            buffer.Write(bytes);
            buffer.Write(new byte[Aligned(bytes.Length) - bytes.Length]);
        }
        return Pack(buffer);
    }

    /// <summary>
    /// A file of clips with one of them left. Its accessors must lie in a single view, as the generator writes them.
    /// </summary>
    public byte[] OnlyClip(string name)
    {
        var (source, accessors) = (_buffer(), this["accessors"]);
        var clip = this["animations"].First(entry => NameOf(entry) == name).DeepClone();
        (_json["animations"], _json["accessors"]) = (new JsonArray(clip), new JsonArray());

        var (buffer, kept) = (new MemoryStream(), new Dictionary<int, int>());
        foreach (var sampler in clip["samplers"]!.AsArray())
        {
            (sampler!["input"], sampler["output"]) = (Keep((int)sampler["input"]!), Keep((int)sampler["output"]!));
        }
        _json["bufferViews"]![0]!["byteLength"] = buffer.Length;
        return Pack(buffer);

        int Keep(int index)
        {
            if (kept.TryGetValue(index, out var known)) return known;
            var start = (int)accessors[index]["byteOffset"]!;
            var end = index + 1 < accessors.Length ? (int)accessors[index + 1]["byteOffset"]! : source.Length;
            var copy = accessors[index].DeepClone().AsObject();
            copy["byteOffset"] = buffer.Length;
            buffer.Write(source, start, end - start);
            return kept[index] = Append("accessors", copy);
        }
    }

    // The format wants chunks and views to begin at multiples of four.
    static int Aligned(int length) => (length + 3) & ~3;

    JsonNode? Mesh(string name) => this["meshes"].FirstOrDefault(mesh => NameOf(mesh) == name);

    int Append(string list, JsonObject entry)
    {
        var entries = (_json[list] ??= new JsonArray()).AsArray();
        entries.Add(entry);
        return entries.Count - 1;
    }

    byte[] Pack(MemoryStream buffer)
    {
        _json["buffers"]![0]!["byteLength"] = buffer.Length;
        var text = _json.ToJsonString();
        var json = Encoding.ASCII.GetBytes(text.PadRight(Aligned(text.Length)));

        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write(Magic);
        writer.Write(Version);
        writer.Write((uint)(JsonStart + json.Length + ChunkHeader + buffer.Length));
        writer.Write((uint)json.Length);
        writer.Write(JsonChunk);
        writer.Write(json);
        writer.Write((uint)buffer.Length);
        writer.Write(BufferChunk);
        buffer.WriteTo(file);
        return file.ToArray();
    }
}
