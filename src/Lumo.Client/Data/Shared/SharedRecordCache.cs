namespace Lumo.App.Data;

/// <summary>The shared records of one kind by id. None is ever removed. Main thread only.</summary>
public abstract class SharedRecordCache<TCache, TRecord> : Singleton<TCache>
    where TCache : class, new()
    where TRecord : class
{
    protected readonly Dictionary<long, TRecord> dict = [];

    public TRecord? GetData(long id) => dict.GetValueOrDefault(id);

    public bool IsExists(long id) => dict.ContainsKey(id);

    /// <summary>
    /// Resets in every record what held only for the user who was signed in, such as likes and friendships.
    /// </summary>
    internal void ForgetViewer()
    {
        // A view that is told may add records.
        foreach (var record in dict.Values.ToList()) ForgetViewer(record);
    }

    protected abstract void ForgetViewer(TRecord record);

    /// <summary>
    /// The shared record of a post's or comment's author, made or refreshed; none, with the reason in the log.
    /// </summary>
    protected static UserDataSingleInstanced? Author(UserDataForUpdate? update, string kind)
    {
        if (update == null) EngineLog.Warn($"Need userUpdateData to create new single instanced {kind} data");
        else if (update.id < 0) EngineLog.Warn("Invalid userUpdateData, id < 0");
        return UserDataManager.Instance.UpdateData(update);
    }
}
