using System.Text;
using System.Text.Json;
using Lumo.App.Data;

namespace Lumo.App.Topic;

/// <summary>What each account has searched for and written about lately. It stays when the account signs out.</summary>
public partial class LocalDataTools : Singleton<LocalDataTools>
{
    public const string topicSaveLatestPath = ".topics", searchSaveLatestPath = ".searchs";
    const int maxSaveCount = 13;

    // They keep the files from being read by chance, and must stay as they are: older files are found and read by them.
    const string topicKey = "Lumo-recent-texts/57fq2Wd9Xh4Kz0Rb.8mTc海港灯";
    const string topicSecret = "q7ZpR2vK9xWm4TbY6sLd1NcF8hJg3QaE5uXo0iVrPzCk-HwMtB";

    static string Folder => Path.Combine(Folders.Shared, "localSaves");

    /// <summary>The latest first. A file that cannot be read counts as none.</summary>
    public List<VerticalItemData> ReadTopics(string latestPath)
    {
        var path = PathOf(latestPath);
        if (!File.Exists(path)) return [];
        try
        {
            // Earlier versions wrote a checksum behind the text.
            if (Seal.Check(Encryption(File.ReadAllBytes(path)), out var text) == false)
                throw new InvalidDataException($"{path} is damaged.");
            return JsonText.Read<List<VerticalItemData>>(Encoding.UTF8.GetString(text)) ?? [];
        }
        catch (Exception e) when (SafeFile.IsFileError(e) || e is JsonException)
        {
            EngineLog.Warn($"topicFile got wrong: {e.Message}");
            SafeFile.TryDelete(path);
            return [];
        }
    }

    public void SaveLocalTopics(string text) => Save(text, topicSaveLatestPath);

    public void SaveLocalSearchs(string text) => Save(text, searchSaveLatestPath);

    public void DeleteLocalSave(string latestPath) => SafeFile.TryDelete(PathOf(latestPath));

    /// <summary>Scrambles the bytes in place; a second time brings them back.</summary>
    public static byte[] Encryption(byte[] bytes)
    {
        for (var i = 0; i < bytes.Length; i++) bytes[i] ^= (byte)topicSecret[i % topicSecret.Length];
        return bytes;
    }

    static string PathOf(string latestPath) =>
        Path.Combine(Folder, MD5Checker.CalcMD5($"{topicKey}{DataManager.Instance.userInfo?.id}") + latestPath);

    /// <summary>Each part between commas becomes the latest one.</summary>
    void Save(string text, string latestPath)
    {
        var recent = ReadTopics(latestPath);
        foreach (var part in text.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            recent.RemoveAll(item => item.topicMsg == part);
            recent.Insert(0, new() { topicMsg = part });
        }

        var content = Encoding.UTF8.GetBytes(JsonText.Write(recent.Take(maxSaveCount).ToList()));
        try
        {
            SafeFile.Write(PathOf(latestPath), Encryption(content), durable: false);
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"The recent texts cannot be kept: {e.Message}");
        }
    }
}
