using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Lumo.AssetBundles;

namespace Lumo.App.Data;

/// <summary>
/// The file that lists one user's drafts: scrambled JSON. It keeps that user's key, whoever signs in later.
/// </summary>
sealed class DraftIndex(long userId)
{
    const long LargestFile = 50 << 20;
    const int TableLength = 64;

    readonly string _stem = Path.Combine(Folders.Data, AssetManager.MD5HashString(draftNameKey + userId));

    /// <summary>The file holds what could not be read, so it must not be written over.</summary>
    bool _unread;

    /// <summary>
    /// The drafts came from the file of earlier versions, which goes once they are safe in the new one.
    /// </summary>
    bool _migrating;

    public string FilePath => _stem + ".dat";

    string LegacyPath => _stem + ".draft";

    static string draftNameKey => Settings.Get("drafts.nameKey", "Lumo.drafts/index-name:k4Vw9ZpR2mXc7HtB草稿箱");

    static string draftIdkey => Settings.Get("drafts.idKey", "Yq3Nf8LsD1vKe6TzW0bGm5RjC9xHa2PuM7oEi4AdS_l");

    /// <summary>Its SHA-512 digest is the scramble table.</summary>
    static string xorKey => Settings.Get("drafts.table", "Lumo drafts");

    /// <summary>Enciphers and deciphers in place. It keeps the list from casual eyes, no more.</summary>
    public static byte[] Scramble(byte[] bytes, string key)
    {
        var table = SHA512.HashData(Encoding.UTF8.GetBytes(xorKey));
        var keyBytes = Encoding.UTF8.GetBytes(key);
        for (var i = 0; i < Math.Min(TableLength, keyBytes.Length); i += 2) table[i] = keyBytes[i];
        for (var i = 0; i < bytes.Length; i++) bytes[i] ^= table[i % TableLength];
        return bytes;
    }

    /// <summary>Never fails: what cannot be read is logged and gives no drafts.</summary>
    public OrderedDictionary<string, DraftData> Load()
    {
        SafeFile.RemoveUnfinished(Folders.Data, Path.GetFileName(_stem));
        if (Read(LegacyPath, Device.Facts.Id) is { Count: > 0 } legacy)
        {
            _migrating = true;
            Save(legacy);
            return legacy;
        }

        var drafts = Read(FilePath, userId + draftIdkey);
        _unread = drafts == null;
        return drafts ?? [];
    }

    /// <returns>Whether the drafts are on the disk; if not, the file is as it was.</returns>
    public bool Save(OrderedDictionary<string, DraftData> drafts)
    {
        try
        {
            if (_unread && File.Exists(FilePath)) SafeFile.MoveAside(FilePath);
            _unread = false;
            SafeFile.Write(FilePath, Scramble(Encoding.UTF8.GetBytes(JsonText.Write(drafts)), userId + draftIdkey));
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            Warn(e);
            return false;
        }
        if (_migrating) SafeFile.TryDelete(LegacyPath);
        _migrating = false;
        return true;
    }

    public static void Warn(Exception e)
    {
        EngineLog.Warn(e.Message);
        EngineLog.Warn(e.StackTrace ?? "");
    }

    /// <summary>Empty without a file, none for one that cannot be read.</summary>
    static OrderedDictionary<string, DraftData>? Read(string path, string key)
    {
        try
        {
            if (new FileInfo(path) is not { Exists: true, Length: > 0 and var length }) return [];
            if (length > LargestFile) return null;
            var text = Encoding.UTF8.GetString(Scramble(File.ReadAllBytes(path), key));

            OrderedDictionary<string, DraftData> drafts = [];
            var entries = JsonText.Tree(text) as JsonObject ?? throw new JsonException($"{path} lists no drafts.");
            foreach (var (name, entry) in entries)
            {
                if (entry is JsonObject) drafts[name] = JsonText.Read<DraftData>(entry)!;
            }
            return drafts;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException || SafeFile.IsFileError(e))
        {
            Warn(e);
            return null;
        }
    }
}
