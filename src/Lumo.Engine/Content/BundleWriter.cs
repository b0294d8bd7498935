using System.IO.Compression;
using System.Text;

namespace Lumo.Engine;

/// <summary>What an entry of a bundle holds.</summary>
public enum AssetKind { Template, Scene, Model, Texture, Material, Clip, Audio, Text, Record }

/// <summary>One asset for a bundle. The extension, with its dot, chooses the reader.</summary>
public record BundleEntry(string Name, AssetKind Kind, string Extension, byte[] Bytes);

/// <summary>
/// Makes what <see cref="Bundle"/> reads: a ZIP archive whose entry "index" has a line "name | kind | entry" an asset.
/// </summary>
public static class BundleWriter
{
    internal const string IndexEntry = "index";

    static readonly DateTimeOffset FixedTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
    static readonly string[] AlreadyPacked = [".png", ".jpg", ".webp", ".ogg", ".mp3", ".mp4"];

    /// <summary>
    /// Entries in load order, the main asset last. Equal entries give equal bytes. Any thread, no running engine
    /// needed.
    /// </summary>
    public static byte[] Write(IReadOnlyList<BundleEntry> entries)
    {
        var names = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        foreach (var entry in entries)
        {
            if (!FitsIndex(entry.Name))
            {
                throw new ArgumentException($"\"{entry.Name}\" cannot be the name of an asset.", nameof(entries));
            }

            if (!names.Add(entry.Name))
            {
                throw new ArgumentException($"Two assets are named \"{entry.Name}\".", nameof(entries));
            }
        }

        var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
        {
            Add(zip, IndexEntry, Encoding.UTF8.GetBytes(string.Concat(entries.Select(IndexLine))));
            for (var i = 0; i < entries.Count; i++) Add(zip, i + entries[i].Extension, entries[i].Bytes);
        }
        return bytes.ToArray();
    }

    static string IndexLine(BundleEntry entry, int number) =>
        $"{entry.Name} | {entry.Kind.ToString().ToLowerInvariant()} | {number}{entry.Extension}\n";

    static bool FitsIndex(string name) =>
        name.Trim() == name && name is not ("" or ['#', ..]) && !name.AsSpan().ContainsAny("|\r\n");

    static void Add(ZipArchive zip, string name, byte[] bytes)
    {
        var packed = AlreadyPacked.Contains(Path.GetExtension(name));
        var entry = zip.CreateEntry(name, packed ? CompressionLevel.NoCompression : CompressionLevel.Optimal);
        entry.LastWriteTime = FixedTime;
        using var stream = entry.Open();
        stream.Write(bytes);
    }
}
