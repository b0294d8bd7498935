using Com.Orvin.Protobuf.Team;

namespace Lumo.App.Team;

/// <summary>A team has invited the user.</summary>
public class InvitePushData
{
    public long senderId, teamId;
    public string senderName = "", senderAvatar = "", msg = "";

    /// <summary>Seconds for which it holds.</summary>
    public float continuedTime;
}

public enum InviteResult { pass, accept, ignore, refused }

/// <summary>Invitations into teams. One is shown at a time, the newest first; accepting one drops the others.</summary>
public class InviteManager : MonoSingleton<InviteManager>
{
    /// <summary>The newest first.</summary>
    readonly List<LumoInviteBase> _invites = [];

    long? _heard;

    /// <summary>The server tells it again at each sign-in, and none when it has been answered on another device.</summary>
    public void Hear(TeamInvitation? invitation)
    {
        if (invitation?.InvitationId == _heard) return;
        _heard = invitation?.InvitationId;
        if (invitation?.Sender is not { } sender) DropAll();
        else ReceiveInvite(new()
        {
            senderId = sender.UserId,
            senderName = sender.Name,
            senderAvatar = sender.Avatar,
            teamId = invitation.TeamId,
            continuedTime = invitation.CountdownDuration,
        });
    }

    public void ReceiveInvite(InvitePushData inviteData)
    {
        _invites.Insert(0, new(inviteData, OnFinishInvite));
        ActiveInvite();
    }

    protected override void OnFrame()
    {
        foreach (var invite in _invites.ToArray()) invite.Pass(Clock.Delta);
        ActiveInvite();
    }

    void ActiveInvite()
    {
        if (_invites is [var first, ..]) first.ActiveInvite();
    }

    void OnFinishInvite(LumoInviteBase invite, InviteResult result)
    {
        _invites.Remove(invite);
        if (result == InviteResult.accept) DropAll();

        ActiveInvite();
    }

    void DropAll()
    {
        foreach (var invite in _invites) invite.Drop();
        _invites.Clear();
    }
}
