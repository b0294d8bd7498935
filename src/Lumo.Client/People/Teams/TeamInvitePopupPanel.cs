/*
 * Shows the team in a sheet and draws it again whenever TeamManager tells of a change. OnLoad also
 * draws once itself, as the event tells only later changes; OnDestroyed must unsubscribe, or the
 * singleton would go on calling a destroyed panel.
 */
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.Team;

/// <summary>The user's team, and the friends who could join it.</summary>
public class TeamInvitePopupPanel : SheetPopupPanel
{
    public Button exitButton1, exitButton2;
    public RectNode bottomPanel;
    public TeamatePrefabGroup teamatePrefabGroup;

    protected override RectNode Sheet => bottomPanel;

    public override void OnLoad(object? data)
    {
        (shadeButton, exitButton) = (exitButton1, exitButton2);
        base.OnLoad(data);
        TeamManager.Instance.OnTeammateChangeCall += GetFriendList;
        GetFriendList();
    }

    protected override void OnDestroyed() => TeamManager.Instance.OnTeammateChangeCall -= GetFriendList;

    /// <summary>
    /// Without a team of two or more, the user stands alone in the first place, with no leader
    /// flag.
    /// </summary>
    void GetFriendList() => teamatePrefabGroup.SetData(TeamManager.Instance.CheckDisplayTeam
        ? TeamManager.Instance.teamates
        : [new() { user = DataManager.Instance.userInfo! }]);
}
