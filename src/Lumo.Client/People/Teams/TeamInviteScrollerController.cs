/*
 * Fills the list's cells with friends; an entry must hold a UserDataSingleInstanced, or the cast
 * in Fill throws.
 */
using Lumo.App.Data;

namespace Lumo.App.Team;

public class TeamInviteScrollerController : CellListController<UserDataSingleInstanced, TeamInviteCell>
{
    public TeamInviteCell inviteCell;

    protected override TeamInviteCell Template => inviteCell;

    protected override void Fill(TeamInviteCell cell, UIScrollViewData entry) =>
        cell.SetData((UserDataSingleInstanced)entry.data!, Pictures);
}
