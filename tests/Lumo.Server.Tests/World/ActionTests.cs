/*
 * Plays motions, alone and in company, through connected walkers and checks the codes and pushes
 * that come back. A click with a target opens an event, whose id the later steps carry: both sides
 * report EndPrepare, the target answers AgreeAccept, and BeginPlay follows. Propose goes as far as
 * the waiting offer, Agree up to the playing. What the server still holds is read from the state
 * that a newcomer gets on entering the Plaza.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Friend;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Lumo.Server.Money;
using static Com.Orvin.Protobuf.World.Action.ActionStatus;

namespace Lumo.Server.Tests.World;

public sealed class ActionTests : WorldTest
{
    /// <summary>
    /// These three are clicked without a target. Wave plays at once, Idol first asks a price of
    /// 480, and Cat is turned down with 414.
    /// </summary>
    const ulong Wave = 500001, Idol = 500014, Cat = 500016;
    const ulong Hug = 500025, HighFive = 500026, AddFriend = 500055, HoldHands = 500056, MayI = 500058;

    [Fact]
    public async Task A_wave_is_played_for_all_and_a_repeated_dance_until_one_walks()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        await ada.Click(Wave);
        foreach (var witness in new[] { ada, bo })
        {
            var wave = await witness.Sees(BeginPlay);
            Assert.Equal((ada.Id, "act_wave", "Wave"),
                (wave.SenderId, wave.ActionItem.AmdList[0].AssetName, wave.ActionItem.DisplayName));
        }

        // A second click while the first wave still plays gets 1019. After the wait the newcomer
        // finds no event, so a single wave ends without anybody reporting EndPlay.
        Assert.Equal("1019", (await ada.Click(Wave)).Resp.Code);
        await Wait(3.1);
        Assert.Empty(await EventsFor("Cy"));
        await ada.Click(Wave, repeat: true);
        await Wait(60);
        Assert.True((await EventsFor("Di")).Single().IsRepeated);
        // A repeated motion has outlasted the long wait, so it takes a step to end it, and the
        // sender is told too.
        await ada.Move(1, 1, MoveStatus.Start);
        await ada.Sees(SenderLeave);
        Assert.Empty(await EventsFor("Ed"));

        await ada.Click(Wave, repeat: true);
        // Switching the repeat off doesn't cut the motion short but lets it run out, so the same
        // wait as for a single wave has to pass before the list is empty.
        await ada.Ask(new UserConfigReq { ActionRepeat = false });
        await Wait(3.1);
        Assert.Empty(await EventsFor("Fi"));

        var failing = await ada.Click(Wave);
        await ada.Report(failing.EventId, EndPrepare, ActionResultEnum.Off);
        Assert.Equal("The motion didn't load. Please try again", (await ada.Sees(SenderPrepareFail)).Toast);

        // Takes a new name for each call, since it connects one more walker and reads the running
        // events from the answer to their entering.
        async Task<IList<ActionStatusPushReq>> EventsFor(string name) =>
            (await (await Connect(name)).Enter(Plaza)).ActionEvent;
    }

    [Fact]
    public async Task What_costs_something_is_paid_once_and_is_owned_everywhere()
    {
        var ada = await Arrive("Ada");
        Assert.Equal("414", (await ada.Click(Cat)).Resp.Code);
        var offer = await ada.Click(Idol);
        Assert.Equal(("1014", 480u), (offer.Resp.Code, offer.Price));
        // Declining closes the offer, so its id is worth nothing afterwards and gets 1018. Paying
        // needs a new click with a new id.
        await ada.Ask(new PayForActionReq { EventId = offer.EventId, Result = ActionResultEnum.Off });
        Assert.Equal("1018", await ada.Ask(new PayForActionReq { EventId = offer.EventId }));

        offer = await ada.Click(Idol);
        var payment = new PayForActionReq { EventId = offer.EventId, Result = ActionResultEnum.On };
        Assert.Equal(1520u, (await ada.Ask<PayForActionResp>(payment)).CurrencyLeft);
        // The same payment sent twice gets 1016 and must not take the price again: the balance
        // below is still the 1520 left after the first.
        Assert.Equal("1016", await ada.Ask(payment));
        await ada.Sees(BeginPlay);
        (await Post(ada.User, "/action/click", ("actionItemId", Idol))).Ok();
        // The click over HTTP has gone through without an offer, and the coins are unchanged, so
        // what was bought in the world counts there as well.
        Assert.Equal(1520, (int)(await Post(ada.User, "/user/property")).Json["coin"]!);
    }

    [Fact]
    public async Task Friends_who_play_together_grow_closer()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        var onlooker = await Arrive("Cy");
        // A score of 55 is still level 1, too low for Hug, which gets 442. The 10 points for one
        // HighFive make it 65, which is level 2, and the same click then succeeds.
        Sql("INSERT INTO friendship (low, high, score, at) VALUES (?1, ?2, 55, 0)", ada.User.Id, bo.User.Id);
        Assert.Equal("442", (await ada.Click(Hug, bo)).Resp.Code);

        var five = await Agree(ada, bo, HighFive);
        // The onlooker has no part in the motion, so this report must not stand in for Bo's. With
        // Ada's report alone there is no reward yet; it comes once both players have reported.
        await onlooker.Report(five, EndPlay);
        await ada.Report(five, EndPlay);
        Assert.Equal(0, await ada.Count<FriendshipRewardPushReq>());
        await bo.Report(five, EndPlay);
        var reward = (await ada.Hears<FriendshipRewardPushReq>()).FriendshipReward.Single();
        Assert.Equal((bo.Id, 10u), (reward.DestUserId, reward.FriendshipScore));
        Assert.Equal((true, 2), (reward.LevelUp, reward.NewLevel));
        await bo.Hears<FriendshipRewardPushReq>();
        Assert.Equal("0", (await ada.Click(Hug, bo)).Resp.Code);
        Assert.Equal(0, await onlooker.Count<FriendshipRewardPushReq>());

        // Who has played it to its end may go on to something else.
        five = await Agree(ada, bo, HighFive);
        await ada.Report(five, EndPlay);
        // Bo sends no EndPlay this time. Ada's next motion takes her out of the shared one, but as
        // she had reported its end before, the second reward still has to reach him.
        await ada.Click(Wave);
        Assert.Equal(2, await bo.Count<FriendshipRewardPushReq>());
    }

    [Fact]
    public async Task A_friend_request_always_ends_in_news()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        await Propose(ada, bo, AddFriend);
        // While the first request waits for an answer, another to the same person gets A0408. Left
        // unanswered, it runs out, and the sender hears of it as DestTimeoutCancel.
        Assert.Equal("A0408", (await ada.Click(AddFriend, bo)).Resp.Code);
        await Wait(30);
        await ada.Sees(DestTimeoutCancel);

        var request = await Agree(ada, bo, AddFriend);
        await ada.Report(request, EndPlay);
        // Bo walks off instead of reporting EndPlay. He has agreed already, so the friendship must
        // still come about and be told to both.
        await bo.Move(2, 2, MoveStatus.Start);
        foreach (var (one, other) in new[] { (ada, bo), (bo, ada) })
        {
            Assert.Equal(other.Name, (await one.Hears<FriendStatusChangedPushReq>()).Name);
            PlayerInfoChanged look;
            // Other changes of look may arrive first, so this reads on until it meets the one
            // about friendship.
            do look = (await one.Hears<PlayerInfoChangedPushReq>()).ChangedInfo[0];
            while (look.Type[0] != PlayerInfoChangeType.FriendStatus);
            Assert.Equal((other.Id, 1u), (look.Info.Id, look.Info.FriendshipLevel));
        }

        Assert.Equal("You're friends already", (await ada.Click(AddFriend, bo)).Resp.Desc);
        // Bo blocks Ada, and it is Ada's click that gets 442: a block also holds against the one
        // who is blocked, and friendship doesn't lift it.
        Sql("INSERT INTO block (account, target, at) VALUES (?1, ?2, 0)", bo.User.Id, ada.User.Id);
        Assert.Equal("442", (await ada.Click(HighFive, bo)).Resp.Code);
    }

    [Theory]
    [InlineData("silence", SenderPrepareFail)]
    [InlineData("sender fails", SenderPrepareFail)]
    [InlineData("target fails", DestPrepareFail)]
    [InlineData("sender walks", SenderActivelyCancel)]
    [InlineData("sender cancels", SenderActivelyCancel)]
    [InlineData("target cancels", DestActivelyCancel)]
    [InlineData("sender leaves", SenderLeave)]
    [InlineData("target leaves", DestLeave)]
    [InlineData("target is lost", DestLeave)]
    [InlineData("sender sits", SenderActivelyCancel)]
    public async Task Whatever_stops_an_invitation_is_told(string what, ActionStatus ending)
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        var witness = await Arrive("Cy");
        var action = (await ada.Click(HighFive, bo)).EventId;
        // Bo must know of the invitation before anything stops it. Nobody has reported EndPrepare
        // yet, so the cases below strike while both are still loading.
        await bo.Sees(BeginPrepare);
        switch (what)
        {
            case "silence": await Wait(15); break;
            case "sender fails": await ada.Report(action, EndPrepare, ActionResultEnum.Off); break;
            case "target fails": await bo.Report(action, EndPrepare, ActionResultEnum.Off); break;
            case "sender walks": await ada.Move(1, 1, MoveStatus.Start); break;
            case "sender cancels": await ada.Ask(new LeaveActionReq { EventId = action }); break;
            case "target cancels": await bo.Ask(new LeaveActionReq { EventId = action }); break;
            case "sender leaves": await ada.Ask(new ExitWorldReq()); break;
            case "target leaves": await bo.Ask(new ExitWorldReq()); break;
            // A lost connection must look to the others like a proper exit: both end in DestLeave.
            case "target is lost": await Lose(bo); break;
            case "sender sits": await ada.Use(109); break;
        }

        await witness.Sees(ending);
        if (what == "target is lost") Assert.Equal("1026", (await witness.Click(HighFive, bo)).Resp.Code);
        // When the sender or the silence has ended it, Bo is still there and may accept too late,
        // which gets 1018. Where the target ended it, this is left out, as Bo may be gone.
        if (!what.StartsWith("target")) Assert.Equal("1018", await bo.Report(action, AgreeAccept));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_line_of_people_follows_its_leader_and_outlives_her(bool travels)
    {
        var (ada, bo, cy) = (await Arrive("Ada"), await Arrive("Bo"), await Arrive("Cy"));
        await Agree(ada, bo, HoldHands);
        Assert.Equal([ada.Id, bo.Id], (await cy.Hears<ActionMemberChangePushReq>()).NewestMember);
        // Both clicks aim at Bo, who is in the line already: 1023 comes from within the same line,
        // 1022 when somebody outside asks.
        Assert.Equal("1023", (await ada.Click(HoldHands, bo)).Resp.Code);
        Assert.Equal("1022", (await cy.Click(HoldHands, bo)).Resp.Code);
        await Agree(ada, cy, HoldHands);
        var line = await cy.Hears<ActionMemberChangePushReq>();
        Assert.Equal([ada.Id, bo.Id, cy.Id], line.NewestMember);

        Assert.Equal("0", await Lead(ada, bo));
        // Lead also sends a place for user 99, who is not in the line. Single shows that it is
        // dropped and that Bo's alone is passed on.
        var places = await cy.Hears<StateSyncActionPushReq>();
        Assert.Equal((long)bo.Id, places.MemberLocation.Single().UserId);
        // Only the leader may place the others, so Bo's attempt to do so gets 100.
        Assert.Equal("100", await Lead(bo, ada));
        // While Bo is led, his own steps don't count. The newcomer below must find him at x = 7,
        // where Ada put him, and not at 30.
        await bo.Move(30, 30);
        var newcomer = await Connect("Di");
        var state = await newcomer.Enter(Plaza);
        Assert.Equal([ada.Id, bo.Id, cy.Id], state.ActionTeam.Single().Member);
        // Three people make two events, one for each who was asked to join.
        Assert.Equal(2, state.ActionEvent.Count(action => action.TeamId == line.TeamId));
        Assert.Equal(7, state.PlayerInfo.Single(player => player.Id == bo.Id).Location[0]);

        // What others do meanwhile does not keep the leader from paying.
        var offer = await ada.Click(Idol);
        await bo.Click(Wave);
        Assert.Equal("0", await ada.Ask(new PayForActionReq { EventId = offer.EventId, Result = ActionResultEnum.On }));

        // Who is led off ends what they do, like the leader.
        await bo.Click(Wave);
        await Lead(ada, bo, MoveStatus.Start);
        Assert.Equal(bo.Id, (await newcomer.Sees(SenderLeave)).SenderId);

        // The two branches give tasks of different types, hence the cast. If Ada travels, Bo gets
        // a push about the portal; if she merely lets go, he gets none. Either way the line goes
        // on with Bo in front.
        await (travels ? (Task)ada.Enter(Harbour) : ada.Ask(new LeaveActionReq { TeamId = line.TeamId }));
        Assert.Equal(travels ? 1 : 0, await bo.Count<PortalMapInfoPushReq>());
        Assert.Equal([bo.Id, cy.Id], (await newcomer.Hears<ActionMemberChangePushReq>()).NewestMember);
        Assert.DoesNotContain((await (await Connect("Ed")).Enter(Plaza)).ActionEvent, action => action.SenderId == ada.Id);
        // Two are left, and a line can't consist of one, so Bo's letting go empties it.
        await bo.Click(HoldHands, cy, status: ActionClickStatus.End);
        Assert.Empty((await newcomer.Hears<ActionMemberChangePushReq>()).NewestMember);
        NothingFailed();

        Task<string> Lead(Walker leader, Walker other, MoveStatus status = MoveStatus.Moving) => leader.Ask(new StateSyncActionReq
        {
            MoveStatus = status,
            TeamId = (long)line.TeamId,
            LeaderId = (long)leader.Id,
            MemberLocation =
            {
                new LocationInfo { UserId = (long)other.Id, Location = { 7, 0, 7 }, Angle = { 0, 0, 0 } },
                new LocationInfo { UserId = 99, Location = { 7, 0, 7 }, Angle = { 0, 0, 0 } },
            },
        });
    }

    /// <summary>Their own client has not believed the leader's, but would put them where the server has them.</summary>
    [Theory]
    [InlineData(0, 6.6f, -33, 15)]
    [InlineData(28, 0.8f, 33, 3)]
    public async Task Who_loses_the_connection_while_led_by_the_hand_comes_back_to_where_one_can_walk(
        float x, float y, float z, float farthest)
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        await Agree(ada, bo, HoldHands);
        Assert.Equal("0", await ada.Ask(new StateSyncActionReq
        {
            TeamId = (long)(await ada.Hears<ActionMemberChangePushReq>()).TeamId,
            MemberLocation = { new LocationInfo { UserId = (long)bo.Id, Location = { x, y, z }, Angle = { 0, 0, 0 } } },
        }));
        await Lose(bo);
        // Connecting with the same user keeps the account, so the answer tells where the server
        // has put Bo after the loss.
        bo = await Connect(bo.User, "Bo");
        var state = (await bo.Ask<GetUserWorldInfoResp>(new GetUserWorldInfoReq())).UserWorldInfo;
        var place = new Vector3([.. state.PlayerInfo.Single(player => player.Id == bo.Id).Location]);
        // In the first case Ada reported a height of 6.6, so Bo must have been brought down by at
        // least 2.6 to pass. The second starts within the range and may move him by 3 at most.
        Assert.InRange(place.Y, -5, 4);
        Assert.InRange(Vector3.Distance(new(x, y, z), place), 0, farthest);
    }

    [Fact]
    public async Task No_more_are_asked_into_a_line_than_have_room_in_it()
    {
        var ada = await Arrive("Ada");
        // Ada and these six are seven. Hal's open offer takes the eighth place, so Ida gets 1021
        // although he hasn't joined; his refusal frees the place for her.
        foreach (var name in new[] { "Bo", "Cy", "Di", "Ed", "Fi", "Gil" }) await Agree(ada, await Arrive(name), HoldHands);
        var (last, late) = (await Arrive("Hal"), await Arrive("Ida"));
        var offer = await Propose(ada, last, HoldHands);
        Assert.Equal("1021", (await ada.Click(HoldHands, late)).Resp.Code);
        await last.Report(offer, RefuseAccept);
        await Agree(ada, late, HoldHands);
    }

    /// <summary>The program else shows for ever that it loads.</summary>
    [Fact]
    public async Task Who_asks_somebody_into_a_line_hears_that_it_has_parted_meanwhile()
    {
        var (ada, bo, cy) = (await Arrive("Ada"), await Arrive("Bo"), await Arrive("Cy"));
        await Agree(ada, bo, HoldHands);
        var offer = await ada.Click(HoldHands, cy);
        // The line had two members, so Bo's leaving ends it, and with it the offer to Cy, who
        // hasn't answered or even reported EndPrepare.
        await bo.Ask(new LeaveActionReq { TeamId = offer.TeamId });
        await ada.Sees(SenderActivelyCancel, offer.EventId);
    }

    /// <summary>Whoever took that hand would hold nobody's, and be seen to stand where they were.</summary>
    [Fact]
    public async Task Who_asks_what_another_way_to_take_hands_costs_takes_the_first_hand_back()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        Server.Backend.Db.Write(sql => Server.Backend.Wallets.Book(sql, ada.User.Id, Currency.Leaf, 40, "test", "1"));
        var offer = await Propose(ada, bo, HoldHands);
        // The click brings no more than a price, and nothing is paid. Even so it withdraws the
        // offer that Bo has before him, and his AgreeAccept comes too late.
        Assert.Equal("1014", (await ada.Click(MayI, bo)).Resp.Code);
        Assert.Equal("1018", await bo.Report(offer, AgreeAccept));
    }

    [Fact]
    public async Task Who_hold_out_their_hands_to_each_other_walk_hand_in_hand()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        var offer = await Propose(ada, bo, HoldHands);
        var answer = (await bo.Click(HoldHands, ada)).EventId;
        // Nobody sends AgreeAccept here: once both have loaded Bo's answer, the two offers count
        // as agreement. It is Ada's earlier event that plays and her place that is in front, and
        // the answer leaves no event of its own.
        await bo.Report(answer, EndPrepare);
        await ada.Report(answer, EndPrepare);
        await bo.Sees(BeginPlay, offer);
        var line = await bo.Hears<ActionMemberChangePushReq>();
        Assert.Equal([ada.Id, bo.Id], line.NewestMember);
        Assert.Equal(offer, (await (await Connect("Cy")).Enter(Plaza)).ActionEvent.Single().EventId);

        // What the line does ends with it.
        await ada.Click(Wave, repeat: true);
        await bo.Ask(new LeaveActionReq { TeamId = line.TeamId });
        Assert.Empty((await (await Connect("Di")).Enter(Plaza)).ActionEvent);
    }

    [Fact]
    public async Task Who_takes_a_hand_lets_go_of_others_and_takes_back_the_own()
    {
        var (ada, bo, cy) = (await Arrive("Ada"), await Arrive("Bo"), await Arrive("Cy"));
        // Three hands cross: Ada's offer to Bo stays open while he joins Cy, and Cy then asks Ada.
        // When Bo accepts the older offer, he leaves Cy for Ada, and Cy's offer to her is void,
        // hence 1018.
        var hand = await Propose(ada, bo, HoldHands);
        await Agree(cy, bo, HoldHands);
        var offer = await Propose(cy, ada, HoldHands);
        await bo.Report(hand, AgreeAccept);
        var state = await (await Connect("Di")).Enter(Plaza);
        Assert.Equal([ada.Id, bo.Id], state.ActionTeam.Single().Member);
        Assert.Equal(hand, state.ActionEvent.Single().EventId);
        Assert.Equal("1018", await ada.Report(offer, AgreeAccept));
    }

    /// <summary>Else both set out at once, and each comes to where the other was.</summary>
    [Fact]
    public async Task Of_two_who_offer_each_other_the_same_only_one_has_to_come_over()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        var offer = await Propose(ada, bo, HighFive);
        var answer = (await bo.Click(HighFive, ada)).EventId;
        await bo.Report(answer, EndPrepare);
        await ada.Report(answer, EndPrepare);
        // Unlike hands held out to each other, crossed offers of this motion don't start it. Bo's
        // later one is cancelled once both have loaded it, while Ada's stays open and still needs
        // his AgreeAccept.
        await bo.Sees(SenderActivelyCancel, answer);
        Assert.Equal("1018", await ada.Report(answer, AgreeAccept));
        Assert.Equal("0", await bo.Report(offer, AgreeAccept));
        await ada.Sees(BeginPlay, offer);
    }

    /// <summary>Both have loaded it, and the sender holds out a hand.</summary>
    static async Task<ulong> Propose(Walker sender, Walker target, ulong motion)
    {
        // The target is asked to accept after both have reported EndPrepare. Waiting for that push
        // makes sure that an answer sent by the caller meets an open offer.
        var action = (await sender.Click(motion, target)).EventId;
        await sender.Report(action, EndPrepare);
        await target.Report(action, EndPrepare);
        await target.Sees(BeginWaitAccept, action);
        return action;
    }

    /// <summary>
    /// Returns once the sender has seen BeginPlay, so callers can go on from a motion that is
    /// running, and use its id to report the end.
    /// </summary>
    static async Task<ulong> Agree(Walker sender, Walker target, ulong motion)
    {
        var action = await Propose(sender, target, motion);
        Assert.Equal("0", await target.Report(action, AgreeAccept));
        await sender.Sees(BeginPlay, action);
        return action;
    }
}
