using Lumo.Server.Http;

namespace Lumo.Server.People;

/// <summary>Who asks whom into a team, who answers and who leaves.</summary>
internal sealed class TeamRoutes(Backend backend) : IArea
{
    enum Answer { Accept = 1, Refuse, Ignore }

    public void Map(RouteTable routes)
    {
        routes.Command("/team/invite", Invite);
        routes.Command("/team/msg/result", call =>
            backend.Teams.Answer(call.Me, call.Id("msgId"), call.Choice<Answer>("result") == Answer.Accept));
        routes.Command("/team/kick", call => backend.Teams.Remove(call.Me, call.Id("teamId"), call.Id("userId")));
        routes.Command("/team/leave", call => backend.Teams.Remove(call.Me, call.Id("teamId"), call.Me));
    }

    void Invite(Call call)
    {
        var target = backend.Db.Read(sql => backend.Profiles.ReadActive(sql, call.Id("targetUserId"), call.Asker));
        Refusal.Unless(target.IsFriend, "inviteNoFriend");
        Refusal.Unless(target.OnlineStatus != OnlineStatus.Busy, "inviteBusy");
        Refusal.Unless(target.OnlineStatus == OnlineStatus.Online, "inviteAway");
        backend.Pace.Require(Doing.AskIntoTeam, call.Me);
        backend.Teams.Invite(call.Me, target.Id, call.OptionalNumber("teamId", 1, int.MaxValue));
    }
}
