/*
 * Draws one place of the team and lets its button take the member out. SetData switches between
 * the free and the taken look and is called again for each change of the team. TakeOut asks the
 * user first, then leaves or kicks through TeamManager; it does not redraw the place itself.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App.Team;

/// <summary>One place of a team, free or taken.</summary>
public class TeamatePrefab : Component
{
    public SceneObject teamateEmpty, teamateExist;
    public Image teamLeaderFlag, onlineStatus;
    public RawImageControl profileAvatar;
    public Label profileName;

    /// <summary>Leaves the team at the own place; at the others their leader sends somebody away.</summary>
    public Button moreChooseButton;

    static TeamManager Team => TeamManager.Instance;

    public void SetData(Teamate? member, WebTextureLoader pictures)
    {
        teamateEmpty.Active = member == null;
        teamateExist.Active = member != null;
        // The leader gets the button at each taken place, the others only at their own, and nobody
        // in a team of one.
        var mayGo = member != null && Team.CheckDisplayTeam && (Team.IsLeader || IsMe(member));
        moreChooseButton.Object.Active = mayGo;
        if (member == null) return;
        // The place is used again for other members; without this, one tap would also run the
        // handlers of those before.
        moreChooseButton.Clicked.Clear();
        moreChooseButton.Clicked.Add(() => TakeOut(member));
        teamLeaderFlag.Object.Active = member.isLeader;
        // A status of 0, also when the user data lacks the person, is shown as online.
        var known = UserDataManager.Instance.GetData(member.user.id)?.onlineStatus ?? 0;
        onlineStatus.Color = Presence.StatusColor(known > 0 ? known : (int)OnlineStatus.Status.OnLine);
        profileName.Text = member.user.name;
        profileAvatar.Load(pictures, member.user.avatar, UIDefaultResources.Instance.defaultProfileHead);
    }

    static bool IsMe(Teamate member) => member.user.id == DataManager.Instance.userInfo?.id;

    static async Task TakeOut(Teamate member)
    {
        var dialogs = UIDialogManager.Instance;
        if (IsMe(member))
        {
            if (await dialogs.Ask("TeamatePrefab/Template/leave")) Team.LeftTeam();
            return;
        }

        if (!await dialogs.Ask("TeamatePrefab/Template/kick")) return;
        // KickPlayer checks the leadership again, as it may have changed while the question was
        // open.
        var answer = await dialogs.WhileLoading(Team.KickPlayer(member.user.id));
        if (!answer.Ok) dialogs.Toast(answer.error);
    }
}
