using System.Text;

namespace Utilities;

/// <summary>Also reads gzip files and scrambled configuration files.</summary>
public abstract class FileUtility : Lumo.FileUtility
{
    /// <summary>The 24 letters and digits that the configuration files were written with.</summary>
    internal static string key => Settings.Get("config.fileKey", "h4Rw9TnK2xVb7QmZ5sLd8GyC");

    public static byte[] Decompress(byte[] gzip) => CommonUtil.Decompress(gzip);

    /// <summary>None for a missing file.</summary>
    public static byte[]? DecompressGZ(string path) => LoadFileByteArray(path) is { } gzip ? Decompress(gzip) : null;

    /// <summary>Unpacks the file and XORs it with the key; the shorter of the two repeats.</summary>
    public static string LoadStringFromCFGFile(string path)
    {
        var data = DecompressGZ(path) ?? throw new FileNotFoundException(null, path);
        if (data.Length == 0) throw new InvalidDataException($"{path} is empty.");

        var mask = key;
        var text = new byte[Math.Max(mask.Length, data.Length)];
        for (var i = 0; i < text.Length; i++) text[i] = (byte)(mask[i % mask.Length] ^ data[i % data.Length]);
        return Encoding.UTF8.GetString(text);
    }
}
