/*
 * Lists the friends of the signed-in user page by page. Fetch asks the server from a cursor, RowOf
 * writes each record into the shared user data and takes what comes back as the row, and CursorOf
 * gives a row's user id as cursor.
 */
using Lumo.App.Data;

namespace Lumo.App.Team;

/// <summary>One friend, as the server lists who can be invited.</summary>
public class TeamInviteUserData
{
    public long id = -1;
    public string name = "", avatar = "";
    public int gender, onlineStatus;
    public bool canInvite;
}

/// <summary>The user's friends with their presence.</summary>
public class TeamInvitePostDataSource : CursorListDataSource<TeamInviteUserData, UserDataSingleInstanced>
{
    protected override Task<ResultWithCodeAndData<string>> Fetch(long lastId) =>
        HttpManager.Instance.GetFriendList(DataManager.Instance.userInfo!.id, lastId);

    /// <summary>
    /// The record's bool goes in as 1 or 0, the form in which TeamManager and TeamInviteCell write
    /// canInvite too.
    /// </summary>
    protected override UserDataSingleInstanced? RowOf(TeamInviteUserData record) => UserDataManager.Instance.UpdateData(new()
    {
        id = record.id,
        name = record.name,
        avatar = record.avatar,
        gender = record.gender,
        onlineStatus = record.onlineStatus,
        canInvite = record.canInvite ? 1 : 0,
    });

    protected override long CursorOf(UserDataSingleInstanced row) => row.id;
}
