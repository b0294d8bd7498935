/*
 * Follows a team through invitations, lost connections, a restart, kicks, removed friends and
 * blocks. Changes are posted over the web interface, and their effect is read from the last team
 * push on the game connection, which News turns into a short text to compare. An invitation needs
 * a friendship first, so the tests befriend people before they invite.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Team;
using Lumo.Testing;

namespace Lumo.Server.Tests.World;

public sealed class TeamTests : WorldTest
{
    /// <summary>What the last news of the team says: its members, the leader first, and who has invited the hearer.</summary>
    static async Task<string> News(ScriptedClient client)
    {
        // The beat gives pushes already under way time to arrive, so that the last one in the list
        // is up to date. With no team push received, Last throws.
        await client.BeatAsync();
        var news = TeamPushReq.Parser.ParseFrom(client.Received.Last(message => message.MsgType == LumoMsgType.TeamPushReq).Payload);
        // "Ada Bo" is a team led by Ada, " (Ada?)" is no team but an invitation from Ada, and " !"
        // means that SentAway is set.
        return string.Join(" ", news.Member.Select(member => member.Name)) + (news.Invitation == null ? "" : $" ({news.Invitation.Sender.Name}?)")
            + (news.SentAway == 0 ? "" : " !");
    }

    [Fact]
    public async Task Everybody_knows_the_team_whatever_happens_to_the_connection()
    {
        var (ada, bo, cy) = (await Connect("Ada"), await Connect("Bo"), await Connect("Cy"));
        Befriend(ada, bo);
        Befriend(bo, cy);
        // Somebody without a team is told so too, which is why News already finds a push here.
        Assert.Equal("", await News(bo.Client));

        async Task Tell(Walker who, string path, params (string, object)[] fields) => (await Post(who.User, path, fields)).Ok();
        Task Invite(Walker from, Walker to) => Tell(from, "/team/invite", ("targetUserId", to.Id));
        // The msgId is 1 whoever accepts, so the invitation is picked by who posts it.
        Task Accept(Walker who) => Tell(who, "/team/msg/result", ("msgId", 1), ("result", 1));
        await Invite(ada, bo);
        // Inviting somebody makes Ada a team of one at once, before Bo has answered.
        Assert.Equal(("Ada", " (Ada?)"), (await News(ada.Client), await News(bo.Client)));

        // An invitation waits for who comes back in time.
        await Lose(bo);
        bo = await Connect(bo.User, "Bo");
        Assert.Equal(" (Ada?)", await News(bo.Client));
        await Accept(bo);
        await Invite(bo, cy);
        await Accept(cy);
        Assert.All(await Task.WhenAll(News(ada.Client), News(bo.Client), News(cy.Client)), news => Assert.Equal("Ada Bo Cy", news));
        (await Post(cy.User, "/team/msg/result", ("msgId", 1), ("result", 1))).Refused("expired", "1065");

        await Server.RestartAsync();
        (bo, cy) = (await Connect(bo.User, "Bo"), await Connect(cy.User, "Cy"));
        // Only Bo and Cy are back, but Ada is still listed because her time has not run out.
        Assert.Equal("Ada Bo Cy", await News(bo.Client));

        // Who leads does not come back, so the next one does.
        await Wait(125);
        Assert.Equal("Bo Cy", await News(cy.Client));
        await Tell(bo, "/team/kick", ("teamId", 1), ("userId", cy.Id));
        // The mark reaches both Cy, who was sent away, and Bo, who did it.
        Assert.Equal(("Bo !", " !"), (await News(bo.Client), await News(cy.Client)));
        NothingFailed();
    }

    [Fact]
    public async Task Who_has_blocked_somebody_or_removed_a_friend_is_in_no_team_with_them()
    {
        var (ada, bo) = (await Connect("Ada"), await Connect("Bo"));
        await Invite();
        (await Post(bo.User, "/team/msg/result", ("msgId", 1), ("result", 1))).Ok();
        Assert.Equal("Ada Bo", await News(bo.Client));
        (await Post(bo.User, "/friend/remove", ("userId", ada.Id))).Ok();
        // Ending the friendship takes Bo, who ended it, out of the team, while Ada stays behind in
        // it alone.
        Assert.Equal(("Ada", ""), (await News(ada.Client), await News(bo.Client)));

        await Invite();
        Assert.Equal(" (Ada?)", await News(bo.Client));
        (await Post(bo.User, "/user/block", ("blockUserId", ada.Id))).Ok();
        // A block also withdraws an invitation that has not been answered yet.
        Assert.Equal("", await News(bo.Client));

        (await Post(bo.User, "/user/block/cancel", ("blockUserId", ada.Id))).Ok();
        await Invite();
        (await Post(bo.User, "/team/msg/result", ("msgId", 1), ("result", 1))).Ok();
        Assert.Equal("Ada Bo", await News(bo.Client));

        var cy = await Connect("Cy");
        Befriend(ada, cy);
        (await Post(ada.User, "/team/invite", ("targetUserId", cy.Id))).Ok();
        (await Post(bo.User, "/user/block", ("blockUserId", cy.Id))).Ok();
        (await Post(cy.User, "/team/msg/result", ("msgId", 1), ("result", 1))).Refused("right now", "1065");
        // Ada invited Cy and has no quarrel with her, but a block by any member is enough to
        // refuse. The team itself stays as it was.
        Assert.Equal("Ada Bo", await News(bo.Client));

        (await Post(bo.User, "/user/block", ("blockUserId", ada.Id))).Ok();
        Assert.Equal(("Ada", ""), (await News(ada.Client), await News(bo.Client)));

        // Befriends the two anew in each round, because the steps in between end the friendship or
        // block it, and strangers cannot invite each other.
        async Task Invite()
        {
            Befriend(ada, bo);
            (await Post(ada.User, "/team/invite", ("targetUserId", bo.Id))).Ok();
        }
    }
}
