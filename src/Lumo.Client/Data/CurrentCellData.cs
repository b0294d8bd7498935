namespace Lumo.App.Data;

/// <summary>
/// What choosers remember, by list. Any text is a list's key; -1 is "nothing". What is on the stage is asked of the stage.
/// </summary>
public class CurrentCellData : MonoSingleton<CurrentCellData>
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

    public bool SelectDicHasKey(string key) => selectDic.ContainsKey(key);

    public bool selectMoreDicHasKey(string key) => selectMoreDic.ContainsKey(key);

    public void SetCurrent(string listName, long id) => Entry(listName)._id = id;

    public void SetCurrent(string listName, long id, string? displayName)
    {
        var entry = Entry(listName);
        (entry._id, entry.displayName) = (id, displayName);
    }

    public void SetCurrent(string listName, long id, bool selectMore)
    {
        if (selectMore) SelectAlso(listName, id, null);
        else SetCurrent(listName, id);
    }

    public void SetCurrent(string listName, long id, bool selectMore, string? displayName)
    {
        if (selectMore) SelectAlso(listName, id, displayName);
        else SetCurrent(listName, id, displayName);
    }

    /// <summary>What a cancel goes back to.</summary>
    public void SetLast(string listName, long lastid, string? displayName)
    {
        var entry = Entry(listName);
        (entry._lastID, entry.lastDisplayName) = (lastid, displayName);
    }

    public long GetCurrent(string listName) => selectDic.GetValueOrDefault(listName)?._id ?? -1;

    public string? GetCurrentDisplayName(string listName) =>
        selectDic.TryGetValue(listName, out var entry) ? entry.displayName : "";

    public long GetLast(string listName) => selectDic.GetValueOrDefault(listName)?._lastID ?? -1;

    public string? GetLastDisplayName(string listName) =>
        selectDic.TryGetValue(listName, out var entry) ? entry.lastDisplayName : "";

    public void SetUsingID(string key, long id) => Entry(key).usingID = id;

    public long GetUsingID(string key) => Known(key)?.usingID ?? -1;

    public void RestUsingID(string key) => selectDic.GetValueOrDefault(key)?.usingID = -1;

    /// <summary>The item in use stays.</summary>
    public void ResetCurrentSelect(string listName) => Known(listName)?.Deselect();

    public void RestCurrentSelectCompeletly(string key)
    {
        ResetCurrentSelect(key);
        RestUsingID(key);
    }

    /// <summary>The entry stays in its list, emptied.</summary>
    public void ResetCurrentSelectMore(string listName, long id) =>
        selectMoreDic.GetValueOrDefault(listName)?.Find(entry => entry._id == id)?.Deselect();

    public string? GetCurrentBackGroundAuthor() => _currentBackgroundAuthorName;

    public void SetCurrentBackGroundAuthorName(string? name) => _currentBackgroundAuthorName = name;

    public void ClearCurrentBackGroundAuthorName() => _currentBackgroundAuthorName = "";

    public void ClearAllData()
    {
        selectDic.Clear();
        selectMoreDic.Clear();
        LastLists.Clear();
        ClearCurrentBackGroundAuthorName();
    }

    static string Key(string tab) =>
        FixedText.Of(tab, [BackgroundTab, EffectTab, ShotTab, MotionTab, MusicTab, InteractionTab]);

    CurrentSelect Entry(string key) => selectDic.GetValueOrDefault(key) ?? (selectDic[key] = new());

    CurrentSelect? Known(string key)
    {
        if (!selectDic.TryGetValue(key, out var entry)) EngineLog.Info(UnknownKey);
        return entry;
    }

    void SelectAlso(string key, long id, string? displayName)
    {
        var entries = selectMoreDic.GetValueOrDefault(key) ?? (selectMoreDic[key] = []);
        if (!entries.Exists(entry => entry._id == id)) entries.Add(new() { _id = id, displayName = displayName });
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
