/*
 * Follows two or three people through friend requests, following, blocking and team invitations,
 * mostly over HTTP. After each step the tests read the relation back from both sides, since the
 * two may see different things. Blocking cuts across the other features: it ends a friendship,
 * refuses new requests and follows, and empties lists. The test of pushes also joins both people
 * to the world connection, and the team test writes its friendships straight into the database to
 * skip the requests.
 */
using System.Text.Json.Nodes;
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Friend;
using Lumo.Testing;

namespace Lumo.Server.Tests;

public class FriendTests : ServerTest
{
    /// <summary>
    /// Joins the request status and the friendship level as the asker sees them: "1 0" after
    /// asking, "2 1" for friends, "0 0" for neither.
    /// </summary>
    async Task<string> View(User asker, User of)
    {
        var record = (await Get(asker, $"/user/?userId={of.Id}")).Json;
        return $"{record["friendApplyStatus"]} {record["friendshipLevel"]}";
    }

    Task<Reply> Ask(User who, User whom) => Post(who, "/friend/apply", ("targetUserId", whom.Id));

    /// <summary>
    /// Takes the first entry of the list, and throws when the list is empty.
    /// </summary>
    async Task<JsonNode> LastRequest(User of) => (await Post(of, "/friend/applies")).Data[0]!;

    /// <summary>
    /// A1207 carries the present relation along, so that a client can correct its view. The status
    /// is the level cut off at 1: level 0 gives (0, 0), level 1 gives (1, 1).
    /// </summary>
    static void AssertChanged(Reply reply, int level)
    {
        Assert.Equal("A1207", reply.Code);
        Assert.Equal((Math.Min(level, 1), level),
            ((int)reply.Json["data"]!["friendStatus"]!, (int)reply.Json["data"]!["friendshipLevel"]!));
    }

    [Fact]
    public async Task A_stranger_becomes_a_friend_and_no_longer_is_one()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        (await Ask(ada, bo)).Ok();
        (await Ask(ada, bo)).Ok();
        // Asking twice is no error, and only the asker sees the open request in the other's
        // record.
        Assert.Equal(("1 0", "0 0"), (await View(ada, bo), await View(bo, ada)));

        var request = await LastRequest(bo);
        Assert.Equal(("Ada", ada.Id, 1),
            ((string?)request["applicantName"], (long)request["applicantId"]!, (int)request["applyStatus"]!));
        (await Post(ada, "/friend/apply/accept", ("applyId", request["id"]!))).Refused("changed", "A1207");
        (await Post(bo, "/friend/apply/accept", ("applyId", request["id"]!))).Ok();
        // The request is used up by the first accept, so a second one is answered with the
        // relation as it stands, just like a new request between friends.
        AssertChanged(await Post(bo, "/friend/apply/accept", ("applyId", request["id"]!)), level: 1);
        AssertChanged(await Ask(ada, bo), level: 1);
        Assert.Equal(("2 1", "2 1"), (await View(ada, bo), await View(bo, ada)));

        var row = (await Post(ada, "/friend/list", ("offset", 0))).Json[0]!;
        Assert.Equal((bo.Id, bo.Id), ((long)row["id"]!, (long)row["friendId"]!));
        Assert.Empty((await Post(ada, "/friend/list", ("offset", 1))).Ids);
        // Levels come back in the order of the ids asked for, with 0 for the unknown 999.
        var levels = (await Post(ada, "/friend/query-friendship", ("userIdListString", $"[999,{bo.Id}]"))).Data;
        Assert.Equal([0, 1], levels.AsArray().Select(level => (int)level!["friendshipLevel"]!));

        (await Post(bo, "/friend/remove", ("userId", ada.Id))).Ok();
        Assert.Equal(("0 0", "0 0"), (await View(ada, bo), await View(bo, ada)));
    }

    [Fact]
    public async Task A_request_is_refused_taken_back_or_met_by_one_of_the_other()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        (await Ask(ada, bo)).Ok();
        (await Post(bo, "/friend/apply/reject", ("applyId", (await LastRequest(bo))["id"]!))).Ok();
        // The asker is back at 0 after the refusal, while the list of the one who was asked keeps
        // the entry with status 4.
        Assert.Equal(("0 0", 4), (await View(ada, bo), (int)(await LastRequest(bo))["applyStatus"]!));
        AssertChanged(await Post(ada, "/friend/apply/cancel", ("targetUserId", bo.Id)), level: 0);

        // Asking again makes no news of it.
        var refused = (int)(await LastRequest(bo))["id"]!;
        (await Ask(ada, bo)).Ok();
        Assert.Equal(refused, (int)(await LastRequest(bo))["id"]!);
        // Taking back can be repeated: the second call finds the request already withdrawn and
        // still answers Ok.
        for (var times = 0; times < 2; times++) (await Post(ada, "/friend/apply/cancel", ("targetUserId", bo.Id))).Ok();
        var withdrawn = (await LastRequest(bo))["id"]!;
        (await Post(bo, "/friend/apply/accept", ("applyId", withdrawn))).Refused("taken back", "A1206");
        (await Post(bo, "/friend/apply/reject", ("applyId", withdrawn))).Refused("changed", "A1207");

        (await Ask(ada, bo)).Ok();
        // A request that meets an open one from the other side makes both friends at once. Its
        // answer is therefore A1207 with level 1, not Ok.
        AssertChanged(await Ask(bo, ada), level: 1);
        Assert.Equal("2 1", await View(ada, bo));
        (await Post(ada, "/user/block", ("blockUserId", bo.Id))).Ok();
        (await Ask(bo, ada)).Refused("blocked the other", "A0413");
        // Bo's list had entries before, so it is the block that empties it.
        Assert.Empty((await Post(bo, "/friend/applies")).Ids);
    }

    [Fact]
    public async Task Following_tells_the_relation_and_its_lists_go_on_after_the_relation()
    {
        var (ada, bo, cy) = (Person("Ada"), Person("Bo"), Person("Cy"));
        async Task<string> Do(User who, string what, User whom) =>
            (await Post(who, "/user/follow/" + what, ("userId", whom.Id))).Ok().Text;
        // The answer is the new relation, 1 for one-sided and 2 for mutual. The calls run from
        // left to right, so Bo's already meets Ada's, and Ada's repeated one changes nothing.
        Assert.Equal(("1", "1", "2", "2"),
            (await Do(ada, "do", bo), await Do(ada, "do", cy), await Do(bo, "do", ada), await Do(ada, "do", bo)));
        (await Post(ada, "/user/follow/do", ("userId", ada.Id))).Refused("can't follow yourself");
        var status = (await Post(ada, "/user/follow/status", ("userIdList", $"{cy.Id},999,{bo.Id}"))).Json;
        Assert.Equal([1, 0, 2], status.AsArray().Select(one => (int)one!["status"]!));

        var followed = await Get(cy, $"/user/followings?userId={ada.Id}&lastId=");
        // The latest followed comes first. Bo stays behind Cy although Ada followed him again,
        // because the repeat doesn't renew the entry.
        Assert.Equal([cy.Id, bo.Id], followed.Ids);
        // Pages go on after the followId of the last row seen, not after the id of a person; an
        // empty lastId starts at the top.
        var last = followed.Json[0]!["followId"];
        Assert.Equal([bo.Id], (await Get(cy, $"/user/followings?userId={ada.Id}&lastId={last}")).Ids);
        Assert.Equal([ada.Id], (await Get(ada, $"/user/followers?userId={bo.Id}&lastId=")).Ids);
        Assert.Equal([bo.Id], (await Post(ada, "/user/follow/each-other", ("userId", ada.Id), ("lastId", ""))).Ids);

        Assert.Equal("0", await Do(ada, "cancel", bo));
        Assert.Equal("0", await Do(ada, "cancel", bo));
        (await Post(bo, "/user/block", ("blockUserId", cy.Id))).Ok();
        (await Post(cy, "/user/follow/do", ("userId", bo.Id))).Refused("blocked the other", "A0413");
        // Bo still follows Ada, so the list is empty only because he blocked Cy, who asks.
        Assert.Empty((await Get(cy, $"/user/followings?userId={bo.Id}")).Ids);
    }

    [Fact]
    public async Task Both_hear_that_they_are_friends_and_the_one_who_is_left_that_they_are_not()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        using var adas = await ScriptedClient.JoinAsync(Server.Endpoints.World, ada.Token);
        using var bos = await ScriptedClient.JoinAsync(Server.Endpoints.World, bo.Token);
        // Awaits a beat first, so that pushes already on their way can arrive. Received isn't
        // emptied by reading, so each call returns all the news since joining.
        async Task<string[]> News(ScriptedClient client)
        {
            await client.BeatAsync();
            return [.. client.Received.Where(message => message.MsgType == LumoMsgType.FriendStatusChangedPushReq)
                .Select(message => FriendStatusChangedPushReq.Parser.ParseFrom(message.Payload))
                .Select(news => $"{news.Name} {news.FriendshipLevel} {news.FriendStatus}")];
        }

        await Ask(ada, bo);
        await Ask(bo, ada);
        Assert.Equal(["Bo 1 Enable"], await News(adas));
        Assert.Equal(["Ada 1 Enable"], await News(bos));
        (await Post(ada, "/user/block", ("blockUserId", bo.Id))).Ok();
        // Ada did the blocking herself and gets no push about it; only Bo does.
        Assert.Equal(["Bo 1 Enable"], await News(adas));
        Assert.Equal(["Ada 1 Enable", "Ada 0 Disabled"], await News(bos));
    }

    [Fact]
    public async Task A_friend_is_invited_into_one_team_at_a_time()
    {
        var (ada, bo, cy) = (Person("Ada"), Person("Bo"), Person("Cy"));
        foreach (var friend in (User[])[ada, cy])
        {
            // The lower id goes first, so a pair has one form whichever side is given first: 7 and
            // 4 are stored as low 4, high 7.
            Sql("INSERT INTO friendship (low, high, at) VALUES (min(?1, ?2), max(?1, ?2), 0)", friend.Id, bo.Id);
        }

        Task<Reply> Invite(User from) => Post(from, "/team/invite", ("targetUserId", bo.Id));
        async Task<bool> CanInvite() => (bool)(await Get(ada, $"/user/?userId={bo.Id}")).Json["canInvite"]!;
        // Being a friend isn't enough: the invitation fails with 1063 until Bo sets his online
        // status.
        Assert.Equal("1063", (await Invite(ada)).Code);
        (await Post(bo, "/user/online-status/modify", ("status", 1))).Ok();
        Assert.True(await CanInvite());
        (await Invite(ada)).Ok();
        (await Invite(cy)).Refused("already have an invitation");
        Assert.False(await CanInvite());
        (await Post(bo, "/team/msg/result", ("msgId", 1), ("result", 1))).Ok();
        // The invitation is answered, but Bo is now in a team, which keeps others from inviting
        // him just as the open invitation did.
        Assert.False(await CanInvite());
        (await Post(bo, "/team/kick", ("teamId", 1), ("userId", ada.Id))).Refused("Only the owner");
        (await Post(ada, "/team/kick", ("teamId", 1), ("userId", bo.Id))).Ok();
        (await Post(bo, "/team/leave", ("teamId", 1))).Refused("Only the owner");
        Assert.True(await CanInvite());
        (await Invite(cy)).Ok();
        // Cy's invitation stays unanswered and has lapsed after 31 seconds, which frees Bo for the
        // next one.
        Pass(TimeSpan.FromSeconds(31));
        Assert.True(await CanInvite());
    }
}
