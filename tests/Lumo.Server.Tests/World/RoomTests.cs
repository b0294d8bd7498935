/*
 * Checks what people in a shared room see of one another, and which room and place they are given
 * on arrival. Walkers enter maps and act, and the tests compare the state in the entry reply with
 * the pushes that the others hear. Hears takes pushes of a kind in the order they came, while
 * Count also includes those already heard, so the order of calls matters. Several tests lose
 * connections, let time go by or restart the server to see what is kept.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Im;
using Com.Orvin.Protobuf.World;
using Lumo.Server.World;
using Lumo.Testing;

namespace Lumo.Server.Tests.World;

public sealed class RoomTests : WorldTest
{
    [Fact]
    public async Task Two_people_see_each_other_come_walk_speak_and_go()
    {
        var ada = await Arrive("Ada");
        var bo = await Connect("Bo");
        var state = await bo.Enter(Plaza);

        // People are listed in the order in which they came, and the checks below rely on it:
        // index 0 is Ada, index 1 is Bo.
        Assert.Equal([ada.Id, bo.Id], state.PlayerInfo.Select(player => player.Id));
        Assert.All(state.PlayerInfo, player => Assert.Equal((3, 3), (player.Location.Count, player.Angle.Count)));
        // Each is in front of the other, so the newcomer is placed face to face with the one
        // already there.
        Assert.True(IsBefore(state.PlayerInfo[0], state.PlayerInfo[1]) && IsBefore(state.PlayerInfo[1], state.PlayerInfo[0]));
        Assert.Equal(2u, state.PlayerInfo[0].PoseList.Single().PoseId);
        Assert.Equal(50u, state.LeafCount);
        var arrival = await ada.Hears<PlayerListChangePushReq>();
        Assert.Equal((state.RoomId, "Bo"), (arrival.RoomId, arrival.PlayerAdd.Single().Name));

        await bo.Move(3, 4, MoveStatus.Start);
        await bo.Move(5, 6, MoveStatus.End);
        Assert.Equal(MoveStatus.Start, (await ada.Hears<MovePushReq>()).MoveStatus);
        var stop = await ada.Hears<MovePushReq>();
        // Location holds x, height and z, so the two numbers given to Move come back at index 0
        // and 2.
        Assert.Equal((bo.Id, 5, 6, MoveStatus.End),
            (stop.SenderId, stop.Location[0], stop.Location[2], stop.MoveStatus));

        await bo.Ask(new ImMsgInputStatusReq());
        // The same Number is sent twice, as a client might after a lost reply, and must be heard
        // once; the count of 1 at the end proves it. Markup and outer blanks are taken off the
        // text.
        for (var tries = 0; tries < 2; tries++) await bo.Ask(new ImSendMsgReq { Content = " <b>Hello</b> there ", Number = 7 });
        Assert.Equal(ImMsgInputStatus.BeginInput, (await Typing()).Status);
        // Bo did not report that he stopped typing. Sending the message ends it.
        Assert.Equal(ImMsgInputStatus.EndInput, (await Typing()).Status);
        foreach (var listener in new[] { ada, bo })
        {
            var line = await listener.Hears<ImMsgPushReq>();
            Assert.Equal((bo.Id, "Hello there"), (line.SenderId, line.Content));
        }

        Assert.Equal("0", await bo.Ask(new ExitWorldReq()));
        var departure = await ada.Hears<PlayerListChangePushReq>();
        Assert.Equal((bo.Id, PlayerChangeReason.UserExitWorld), (departure.PlayerLeave.Single(), departure.Reason));
        // Bo is told neither of his own steps nor of his own coming and going, but his own words
        // do come back to him.
        Assert.Equal(0, await bo.Count<MovePushReq>() + await bo.Count<PlayerListChangePushReq>());
        Assert.Equal(1, await bo.Count<ImMsgPushReq>());

        Task<ImMsgInputStatusPushReq> Typing() => ada.Hears<ImMsgInputStatusPushReq>();

        // The dot product is positive when the other is in the half of the room that one faces.
        // Looking along (0, 0, 1) at somebody 2 further on gives 2; with that person 2 behind it
        // gives -2.
        static bool IsBefore(PlayerInfo one, PlayerInfo other) =>
            Vector3.Dot(PlaceOf(other) - PlaceOf(one), Pose.Ahead(one.Angle[1])) > 0;
    }

    [Fact]
    public async Task Two_people_whom_a_block_parts_do_not_hear_each_other_and_meet_on_no_further_map()
    {
        var (ada, bo, cy) = (await Arrive("Ada"), await Arrive("Bo"), await Arrive("Cy", Garden));
        Befriend(bo, cy);
        // The invitation is sent before the blocks, so that its acceptance below tests a block
        // made in between.
        var invitation = await bo.Ask<InvitationResp>(new InvitationReq { InviteeId = cy.User.Id });
        foreach (var blocked in new[] { ada, cy }) (await Post(blocked.User, "/user/block", ("blockUserId", bo.User.Id))).Ok();

        await bo.Ask(new ImMsgInputStatusReq());
        await bo.Ask(new ImSendMsgReq { Content = "Ada?" });
        await ada.Ask(new ImSendMsgReq { Content = "Peace" });
        // Bo spoke first, so had his words reached Ada, they would be the first line she hears
        // instead of her own.
        Assert.Equal("Peace", (await ada.Hears<ImMsgPushReq>()).Content);
        Assert.Equal("Ada?", (await bo.Hears<ImMsgPushReq>()).Content);
        Assert.Equal((0, 1), (await ada.Count<ImMsgInputStatusPushReq>(), await bo.Count<ImMsgPushReq>()));

        var accepted = new AcceptInvitationReq { InvitationId = invitation.InvitationId, Status = InvitationAcceptStatus.Accept };
        Assert.Equal("1065", await cy.Ask(accepted));

        var rooms = new List<ulong>();
        // The order matters. Bo opens a harbour room, Ada may not join him and gets another, and
        // Cy, who has blocked Bo too, joins Ada.
        foreach (var walker in new[] { bo, ada, cy }) rooms.Add((await walker.Enter(Harbour)).RoomId);
        Assert.True(rooms[1] != rooms[0] && rooms[2] == rooms[1]);

        (await Post(ada.User, "/user/block/cancel", ("blockUserId", bo.User.Id))).Ok();
        // With the block lifted, entering the harbour again brings Ada from her own room into
        // Bo's.
        Assert.Equal(rooms[0], (await ada.Enter(Harbour)).RoomId);
    }

    /// <summary>
    /// The last two values are the expected code and the group in which the words are heard, where
    /// 0 is the whole room. Ada sits at 104, so naming 109 does not count and her words go to
    /// everybody. A null text makes the test send 201 letters, because an attribute takes only
    /// constants.
    /// </summary>
    [Theory]
    [InlineData("Hi", 104, "0", 104)]
    [InlineData("Hi", 109, "0", 0)]
    [InlineData("  ", 0, "100", 0)]
    [InlineData("Go and fuck yourself", 0, "201", 0)]
    [InlineData(null, 0, "106", 0)]
    public async Task Words_are_checked_and_reach_the_circle_in_which_one_sits(
        string? text, ulong group, string code, ulong heardIn)
    {
        var (ada, bo, passer) = (await Arrive("Ada"), await Arrive("Bo"), await Arrive("Cy"));
        await ada.Use(104);
        await bo.Use(104, 2);
        Assert.Equal(code, await ada.Ask(new ImSendMsgReq { Content = text ?? new string('x', 201), GroupId = group }));
        if (code != "0")
        {
            Assert.Equal(0, await bo.Count<ImMsgPushReq>());
            return;
        }

        var (heard, passed) = (await bo.Hears<ImMsgPushReq>(), await passer.Hears<ImMsgPushReq>());
        Assert.Equal((text, heardIn), (heard.Content, heard.GroupId));
        // Cy does not sit in the circle. He learns that something was said there, but gets dots in
        // place of the words.
        Assert.Equal((heardIn == 0 ? text : "...", heardIn), (passed.Content, passed.GroupId));
    }

    [Fact]
    public async Task Portals_lead_to_the_portal_that_leads_back()
    {
        var ada = await Arrive("Ada");
        var request = new GetMapInfoReq { SourceType = GetMapInfoSourceType.MapPortal, MapId = Plaza, PortalId = 102 };
        var map = await ada.Ask<GetMapInfoResp>(request);

        Assert.Equal(("map_harbour", "Harbour"), (map.MapInfo.AssetName, map.MapInfo.Name));
        Assert.Equal("https://assets.lumo.test/music/music_harbour.ogg", map.MapInfo.Bgm);
        var wayBack = map.MapElement.Single(element => element.ElementKey == "to_plaza");
        Assert.Equal((4, 4), (wayBack.PortalExtra.BorderColorA.Count, wayBack.PortalExtra.BorderColorB.Count));

        // The portal named on entry is the one used on the plaza, 102, not the harbour's own. The
        // server has to find its counterpart, to_plaza, and place Ada there.
        var place = (await ada.Enter(map.MapInfo.Id, portal: 102)).PlayerInfo.Single();
        // Beside the portal along x and not in it, since arriving inside could lead straight back.
        Assert.InRange(Math.Abs(place.Location[0] - wayBack.Location[0]), 1.5, 3);
        Assert.Equal(wayBack.Angle[1], place.Angle[1]);
    }

    /// <summary>
    /// 1001 is for a target that does not exist, such as map 99, or 104, which is a seat and no
    /// portal. 1009 is for one that exists but may not be entered, the code that the closed snow
    /// map gives below.
    /// </summary>
    [Theory]
    [InlineData(GetMapInfoSourceType.WorldEntrance, 0, 0, "0")]
    [InlineData(GetMapInfoSourceType.BackToHub, 0, 0, "1009")]
    [InlineData(GetMapInfoSourceType.MapPortal, 202, 0, "1009")]
    [InlineData(GetMapInfoSourceType.MapPortal, 203, 0, "1009")]
    [InlineData(GetMapInfoSourceType.MapPortal, 104, 0, "1001")]
    [InlineData(GetMapInfoSourceType.Normal, 0, 1, "0")]
    [InlineData(GetMapInfoSourceType.Normal, 0, 99, "1001")]
    [InlineData(GetMapInfoSourceType.Normal, 0, 4, "1009")]
    public async Task Nobody_is_sent_to_where_they_are_or_into_a_closed_map(
        GetMapInfoSourceType source, ulong portal, ulong map, string code)
    {
        var ada = await Arrive("Ada");
        var request = new GetMapInfoReq { SourceType = source, PortalId = portal, MapId = map };
        Assert.Equal(code, await ada.Ask(request));
        Assert.Equal("1009", await ada.Ask(new EnterMapReq { MapId = Snow }));
        // The refusals have not moved Ada out of her room, so she can still walk.
        Assert.Equal("0", await ada.Move(1, 1));
    }

    [Fact]
    public async Task A_full_room_opens_another_and_channels_are_apart()
    {
        Server.Options.WorldCapacity = 2;
        var rooms = new List<ulong>();
        for (var i = 0; i < 3; i++)
        {
            rooms.Add((await (await Connect($"P{i}")).Enter(Plaza)).RoomId);
        }

        var other = await Connect("Other");
        // The third room on this map still has a free place, yet another GroupId leads to a room
        // of its own.
        var elsewhere = await other.Ask<EnterMapResp>(new EnterMapReq { MapId = Plaza, GroupId = -7 });
        Assert.Equal([rooms[0], rooms[0]], rooms[..2]);
        Assert.Equal(3, rooms.Append(elsewhere.UserWorldInfo.RoomId).Distinct().Count());
    }

    [Fact]
    public async Task Who_enters_the_same_map_once_more_is_still_met_there()
    {
        var ada = await Arrive("Ada");
        await ada.Enter(Plaza);
        // Bo's entry reply shows the room as the server has it. Ada must be in it although she
        // entered the map she was already on.
        Assert.Contains((await (await Connect("Bo")).Enter(Plaza)).PlayerInfo, player => player.Id == ada.Id);
    }

    [Fact]
    public async Task A_lost_person_stands_still_keeps_the_seat_and_comes_back_to_the_world_as_it_is()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        await bo.Move(2, 3);
        await bo.Use(109);
        await Lose(bo);
        MovePushReq stop;
        // Bo's own walk may be heard first, so pushes are skipped until the one that stops him.
        do stop = await ada.Hears<MovePushReq>();
        while (stop.MoveStatus != MoveStatus.End);
        // The seat stays taken while its owner is merely lost.
        Assert.Equal("1034", await ada.Use(109));
        await Wait(100);

        var back = await Connect(bo.User, "Bo");
        var state = (await back.Ask<GetUserWorldInfoResp>(new GetUserWorldInfoReq())).UserWorldInfo;
        Assert.Equal(bo.Id, state.RoomElementInfo.Single(info => info.Id == 109).SeatInfo.Single().UserId);
        Assert.Equal(2, state.PlayerInfo.Count);
        // The one change Ada has been told of is Bo's first arrival. Neither his loss nor his
        // return may add another.
        Assert.Equal(0, await ada.Count<PlayerListChangePushReq>() - 1);

        await Lose(back);
        // A wait of 100 kept Bo's place and one of 150 does not, after which he is logged out and
        // the seat is free.
        await Wait(150);
        Assert.Equal(PlayerChangeReason.UserLogout, (await Departure(ada)).Reason);
        Assert.Equal("0", await ada.Use(109));
    }

    /// <summary>
    /// A place is kept for somewhere between 100 and 130 seconds, counted across a restart.
    /// </summary>
    [Theory]
    [InlineData(100, ReenterWorldTypeEnum.Available)]
    [InlineData(130, ReenterWorldTypeEnum.NotAvailable)]
    public async Task Places_outlast_the_server(int seconds, ReenterWorldTypeEnum reentry)
    {
        var (ada, bo) = (await Arrive("Ada", Garden), await Arrive("Bo", Garden));
        await ada.Move(4, 5, map: Garden);
        await ada.Use(311, map: Garden);
        await bo.Ask(new ExitWorldReq());

        await Server.RestartAsync();
        Pass(TimeSpan.FromSeconds(seconds));
        using var back = new ScriptedClient(Server.Endpoints.World);
        Assert.Equal(reentry, (await back.SignInAsync(ada.User.Token)).ReenterWorldType);
        using var gone = new ScriptedClient(Server.Endpoints.World);
        // Bo left of his own accord before the restart, so there is no place to come back to,
        // however little time has passed.
        Assert.Equal(ReenterWorldTypeEnum.NotAvailable, (await gone.SignInAsync(bo.User.Token)).ReenterWorldType);
        if (reentry == ReenterWorldTypeEnum.NotAvailable) return;

        var place = await back.AskAsync<GetUserWorldInfoResp>(LumoMsgType.GetUserWorldInfoReq);
        Assert.Equal(("map_garden", 4), (place.MapInfo.AssetName, place.UserWorldInfo.PlayerInfo.Single().Location[0]));
        // Ada sat on 311 before the restart. Her position is kept, but the seat is not.
        Assert.All(place.UserWorldInfo.RoomElementInfo, info => Assert.Empty(info.SeatInfo));
    }

    [Theory]
    [InlineData(Plaza, 0)]
    [InlineData(Harbour, 102)]
    public async Task Nobody_arrives_inside_somebody_who_was_there_before_the_server_started_anew(ulong map, ulong portal)
    {
        var ada = await Connect("Ada");
        await ada.Enter(map, portal);
        await Server.RestartAsync();
        // Ada connects again but does not enter. Her place has to come from what the server kept,
        // and Bo and Cy, who arrive the same way, have to be placed around it.
        await Connect(ada.User, "Ada");
        await (await Connect("Bo")).Enter(map, portal);
        var people = (await (await Connect("Cy")).Enter(map, portal)).PlayerInfo;
        var places = people.Select(PlaceOf).ToList();
        Assert.Equal(3, places.Count);
        // Everybody matches at least themselves at distance 0, so a second match within 0.5 means
        // that two people overlap.
        Assert.All(places, place => Assert.Single(places, other => Vector3.Distance(place, other) < 0.5f));
    }

    [Fact]
    public async Task Everybody_who_arrives_at_once_has_a_place_of_their_own_at_every_start_and_portal()
    {
        // Opens the snow map so that its starts and portals can be entered like those of the other
        // maps.
        Switches.Do("map-open", "map_snow");
        var capacity = Server.Options.WorldCapacity;
        var crowd = await Task.WhenAll(Enumerable.Range(0, capacity + 1).Select(number => Connect($"P{number}")));
        var atlas = Server.Backend.Atlas;
        var ways = from map in atlas.All
                   from thing in map.Elements
                   where thing.Kind is MapElementType.BornArea or MapElementType.PortalArea
                   select (map, thing);
        foreach (var (map, arrival) in ways)
        {
            // Entry wants the portal on the far side. For to_plaza in the harbour, this looks on
            // the plaza for a portal to the harbour, such as 102. A start without a target gives
            // 0. First throws if a portal's target has no way back.
            var through = atlas.TargetOf(arrival)?.Elements.First(other => other.Target == map.Asset).Id ?? 0;
            var seen = await Task.WhenAll(crowd.Select(walker => walker.Enter((ulong)map.Id, (ulong)through)));
            // One person more than a room holds, so sorting by size puts the full room first and
            // the one left over second.
            var rooms = seen.GroupBy(state => state.RoomId).OrderByDescending(room => room.Count()).ToList();
            // A reply shows the room at the moment of entry. The longest list belongs to whoever
            // came last and is the only one with everybody in it.
            var places = rooms[0].MaxBy(state => state.PlayerInfo.Count)!.PlayerInfo.Select(PlaceOf).ToList();
            Assert.Equal(capacity, places.Count);
            Assert.All(places, place => Assert.Single(places, other => Vector3.Distance(place, other) < 0.9f));
            Assert.All(places, place => Assert.InRange(Vector3.Distance(place, arrival.Position), 0, 7));

            // Who finds the room full stands in the next one as if nobody else were there.
            Assert.Equal(places[0], PlaceOf(rooms[1].Single().PlayerInfo.Single()));
            // Everybody leaves before the next way is tried, so that each round starts with empty
            // rooms.
            foreach (var walker in crowd) await walker.Ask(new ExitWorldReq());
        }
    }

    static Vector3 PlaceOf(PlayerInfo player) => new(player.Location[0], player.Location[1], player.Location[2]);

    /// <summary>
    /// Skips arrivals until somebody leaves. The pushes passed over are used up and cannot be heard
    /// again.
    /// </summary>
    static async Task<PlayerListChangePushReq> Departure(Walker witness)
    {
        while (true)
        {
            var change = await witness.Hears<PlayerListChangePushReq>();
            if (change.PlayerLeave.Count > 0) return change;
        }
    }
}
