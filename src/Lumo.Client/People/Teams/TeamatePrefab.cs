using Lumo.App.Data;
using Lumo.App.UI;

namespace Lumo.App.Team;

/// <summary>One place of a team, free or taken.</summary>
public class TeamatePrefab : Component
{
    public SceneObject teamateEmpty, teamateExist;
    public Image teamLeaderFlag, onlineStatus;
    public RawImageControl profileAvatar;
    public Label profileName;

    public void SetData(Teamate? member, WebTextureLoader pictures)
    {
        teamateEmpty.Active = member == null;
        teamateExist.Active = member != null;
        if (member == null) return;
        teamLeaderFlag.Object.Active = member.isLeader;
        var known = UserDataManager.Instance.GetData(member.user.id)?.onlineStatus ?? 0;
        onlineStatus.Color = Presence.StatusColor(known > 0 ? known : (int)OnlineStatus.Status.OnLine);
        profileName.Text = member.user.name;
        profileAvatar.Load(pictures, member.user.avatar, UIDefaultResources.Instance.defaultProfileHead);
    }
}
