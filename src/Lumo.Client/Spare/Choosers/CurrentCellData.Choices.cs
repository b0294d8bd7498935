namespace Lumo.App.Data;

// A memory of what was chosen, and before that. The app's own choosers mark what is on the stage.
public partial class CurrentCellData
{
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

    void SelectAlso(string key, long id, string? displayName)
    {
        var entries = selectMoreDic.GetValueOrDefault(key) ?? (selectMoreDic[key] = []);
        if (!entries.Exists(entry => entry._id == id)) entries.Add(new() { _id = id, displayName = displayName });
    }
}
