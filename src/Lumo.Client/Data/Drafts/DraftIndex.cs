using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Lumo.AssetBundles;

namespace Lumo.App.Data;

/// <summary>
/// The file that lists one user's drafts: scrambled JSON. It keeps that user's key, whoever signs in later. A copy lies
/// beside it, since there is no other way back to the drafts.
/// </summary>
sealed class DraftIndex(long userId)
{
    const long LargestFile = 50 << 20;
    const int TableLength = 64;

    readonly string _stem = Path.Combine(Folders.Shared, AssetManager.MD5HashString(draftNameKey + userId));

    /// <summary>The file holds something that could not be read, so it must not be written over.</summary>
    bool _damaged;

    /// <summary>Lists of earlier versions, which had one for each window. They go once their drafts are safe in the file.</summary>
    readonly List<string> _former = [];

    public string FilePath => _stem + ".dat";

    /// <summary>
    /// The file or its copy is missing, so that one more fault would cost all drafts, or some of them lie in a former list.
    /// </summary>
    public bool NeedsSaving => _former.Count > 0 || File.Exists(FilePath) != File.Exists(CopyPath);

    /// <summary>What the file holds at this moment: another window may have added something.</summary>
    public IEnumerable<DraftData> Present => Read(FilePath, Key, out _).Values;

    string CopyPath => _stem + ".copy";

    string Key => userId + draftIdkey;

    string LegacyPath => _stem + ".draft";

    static string draftNameKey => Settings.Get("drafts.nameKey", "Lumo.drafts/index-name:k4Vw9ZpR2mXc7HtB草稿箱");

    internal static string draftIdkey => Settings.Get("drafts.idKey", "Yq3Nf8LsD1vKe6TzW0bGm5RjC9xHa2PuM7oEi4AdS_l");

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

    /// <summary>
    /// All that file, copy and former lists hold, so most drafts come twice, first as they are to be believed. Never
    /// fails: what cannot be read is logged and left out.
    /// </summary>
    public IEnumerable<DraftData> Load()
    {
        SafeFile.RemoveUnfinished(Folders.Shared, Path.GetFileName(_stem));
        var drafts = Read(FilePath, Key, out _damaged).Values;
        List<DraftData> copies = [.. Read(CopyPath, Key, out _).Values];
        TakeOver(LegacyPath, Device.Facts.Id);
        foreach (var list in Directory.GetFiles(Folders.Shared, Path.GetFileName(_stem) + ".*.copy")) TakeOver(list, Key);
        return _damaged ? [.. copies, .. drafts] : [.. drafts, .. copies];

        void TakeOver(string list, string key)
        {
            var former = Read(list, key, out _);
            if (former.Count == 0) return;
            copies.AddRange(former.Values);
            _former.Add(list);
        }
    }

    /// <returns>Whether the drafts are on the disk; if not, the file is as it was.</returns>
    public bool Save(OrderedDictionary<string, DraftData> drafts)
    {
        var list = Scramble(Seal.Add(Encoding.UTF8.GetBytes(JsonText.Write(drafts))), Key);
        if (!Attempt(() => Write(list))) return false;
        Attempt(() => SafeFile.Write(CopyPath, list, durable: false));
        _former.ForEach(SafeFile.TryDelete);
        _former.Clear();
        return true;
    }

    /// <summary>False, with a warning in the log, when a file or folder refuses.</summary>
    public static bool Attempt(Action fileWork)
    {
        try
        {
            fileWork();
            return true;
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            Warn(e);
            return false;
        }
    }

    static void Warn(Exception e)
    {
        EngineLog.Warn(e.Message);
        EngineLog.Warn(e.StackTrace ?? "");
    }

    void Write(byte[] list)
    {
        if (_damaged && File.Exists(FilePath)) SafeFile.MoveAside(FilePath);
        _damaged = false;
        SafeFile.Write(FilePath, list);
    }

    static OrderedDictionary<string, DraftData> Read(string path, string key, out bool damaged)
    {
        OrderedDictionary<string, DraftData> drafts = [];
        damaged = false;
        try
        {
            if (new FileInfo(path) is not { Exists: true, Length: > 0 and var length }) return drafts;
            if (length > LargestFile) throw new IOException($"{path} is too large.");
            damaged = Seal.Check(Scramble(File.ReadAllBytes(path), key), out var text) == false;
            var entries = JsonText.Tree(Encoding.UTF8.GetString(text)) as JsonObject
                ?? throw new JsonException($"{path} lists no drafts.");
            foreach (var (name, entry) in entries)
            {
                if (ReadDraft(entry) is { } draft) drafts[name] = draft;
                else damaged = true;
            }
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException || SafeFile.IsFileError(e))
        {
            Warn(e);
            damaged = true;
        }

        return drafts;
    }

    static DraftData? ReadDraft(JsonNode? entry)
    {
        try
        {
            return entry is JsonObject ? JsonText.Read<DraftData>(entry) : null;
        }
        catch (JsonException e)
        {
            Warn(e);
            return null;
        }
    }
}
