/*
 * Turns the missions MissionManager keeps into the rows of one tab's scroll list. A refresh brings
 * progress and list up to date, tells the surrounding MissionContent, and lets RowsOf cut the list
 * into rows.
 */
namespace Lumo.App.Mission;

/// <summary>The missions of one tab, with their progress.</summary>
public abstract class MissionSource<TRow> : ItemListDataSource<TRow> where TRow : class
{
    public float defaultSize;

    /// <summary>The tab.</summary>
    public MissionTabType type;

    protected override async Task<List<TRow>?> RefreshDataAPICall()
    {
        // Progress is written into the manager's own list, so the missions read next already carry
        // their status and order.
        await MissionManager.Instance.GetMissionProgress(type);
        if (await MissionManager.Instance.GetMissionContent(type) is not { } missions || !this) return null;
        InParents<MissionContent>(inactive: true)!.ShowNews(type);
        return RowsOf(missions);
    }

    /// <summary>They all come at once.</summary>
    protected override Task<List<TRow>?> LoadMoreDataAPICall(int page, long lastId) =>
        Task.FromResult<List<TRow>?>([]);

    protected override UIScrollViewData? PrepareScrollViewData(TRow data) =>
        new(data, (int)MathF.Ceiling(defaultSize));

    protected abstract List<TRow> RowsOf(List<MissionData> missions);
}

public class MissionDataSource : MissionSource<MissionData>
{
    /// <summary>
    /// A copy, because the manager reorders its own list when a reward is taken.
    /// </summary>
    protected override List<MissionData> RowsOf(List<MissionData> missions) => [.. missions];
}

/// <summary>The calendar, six days a row.</summary>
public class MissionLoginDataSource : MissionSource<MissionData[]>
{
    const int DaysInRow = 6;

    /// <summary>
    /// The last row may be shorter: 31 days make five rows of six and one of one.
    /// </summary>
    protected override List<MissionData[]> RowsOf(List<MissionData> missions) => [.. missions.Chunk(DaysInRow)];
}
