using System.Text;

namespace Lumo;

/// <summary>
/// Whole files by path. A path with "://" is an address, and loading it holds the calling thread until the answer is
/// in.
/// </summary>
public abstract class FileUtility
{
    const int RequestSeconds = 30;

    /// <summary>Makes the folder that a file is to lie in.</summary>
    public static void EnsureFolder(string path) => Directory.CreateDirectory(Path.GetDirectoryName(path)!);

    public static void SaveStringFile(string path, string content) => SafeFile.Write(path, content);

    public static void SaveFileByteArray(string path, byte[] bytes) => SafeFile.Write(path, bytes);

    public static bool IsDir(string path) => File.GetAttributes(path).HasFlag(FileAttributes.Directory);

    /// <summary>None for a missing file or a failed request.</summary>
    public static string? LoadStringFile(string path)
    {
        if (LoadFileByteArray(path) is not { } bytes) return null;
        using var reader = new StreamReader(new MemoryStream(bytes), Encoding.UTF8);
        return reader.ReadToEnd();
    }

    /// <inheritdoc cref="LoadStringFile"/>
    public static byte[]? LoadFileByteArray(string path)
    {
        if (!path.Contains("://")) return File.Exists(path) ? File.ReadAllBytes(path) : null;

        using var call = new WebCall("GET", path).Limit(RequestSeconds);
        call.SendAndWait();
        if (call.End == WebEnd.Ok) return call.Bytes;
        EngineLog.Error(call.Error);
        return null;
    }
}
