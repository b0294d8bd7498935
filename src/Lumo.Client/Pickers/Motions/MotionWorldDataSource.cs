using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>Pages through a list of motions.</summary>
public class MotionWorldDataSource : CreateSourceBase<ActionMetaData>
{
    const int PageSize = 25, HeadSize = 120;

    /// <summary>With whom to do them; the rows are then parted by the friendship that they need. 0: alone.</summary>
    public long destId;

    static MotionWorldDataSource() => Loop.OnReset(() => Unlocked = null);

    public MotionWorldDataSource() => bigCellSize = 171;

    /// <summary>Each list has records of its own, and below the one in which a motion is bought may lie another.</summary>
    static event Action<long>? Unlocked;

    /// <summary>The motion that makes friends. It has a button of its own, and no place in a list. 0: none.</summary>
    public long add_friendID { get; private set; }

    /// <summary>The motion is the user's from now on, in every list.</summary>
    public static void Unlock(long motion) => Unlocked?.Invoke(motion);

    protected override void OnCreated() => Unlocked += ShowUnlocked;

    protected override void OnDestroyed() => Unlocked -= ShowUnlocked;

    protected override Task<string?> RefreshDataAPICall() => Page(1, destId);

    /// <summary>The server remembers whom the first page was for.</summary>
    protected override Task<string?> LoadMoreDataAPICall(int page, long lastId) => Page(page, 0);

    protected override CreateAMD_CommonData? ToAsset(ActionMetaData record)
    {
        if (record.displayName != LumoAddFriendMessage.AddFriendName) return new MotionAsset(record);
        add_friendID = record.id;
        return null;
    }

    protected override IEnumerable<UIScrollViewData> Rows(List<CreateAMD_CommonData> assets, UIScrollViewData? last) =>
        destId == 0
            ? base.Rows(assets, last)
            : assets.GroupBy(LevelOf).SelectMany(level => RowsOf(level.Key, [.. level], last)).ToList();

    static int LevelOf(CreateAMD_CommonData asset) => ((MotionAsset)asset).Action.friendshipLevel;

    IEnumerable<UIScrollViewData> RowsOf(int level, List<CreateAMD_CommonData> assets, UIScrollViewData? last)
    {
        var goesOn = last?.data is CreateAMD_CommonData[] above && LevelOf(above[0]) == level;
        if (goesOn) FillUp(last!, assets);
        foreach (var (index, row) in assets.Chunk(combineCount).Index())
        {
            var opens = level > 0 && index == 0 && !goesOn;
            if (opens) row[0] = new MotionAsset(((MotionAsset)row[0]).Action) { OpensLevel = true };
            yield return new(row, opens ? bigCellSize + HeadSize : bigCellSize);
        }
    }

    void ShowUnlocked(long motion)
    {
        var list = Get<UIScrollView>()!;
        var assets = list.dataList.SelectMany(row => (CreateAMD_CommonData[])row.data!);
        if (assets.FirstOrDefault(asset => asset.id == motion) is not MotionAsset { Action: var action }) return;
        action.actionLockStatus = ActionLockStatus.UNLOCKED;
        list.RefreshActiveCellViews();
    }

    void FillUp(UIScrollViewData last, List<CreateAMD_CommonData> assets)
    {
        var row = (CreateAMD_CommonData[])last.data!;
        var missing = Math.Min(combineCount - row.Length, assets.Count);
        if (missing == 0) return;
        last.data = row.Concat(assets.Take(missing)).ToArray();
        assets.RemoveRange(0, missing);
        Get<UIScrollView>()!.RefreshInPlace();
    }

    async Task<string?> Page(int number, long partner) =>
        PageIn(await HttpManager.Instance.GetCreationAction(ListName, number, PageSize, partner));
}
