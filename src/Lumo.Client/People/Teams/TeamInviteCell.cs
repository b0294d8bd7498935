/*
 * Shows one friend with their presence and sends them an invitation into the team. OnPersonChanged
 * draws the buttons and the status from the person's data alone; Invite touches no button but
 * writes canInvite = 0 into the user data once the server has agreed.
 */
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.Team;

/// <summary>A friend who can be asked into the team.</summary>
public class TeamInviteCell : PersonRow
{
    const float ToastSeconds = 2;

    static readonly Color InvitedColor = Presence.StatusColor((int)OnlineStatus.Status.OffLine);

    public RawImageControl profileAvatar;
    public Label onlineStatus;
    public Button inviteButton, invitedButton;

    protected override RawImageControl Portrait => profileAvatar;

    public void SetData(UserDataSingleInstanced friend, WebTextureLoader pictures) => Show(friend, pictures);

    protected override void OnPersonChanged(UserDataSingleInstanced person)
    {
        base.OnPersonChanged(person);
        // Who cannot be invited is either asked already or a member already. A member gets neither
        // button and keeps the real presence; only the other case shows as invited, in the grey of
        // offline.
        var isAsked = !person.canInvite && !TeamManager.Instance.teamates.Exists(mate => mate.user.id == person.id);
        inviteButton.Object.Active = person.canInvite;
        invitedButton.Object.Active = isAsked;
        (onlineStatus.Text, onlineStatus.Color) = isAsked
            ? (Locale.GetText(LocaleKey.TeamInviteCell_UpdateOnlineStatus_onlineStatus_text), InvitedColor)
            : (Presence.StatusText(person.onlineStatus), Presence.StatusColor(person.onlineStatus));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        inviteButton.Clicked.Add(Invite);
    }

    async Task Invite()
    {
        // Kept before the wait, as the row may show somebody else when the answer comes.
        var friend = Person!.id;
        var answer = await HttpManager.Instance.SendTeamInvite(friend, TeamManager.Instance.teamId);
        if (answer is { Ok: true, data: true }) UserDataManager.Instance.UpdateData(new() { id = friend, canInvite = 0 });
        else UIDialogManager.Instance.Toast(answer.error, ToastSeconds);
    }
}
