/*
 * Drives invitations between friends through signed-in clients, both into a map room and into a
 * hidden creation room. The usual path is that two walkers are befriended, one sends an
 * invitation, its reply carries an InvitationId, and the invitee sends that id back as accepted or
 * refused. Result codes are checked on the asking side and pushes on the other. The pushes of one
 * kind are taken in order, so a push left unread would be mistaken for the next one. Some tests
 * change server options between sending and answering to make an invitation fail only at the
 * answer.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Creation;
using Com.Orvin.Protobuf.Friend;
using Com.Orvin.Protobuf.World;
using Lumo.Protocol;
using Lumo.Protocol.Rooms;
using Lumo.Testing;
using Call = Lumo.Protocol.Rooms.Call;

namespace Lumo.Server.Tests.World;

public sealed class InvitationTests : WorldTest
{
    [Fact]
    public async Task A_friend_comes_into_this_very_room_even_after_a_long_download()
    {
        // With two places to a room, Ada and Other fill the first garden room and Cy opens a
        // second, whose id is kept to compare with where Bo ends up.
        Server.Options.WorldCapacity = 2;
        var (ada, bo) = (await Arrive("Ada", Garden), await Connect("Bo"));
        await Arrive("Other", Garden);
        var friend = await Arrive("Cy", Garden);
        var room = (await friend.Ask<GetUserWorldInfoResp>(new GetUserWorldInfoReq())).UserWorldInfo.RoomId;
        Befriend(friend, bo);

        // Ada and Bo were not befriended, which gives 441. Bo and Cy are friends, but Bo is only
        // connected and has entered no map to invite anybody to, which gives 1006.
        Assert.Equal("441", await ada.Ask(Invite(bo)));
        Assert.Equal("1006", await bo.Ask(Invite(friend)));
        var sent = await friend.Ask<InvitationResp>(Invite(bo));
        Assert.Equal(30, sent.CountdownDuration);
        var invitation = await bo.Hears<InvitationPushReq>();
        Assert.Equal((sent.InvitationId, "Cy", 3, 30), (invitation.InvitationId, invitation.InviterName,
            invitation.MapId, invitation.CountdownDuration));
        // The wait is far longer than the countdown of 30, and the invitation can still be
        // accepted after it. The test of how invitations end shows that 1831 is too long.
        await Wait(1000);

        // Ada sends the right id but is not the invitee. Her attempt is refused and does not use
        // up the invitation, as Bo's own answer succeeds next.
        Assert.Equal("1065", await ada.Ask(Answer(sent, InvitationAcceptStatus.Accept)));
        var entry = await bo.Ask<EnterMapResp>(Answer(sent, InvitationAcceptStatus.Accept));
        Assert.Equal((room, 2), (entry.UserWorldInfo.RoomId, entry.UserWorldInfo.PlayerInfo.Count));
        var places = entry.UserWorldInfo.PlayerInfo.Select(person => new Vector3([.. person.Location])).ToList();
        // At least 1 apart, so that Bo does not stand inside Cy, and at most 4, so that he arrives
        // beside the friend who called him.
        Assert.InRange(Vector3.Distance(places[0], places[1]), 1, 4);
        var answer = await friend.Hears<AcceptInvitationPushReq>();
        Assert.Equal(("Bo", InvitationAcceptStatus.Accept), (answer.InviteeName, answer.Status));
        // An accepted invitation is spent, so the same answer sent twice is refused the second
        // time.
        Assert.Equal("1065", await bo.Ask(Answer(sent, InvitationAcceptStatus.Accept)));
        // Cy and Bo now fill the room of two, and a full room is reported before the fact that Bo
        // is already in it. Only with a third place does 1062 come to light.
        Assert.Equal("1061", await friend.Ask(Invite(bo)));
        Server.Options.WorldCapacity = 3;
        Assert.Equal("1062", await friend.Ask(Invite(bo)));

        // Who comes too late for the last place can be invited again at once.
        var late = await Connect("Di");
        Befriend(friend, late);
        sent = await friend.Ask<InvitationResp>(Invite(late));
        // The invitation went out while two of three places were taken. Lowering the capacity now
        // fills the room between sending and accepting.
        Server.Options.WorldCapacity = 2;
        Assert.Equal("1061", await late.Ask(Answer(sent, InvitationAcceptStatus.Accept)));
        // Di accepted, but the inviter hears a refusal because she could not get in.
        Assert.Equal(InvitationAcceptStatus.Refuse, (await friend.Hears<AcceptInvitationPushReq>()).Status);
        var list = await friend.Ask<InvitationFriendListResp>(new InvitationFriendListReq { PageNo = 1 });
        Assert.Equal(FriendInviteStatus.Free, list.Infos.Single(info => info.UserId == late.Id).InviteStatus);
    }

    [Fact]
    public async Task Who_joins_a_friend_at_the_ferry_does_not_stand_in_the_bench_there()
    {
        var (friend, bo) = (await Arrive("Cy", Harbour), await Connect("Bo"));
        Befriend(friend, bo);
        await friend.Move(17.9f, 18.2f, map: Harbour);
        var sent = await friend.Ask<InvitationResp>(Invite(bo));
        var entry = await bo.Ask<EnterMapResp>(Answer(sent, InvitationAcceptStatus.Accept));
        var place = new Vector3([.. entry.UserWorldInfo.PlayerInfo.Single(person => person.Id == bo.Id).Location]);
        // Cy stands about 1.43 from this point (1.3 along one axis, 0.6 along the other), so a
        // place chosen close to Cy could easily fall on it. Bo has to keep at least 0.5 away and
        // still be near.
        Assert.InRange(Vector3.Distance(new(19.2f, 0, 17.6f), place), 0.5f, 4);
    }

    [Fact]
    public async Task Invitations_end_with_their_time_an_answer_or_the_inviter()
    {
        var (ada, bo) = (await Arrive("Ada"), await Connect("Bo"));
        Befriend(ada, bo);
        var first = await ada.Ask<InvitationResp>(Invite(bo));
        Assert.Equal("0", await bo.Ask(Answer(first, InvitationAcceptStatus.Refuse)));
        Assert.Equal(InvitationAcceptStatus.Refuse, (await ada.Hears<AcceptInvitationPushReq>()).Status);

        var second = await ada.Ask<InvitationResp>(Invite(bo));
        // Going to another map ends the invitation, since the room it led to is no longer where
        // Ada is.
        await ada.Enter(Harbour);
        Assert.Equal("1065", await bo.Ask(Answer(second, InvitationAcceptStatus.Accept)));
        var third = await ada.Ask<InvitationResp>(Invite(bo));
        await Wait(1831);
        Assert.Equal("1065", await bo.Ask(Answer(third, InvitationAcceptStatus.Accept)));

        (await Post(bo.User, "/user/online-status/modify", ("status", 2))).Ok();
        // Only Bo's status has changed since Ada could last invite him, so the status alone
        // decides between 1064 here and 1063 below.
        Assert.Equal("1064", await ada.Ask(Invite(bo)));
        (await Post(bo.User, "/user/online-status/modify", ("status", 3))).Ok();
        Assert.Equal("1063", await ada.Ask(Invite(bo)));
    }

    [Fact]
    public async Task An_open_list_of_friends_keeps_itself_up_to_date()
    {
        // Four friends are made and one account is then closed, which leaves three: Bo and Cy on
        // page 1, Di on page 2 and nobody on page 3.
        Server.Options.PageSize = 2;
        var (ada, cy, bo) = (await Arrive("Ada"), await Arrive("Cy"), await Connect("Bo"));
        // These two have accounts but no client, so they serve only as friends in the list.
        // Sending a message through either would fail on the null client.
        var (away, closed) = (new Walker(null!, Person("Di"), "Di"), new Walker(null!, Person("Ed"), "Ed"));
        foreach (var friend in new[] { away, closed, bo, cy })
        {
            Befriend(ada, friend);
        }

        (await Post(closed.User, "/user/deactivate/submit")).Ok();

        await ada.Ask(Invite(bo));
        var list = await ada.Ask<InvitationFriendListResp>(new InvitationFriendListReq { PageNo = 1 });
        // Bo and Cy come before Di although Di was befriended first. Cy arrived on the same map as
        // Ada and counts as in the room, while Bo has an open invitation.
        Assert.Equal([(bo.Id, UserOnlineStatus.Idle, FriendInviteStatus.Invited),
            (cy.Id, UserOnlineStatus.Idle, FriendInviteStatus.InRoom)],
            list.Infos.Select(info => (info.UserId, info.OnlineStatus, info.InviteStatus)));
        Assert.Equal((16, false, 30u), (list.MaxMember, list.LastPage, list.Infos[0].CountdownDuration));
        list = await ada.Ask<InvitationFriendListResp>(new InvitationFriendListReq { PageNo = 2 });
        Assert.Equal(away.Id, list.Infos.Single().UserId);
        list = await ada.Ask<InvitationFriendListResp>(new InvitationFriendListReq { PageNo = 3 });
        // A page past the end is an empty success, not an error.
        Assert.Equal(("0", 0), (list.Resp.Code, list.Infos.Count));

        await Lose(bo);
        var news = await ada.Hears<FriendOnlineStatusChangedPushReq>();
        Assert.Equal((bo.Id, UserOnlineStatus.Offline), (news.UserId, news.OnlineStatus));

        // The program says so on its way in, before it is connected.
        (await Post(bo.User, "/user/online-status/modify", ("status", 1))).Ok();
        await Connect(bo.User, "Bo");
        // The status posted before the connection may bring a further offline push, so those are
        // skipped until Bo shows up with another status.
        do news = await ada.Hears<FriendOnlineStatusChangedPushReq>();
        while (news.OnlineStatus == UserOnlineStatus.Offline);

        // Who is blocked does not see it any more, although the list stays open.
        (await Post(bo.User, "/user/block", ("blockUserId", ada.User.Id))).Ok();
        // Waiting for this push makes sure that the block has reached Ada before the count is
        // taken, so that the count is a fair baseline.
        await ada.Hears<FriendStatusChangedPushReq>();
        var heard = await ada.Count<FriendOnlineStatusChangedPushReq>();
        (await Post(bo.User, "/user/online-status/modify", ("status", 2))).Ok();
        Assert.Equal(heard, await ada.Count<FriendOnlineStatusChangedPushReq>());
        await ada.Client.ReplyAsync(ada.Client.Send(LumoMsgType.CloseInvitationFriendListReq));
        await Lose(cy);
        // Cy shares Ada's room, so losing him also sends a push that stops him there. Hearing it
        // shows that the loss was dealt with before the count is compared.
        await ada.Hears<MovePushReq>();
        Assert.Equal(heard, await ada.Count<FriendOnlineStatusChangedPushReq>());
    }

    [Fact]
    public async Task Who_is_invited_to_shoot_can_come_while_the_inviter_lets_people_in()
    {
        var (ada, bo) = (await Connect("Ada"), await Connect("Bo"));
        Befriend(ada, bo);
        using var host = await Greet(ada.User);
        using var guest = await Greet(bo.User);
        // Hidden keeps the room from being found by name or through its host until an invitation
        // is accepted. The limit of 2 lets Bo take the last place.
        var options = new Options { Limit = 2, Hidden = true };
        var entry = new Call { Enter = new() { How = How.Create, Name = "Ada's room 一", Options = options } };
        await host.AskAsync(entry);
        var sent = await ada.Ask<CreationInvitationResp>(
            new CreationInvitationReq { InviteeId = (long)bo.Id, RoomId = "Ada's room 一" });
        Assert.Equal("Ada's room 一", (await bo.Hears<CreationInvitationPushReq>()).RoomId);
        var answer = new ReplyCreationInvitationReq
        {
            InvitationId = sent.InvitationId,
            Status = InvitationAcceptStatus.Accept,
        };
        Assert.Equal("1065", await ada.Ask(answer));

        // After a change of mind, and once the host has gone
        Sql("INSERT INTO block (account, target, at) VALUES (?1, ?2, 0)", ada.User.Id, bo.User.Id);
        // Neither this refusal for the block nor the one after the host has left spends the
        // invitation. The same id works further down, once the block is gone and the host has
        // opened a room of the same name again.
        Assert.Equal("1065", await bo.Ask(answer));
        Sql("DELETE FROM block");
        await host.AskAsync(new() { Leave = true });
        Assert.Equal("1065", await bo.Ask(answer));

        await host.AskAsync(entry);
        var way = new Call { Enter = new() { Name = "Ada's room 一" } };
        var whereabouts = new Call { Find = new() { Ids = { $"{ada.Id}" } } };
        // Before Bo accepts, the room is missing for him and Ada's whereabouts come back empty.
        // The same two requests are sent again after the acceptance and then succeed.
        Assert.Equal(RoomProtocol.RoomMissing, (await guest.AskAsync(way))!.Code);
        Assert.Equal("", (await guest.AskAsync(whereabouts))!.Found.Users[0].Room);
        Assert.Equal("0", await bo.Ask(answer));
        Assert.Equal("Ada's room 一", (await guest.AskAsync(whereabouts))!.Found.Users[0].Room);
        Assert.Equal(2, (await guest.AskAsync(way))!.Joined.Own);
        // Reading Bo's acceptance here matters for later: AcceptTooLate takes the next push of
        // this kind and expects a refusal.
        Assert.Equal("Bo", (await ada.Hears<ReplyCreationInvitationPushReq>()).InviteeName);
        var list = await ada.Ask<InvitationFriendListResp>(new CreationFriendListReq { PageNo = 1 });
        // The maximum is 4 although this room was opened with a limit of 2, so it is not the
        // room's own limit.
        Assert.Equal(4, list.MaxMember);

        // Who comes too late, for the last place or for the take, can be invited again at once.
        Assert.Equal("1061", await AcceptTooLate("Cy"));
        // The room is still full, yet the answer changes from 1061 to 1065, so this state of the
        // room counts before the lack of a place.
        await host.AskAsync(new() { Room = new() { SetOpen = true } });
        Assert.Equal("1065", await AcceptTooLate("Di"));

        // Invites a new friend, lets them accept and returns the code. It reuses the outer sent,
        // answer and list, so calls must run one after the other.
        async Task<string> AcceptTooLate(string name)
        {
            var late = await Connect(name);
            Befriend(ada, late);
            sent = await ada.Ask<CreationInvitationResp>(
                new CreationInvitationReq { InviteeId = (long)late.Id, RoomId = "Ada's room 一" });
            answer.InvitationId = sent.InvitationId;
            var code = await late.Ask(answer);
            Assert.Equal(InvitationAcceptStatus.Refuse, (await ada.Hears<ReplyCreationInvitationPushReq>()).Status);
            list = await ada.Ask<InvitationFriendListResp>(new CreationFriendListReq { PageNo = 1 });
            Assert.Equal(FriendInviteStatus.Free, list.Infos.Single(info => info.UserId == late.Id).InviteStatus);
            return code;
        }
    }

    [Fact]
    public async Task Two_who_invite_each_other_at_the_same_moment_can_meet()
    {
        var (ada, bo, cy) = (await Connect("Ada"), await Connect("Bo"), await Connect("Cy"));
        using var host = await Open(ada);
        using var other = await Open(bo);
        Befriend(ada, bo);
        Befriend(ada, cy);
        Assert.Equal("0", await ada.Ask(new CreationInvitationReq { InviteeId = (long)bo.Id, RoomId = "Ada" }));
        var sent = await bo.Ask<CreationInvitationResp>(new CreationInvitationReq { InviteeId = (long)ada.Id, RoomId = "Bo" });
        // Ada gives up her own room before she accepts, while her invitation to Bo is still
        // unanswered. Bo's invitation has to survive both.
        await host.AskAsync(new() { Leave = true });
        var answer = new ReplyCreationInvitationReq { InvitationId = sent.InvitationId, Status = InvitationAcceptStatus.Accept };
        Assert.Equal("0", await ada.Ask(answer));
        await host.AskAsync(new() { Enter = new() { Name = "Bo" } });
        // Cy is a friend, so this is not the 441 of strangers. Ada is in Bo's room by now, and the
        // code is the one that status 2 gives.
        Assert.Equal("1064", await cy.Ask(new CreationInvitationReq { InviteeId = (long)ada.Id, RoomId = "Cy" }));

        // Opens a hidden room named after its host, which is why the invitations use the names as
        // RoomId. The caller owns the returned peer and must dispose of it.
        async Task<RoomPeer> Open(Walker person)
        {
            var peer = await Greet(person.User);
            var options = new Options { Limit = 4, Hidden = true };
            await peer.AskAsync(new() { Enter = new() { How = How.Create, Name = person.Name, Options = options } });
            return peer;
        }
    }

    [Fact]
    public async Task A_common_friend_brings_nobody_together_whom_a_block_parts()
    {
        var (ada, bo, cy) = (await Arrive("Ada"), await Arrive("Bo"), await Connect("Cy"));
        Befriend(ada, cy);
        // Ada and Bo stand in the same room, and Bo has blocked Cy, whom only Ada knows as a
        // friend.
        Sql("INSERT INTO block (account, target, at) VALUES (?1, ?2, 0)", bo.User.Id, cy.User.Id);
        var sent = await ada.Ask<InvitationResp>(Invite(cy));
        // Bo's presence keeps Cy out, not anything between Cy and Ada. Once Bo has gone to the
        // harbour, the same invitation is accepted, so the refusal did not spend it.
        Assert.Equal("1065", await cy.Ask(Answer(sent, InvitationAcceptStatus.Accept)));
        await bo.Enter(Harbour);
        Assert.Equal("0", await cy.Ask(Answer(sent, InvitationAcceptStatus.Accept)));
    }

    static InvitationReq Invite(Walker friend) => new() { InviteeId = (long)friend.Id };

    /// <summary>
    /// The request names only the invitation. Who is answering follows from the connection it is
    /// sent on, which lets a test send the same answer as the wrong person.
    /// </summary>
    static AcceptInvitationReq Answer(InvitationResp invitation, InvitationAcceptStatus answer) =>
        new() { InvitationId = invitation.InvitationId, Status = answer };
}
