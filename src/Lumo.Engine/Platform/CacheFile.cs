namespace Lumo.Engine;

/// <summary>Copies of what can be had again: written quickly, and never believed when something has changed them.</summary>
public static class CacheFile
{
    public static void Write(string path, ReadOnlySpan<byte> content) =>
        SafeFile.Write(path, Seal.Add(content), durable: false);

    /// <summary>None when there is none, or it is damaged.</summary>
    public static byte[]? Read(string path) =>
        File.Exists(path) && Seal.Check(File.ReadAllBytes(path), out var content) == true ? content.ToArray() : null;
}
