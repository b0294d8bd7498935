using Lumo.App.Data;

namespace Lumo;

/// <summary>Pages through people.</summary>
public abstract class UserListSource : CursorListDataSource<FansUserData, FansFeedData>
{
    /// <summary>Whose list it is.</summary>
    public string UserId { get; set; } = "";

    protected override FansFeedData? RowOf(FansUserData record)
    {
        if (record.id < 0 || UserDataManager.Instance.UpdateData(record.ToUpdate()) is not { } user) return null;
        return new() { user = user, followId = record.followId, collapsedSize = (int)baseCell.Area.Height };
    }

    protected override long CursorOf(FansFeedData row) => row.followId;
}
