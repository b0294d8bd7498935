/*
 * Lists the sound files of the music folder as MusicData. GetLocalMusicModel asks for permission
 * and then runs Scan on a worker, so that reading the folder does not hold up the caller.
 */
using System.Text.RegularExpressions;
using Lumo.App.Produce;

namespace Lumo.App.CreatePanel;

/// <summary>The sound files in the music folder of the user.</summary>
static partial class OwnMusic
{
    const string Permission = "android.permission.READ_EXTERNAL_STORAGE";
    const int FirstId = 10, BothBodies = 1;

    /// <summary>
    /// Must stay in lower case: Scan lowers the extension of a file before it looks here, so
    /// "A.MP3" counts too.
    /// </summary>
    static readonly string[] SoundFiles = [".mp3", ".wav", ".ogg"];

    /// <summary>Empty when the folder is missing or may not be read.</summary>
    public static async Task<List<MusicData>> GetLocalMusicModel() =>
        await Permissions.Ask(Permission) == Answer.Granted ? await Wait.OnWorker(() => Scan(Folders.Music)) : [];

    static List<MusicData> Scan(string folder)
    {
        if (!Directory.Exists(folder)) return [];
        try
        {
            // Files are numbered before the filter, so ids may have gaps: a.mp3, b.txt and c.ogg
            // give 10 and 12. An id holds for one scan only, since a new file can shift those
            // after it.
            return
            [
                .. Directory.GetFiles(folder).OrderBy(SortName, StringComparer.OrdinalIgnoreCase).Index()
                    .Where(file => SoundFiles.Contains(Path.GetExtension(file.Item).ToLowerInvariant()))
                    .Select(file => Describe(file.Item, FirstId + file.Index))
            ];
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn("local file error: " + e.Message);
            return [];
        }
    }

    /// <summary>"Song 2" comes before "Song 10".</summary>
    static string SortName(string path) => Number().Replace(path, static number => number.Value.PadLeft(10, '0'));

    /// <summary>
    /// SortName pads each run of digits to ten places, so 2 becomes 0000000002 and sorts before
    /// 0000000010.
    /// </summary>
    [GeneratedRegex("[0-9]+")]
    private static partial Regex Number();

    static MusicData Describe(string path, int id) => new()
    {
        id = id,
        type = BothBodies,
        assetType = (int)AssetInfluenceType.MusicLocal,
        assetName = Path.GetFileName(path),
        assetAddress = "file://" + path,
    };
}
