namespace Lumo.App.Data;

/// <summary>
/// What choosers remember: the piece of music in use, and where each begins. Any text is a list's key; -1 is "nothing". What
/// is on the stage is asked of the stage.
/// </summary>
public partial class CurrentCellData : MonoSingleton<CurrentCellData>
{
    const string UnknownKey = "不存在当前Key";
    const string BackgroundTab = LocaleKey.BackgroundPanel_InitFirstList_tabs_FindPart_TabDataSource_the_tabName;
    const string EffectTab = LocaleKey.EffectPanel_InitFirstList_tabs_FindPart_TabDataSource_the_tabName;
    const string ShotTab = LocaleKey.ShotPanel_InitFirstList_tabs_FindPart_TabDataSource_the_tabName;
    const string MotionTab = LocaleKey.MotionPanel_InitFirstList_tabs_FindPart_TabDataSource_the_tabName;
    const string MusicTab = LocaleKey.MusicPanel_InitFirstList_tabs_FindPart_TabDataSource_the_tabName;
    const string InteractionTab = LocaleKey.MotionWorldDataSource_PrepareScrollViewData_mcd_ActionCellData1;

    public readonly Dictionary<string, CurrentSelect> selectDic = [];
    public readonly Dictionary<string, List<CurrentSelect>> selectMoreDic = [];

    /// <summary>Where each picker begins when it is opened again: the list of the last choice.</summary>
    public readonly Dictionary<string, string> LastLists = [];

    string? _currentBackgroundAuthorName;

    // The standard keys are the names of the choosers' tabs, and stay the same when the language changes.
    public static string background => Key(BackgroundTab);
    public static string effect => Key(EffectTab);
    public static string shot => Key(ShotTab);
    public static string motion => Key(MotionTab);
    public static string music => Key(MusicTab);
    public static string interaction => Key(InteractionTab);

    public void SetUsingID(string key, long id) => Entry(key).usingID = id;

    public long GetUsingID(string key) => Known(key)?.usingID ?? -1;

    public void RestUsingID(string key) => selectDic.GetValueOrDefault(key)?.usingID = -1;

    public void ClearAllData()
    {
        selectDic.Clear();
        selectMoreDic.Clear();
        LastLists.Clear();
        _currentBackgroundAuthorName = "";
    }

    static string Key(string tab) =>
        FixedText.Of(tab, [BackgroundTab, EffectTab, ShotTab, MotionTab, MusicTab, InteractionTab]);

    CurrentSelect Entry(string key) => selectDic.GetValueOrDefault(key) ?? (selectDic[key] = new());

    CurrentSelect? Known(string key)
    {
        if (!selectDic.TryGetValue(key, out var entry)) EngineLog.Info(UnknownKey);
        return entry;
    }

    public class CurrentSelect
    {
        public long _id;
        public long usingID = -1;
        public string? displayName;
        public long _lastID;
        public string? lastDisplayName;

        internal void Deselect() => (_id, _lastID, displayName) = (-1, -1, "");
    }
}
