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
    readonly List<LumoInviteBase> invites = [];

    public void ReceiveInvite(InvitePushData inviteData)
    {
        invites.Insert(0, new(inviteData, OnFinishInvite));
        ActiveInvite();
    }

    protected override void OnFrame()
    {
        foreach (var invite in invites.ToArray()) invite.Pass(Clock.Delta);
    }

    void ActiveInvite()
    {
        if (invites is [var first, ..]) first.ActiveInvite();
    }

    void OnFinishInvite(LumoInviteBase invite, InviteResult result)
    {
        invites.Remove(invite);
        if (result == InviteResult.accept)
        {
            foreach (var other in invites) other.Drop();
            invites.Clear();
        }

        ActiveInvite();
    }
}
