using System.Buffers.Binary;
using System.Security.Cryptography;
using System.Text;

namespace Lumo.AssetBundles;

// Names and header fields of bundle files. These work on the raw file, not on the deciphering stream.
public partial class AssetManager
{
    public const int magicNumberOffset = 0;
    public const int assetVersionOffset = 4;
    public const int assetMinAppVerOffset = 8;
    public const int saltOffset = 12;
    public const int dataOffset = 44;

    /// <summary>The folder of the content host that holds this program's bundles.</summary>
    public const string Platform = "linux";

    const int NoStreamGiven = -1, StreamUnfit = -2, StreamFailed = -9;

    public static readonly DateTime zeroTime = DateTime.UnixEpoch;

    /// <summary>Stamps count seconds from here. As a check time it means that none has been announced.</summary>
    public static readonly DateTime startRefTime = new(2020, 9, 1, 0, 0, 0, DateTimeKind.Utc);

    public static bool encryptAssetBundle = true;

    public static string ByteArrayToHexString(byte[] bytes) => Convert.ToHexStringLower(bytes);

    public static string MD5HashString(string text) => ByteArrayToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    public static byte[] SHA256String(string text) => LumoAssetBundleStream.SHA256String(text);

    /// <summary>The name of an asset's bundle on the content host, in the package and in the cache.</summary>
    public static string GetFileName(string assetName) => MD5HashString(assetName.ToLowerInvariant() + "_asset");

    /// <summary>The name under which an older, deciphered copy may lie.</summary>
    public static string GetDecryptedBundleFileName(string assetName) =>
        MD5HashString(assetName.ToLowerInvariant() + "_decrypted_bundle_fille");

    public static string ProcessContentUrl(string contentUrl) => contentUrl.Replace("<platform>", Platform);

    public static bool CheckMagicNumber(Stream stream) =>
        ReadField(stream, magicNumberOffset) == BinaryPrimitives.ReadInt32LittleEndian(LumoAssetBundleStream.Magic);

    public static int GetAssetVersion(Stream? stream) => stream == null ? 0 : ReadField(stream, assetVersionOffset);

    /// <summary>Of a published file; a cached copy holds its stamp in this place.</summary>
    public static int GetAssetMinAppVersion(Stream? stream) =>
        stream == null ? 0 : ReadField(stream, assetMinAppVerOffset);

    public static bool CheckAssetVersionManual(Stream stream, int version) =>
        ReadField(stream, assetVersionOffset) == version;

    public static bool CheckAssetVersionManual(string filePath, int version) =>
        CheckFile(filePath, file => CheckAssetVersionManual(file, version));

    /// <returns>0; -1 without a stream, -2 when it cannot be read, -9 when reading fails.</returns>
    public static int ReadVersionAndLastCheckTime(Stream? stream, out int version, out DateTime lastCheck)
    {
        version = 0;
        lastCheck = startRefTime;
        if (stream == null) return NoStreamGiven;
        if (!stream.CanRead) return StreamUnfit;
        try
        {
            Span<byte> fields = stackalloc byte[8];
            stream.Seek(assetVersionOffset, SeekOrigin.Begin);
            stream.ReadExactly(fields);
            version = BinaryPrimitives.ReadInt32LittleEndian(fields);
            lastCheck = ConvertFromRefTimeDelta(BinaryPrimitives.ReadUInt32LittleEndian(fields[4..]));
            return 0;
        }
        catch (Exception)
        {
            return StreamFailed;
        }
    }

    /// <returns>0; -1 without a stream, -2 when it cannot seek or write, -9 when writing fails.</returns>
    public static int WriteLastCheckTime(Stream? stream, DateTime lastCheck)
    {
        if (stream == null) return NoStreamGiven;
        if (!stream.CanSeek || !stream.CanWrite) return StreamUnfit;
        try
        {
            Span<byte> stamp = stackalloc byte[4];
            BinaryPrimitives.WriteUInt32LittleEndian(stamp, ConvertToRefTimeDelta(lastCheck));
            stream.Seek(assetMinAppVerOffset, SeekOrigin.Begin);
            stream.Write(stamp);
            stream.Flush();
            return 0;
        }
        catch (Exception)
        {
            return StreamFailed;
        }
    }

    /// <summary>As for a stream, -1 for an empty path. A file that cannot be opened throws.</summary>
    public static int WriteLastCheckTime(string? filePath, DateTime lastCheck)
    {
        if (string.IsNullOrEmpty(filePath)) return NoStreamGiven;
        using var file =
            new FileStream(filePath, FileMode.OpenOrCreate, FileAccess.Write, FileShare.ReadWrite, bufferSize: 0);
        return WriteLastCheckTime(file, lastCheck);
    }

    /// <summary>The stamp of a time, which is taken as UTC whatever its kind says.</summary>
    public static uint ConvertToRefTimeDelta(DateTime dateTime) =>
        (uint)Math.Round(Math.Clamp((dateTime - startRefTime).TotalSeconds, 0, uint.MaxValue), MidpointRounding.ToEven);

    public static DateTime ConvertFromRefTimeDelta(uint delta) => startRefTime.AddSeconds(delta);

    static bool CheckFile(string filePath, Func<Stream, bool> check)
    {
        if (!File.Exists(filePath)) return false;
        using var file = new FileStream(filePath, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        return check(file);
    }

    // Bytes that a short file lacks read as zero.
    static int ReadField(Stream stream, int offset)
    {
        Span<byte> bytes = [0, 0, 0, 0];
        stream.Seek(offset, SeekOrigin.Begin);
        stream.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false);
        return BinaryPrimitives.ReadInt32LittleEndian(bytes);
    }

    /// <summary>One record of the manifest.</summary>
    public class AssetDescription
    {
        public string assetName = "";
        public int version;
        public int minAppVer;
        public uint crc;

        /// <summary>0: packed with the program. Anything else: fetched from the content host.</summary>
        public int location;
    }
}
