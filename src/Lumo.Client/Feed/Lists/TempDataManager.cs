/*
 * Keeps a set of post ids in memory and mirrors it in a text file that only grows until it is
 * deleted. Init fills the set from the file, and each id new to the set is appended.
 * RecommendPostDataSource uploads the joined ids and has both copies dropped once the server
 * accepts them.
 */
namespace Lumo.App;

/// <summary>Remembers which recommended posts were seen, also over restarts, until the server has taken note.</summary>
public class TempDataManager : Singleton<TempDataManager>
{
    HashSet<long> _tempStreamIdList = [];

    static string tempStreamIdPath => Path.Combine(Folders.Data, "streamIdHistroy.txt");

    /// <summary>A failure is only logged: what is remembered in memory still counts.</summary>
    public static void WriteLocal(string path, string content)
    {
        if (content == "") return;
        try
        {
            File.AppendAllText(path, content);
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"The seen posts cannot be kept: {e.Message}");
        }
    }

    public void Init()
    {
        _tempStreamIdList = [];
        try
        {
            if (File.Exists(tempStreamIdPath)) Read(File.ReadAllText(tempStreamIdPath));
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"The seen posts cannot be read: {e.Message}");
        }
    }

    public void AddTempStreamId(long streamId)
    {
        // The set decides what is written, so a post seen twice is appended once. Seeing 7, 12 and
        // 7 again leaves "7,12,".
        if (_tempStreamIdList.Add(streamId)) WriteLocal(tempStreamIdPath, $"{streamId},");
    }

    /// <summary>All ids, with commas between them.</summary>
    public string GetTempStreamIdList() => string.Join(',', _tempStreamIdList);

    public void DeleteTempStreamIdList()
    {
        SafeFile.TryDelete(tempStreamIdPath);
        _tempStreamIdList.Clear();
    }

    void Read(string history)
    {
        // Each id was written with a comma behind it, so the last piece is empty and has to be
        // dropped.
        foreach (var item in history.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            if (long.TryParse(item, out var id)) _tempStreamIdList.Add(id);
            else EngineLog.Warn($"\"{item}\" is no post.");
        }
    }
}
