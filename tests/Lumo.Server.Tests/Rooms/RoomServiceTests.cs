/*
 * Drives the room service as its clients do, through RoomPeer connections to a running server. A
 * test signs people in, opens connections with Greet, and enters rooms with Enter, or with Code
 * where the result code matters. AskAsync gives the answer to one call, while HearAsync hands over
 * what the service has told that peer since the last time, so tests empty it before they count.
 * Members are numbered from 1 in the order of their coming, and the first one leads. Time stands
 * still unless a test advances the shared clock.
 */
using System.Collections.Concurrent;
using System.Text.Json;
using Google.Protobuf;
using Lumo.Protocol;
using Lumo.Protocol.Rooms;
using Lumo.Server.People;
using Lumo.Testing;
using Microsoft.Extensions.Time.Testing;
using Call = Lumo.Protocol.Rooms.Call;
using RoomService = Lumo.Server.Rooms.RoomService;

namespace Lumo.Server.Tests.Rooms;

public sealed class RoomServiceTests : ServerTest
{
    const int NoneFits = RoomProtocol.NoFittingRoom;

    /// <summary>
    /// It moves only with Advance, so the times in what is told can be compared exactly.
    /// </summary>
    readonly FakeTimeProvider _clock = new(DateTimeOffset.UtcNow);
    /// <summary>
    /// The server may write to it from several threads at once, hence the concurrent queue. Two
    /// tests search it for exceptions.
    /// </summary>
    readonly ConcurrentQueue<string> _log = new();

    /// <summary>
    /// Field initialisers run before a base constructor, so the clock and the log exist however
    /// early the base class calls this.
    /// </summary>
    private protected override void Configure(ServerOptions options) =>
        (options.Clock, options.Log) = (_clock, _log.Enqueue);

    [Fact]
    public async Task Strangers_meet_in_a_room_that_fits_and_has_a_place()
    {
        var (ada, bo, cy, di) = (Person(), Person(), Person(), Person());
        using var host = await Greet(ada);
        using var stranger = await Greet(bo);
        using var teamMate = await Greet(cy);
        using var late = await Greet(di);
        Sql("INSERT INTO team_member (team, account) VALUES (1, ?1), (1, ?2)", ada.Id, cy.Id);
        Assert.Equal(NoneFits, await Code(host, Random(3, "3")));

        // Of three places Ada takes one and Cy's reservation another, which leaves one for a
        // stranger. Only properties named in Listed can be searched for; "type" is set but not
        // listed.
        var room = await Enter(host, new()
        {
            How = How.Create, Name = "Ada's 房间 🌸", Reserved = { Name(cy) }, Nick = "Ada",
            Options = new()
            {
                Limit = 3, Listed = { "version" }, Properties = { ForStrangers, Text("version", "3"), Text("type", "") },
            },
        });
        Assert.Equal((1, 1, true, true), (room.Own, room.Master, room.Open, room.Visible));
        // Each of these three searches misses in one respect: the limit, the version, and a
        // property that has the right value but is not listed.
        Assert.Equal(NoneFits, await Code(stranger, Random(4, "3")));
        Assert.Equal(NoneFits, await Code(stranger, Random(3, "4")));
        var byUnlisted = new Enter { How = How.Random, Limit = 3, Expected = { Text("type", "") } };
        Assert.Equal(NoneFits, await Code(stranger, byUnlisted));

        // The same search that succeeds below fails while the host blocks the searcher, so the
        // block alone hides the room.
        Sql("INSERT INTO block (account, target, at) VALUES (?1, ?2, 0)", ada.Id, bo.Id);
        Assert.Equal(NoneFits, await Code(stranger, Random(3, "3")));
        Sql("DELETE FROM block");

        var idle = new Entry { Key = "idle", Value = new() { Number = -2 } };
        var met = await Enter(stranger, Random(3, "3", Text("user", "{}"), idle));
        Assert.Equal(("Ada's 房间 🌸", 2, Name(ada)), (met.Name, met.Own, met.Members[0].User));
        var entered = Assert.Single(await host.HearAsync()).Entered;
        Assert.Equal(met.Members[1], entered);
        // The service puts the user's card first, so the entry sent after it stands at index 1,
        // with its negative number intact.
        Assert.Equal((Name(bo), -2), (entered.User, entered.Properties[1].Value.Number));

        // The last place is the team mate's, who learns the way to it. It is not kept for ever, nor for just anybody.
        Assert.Equal(NoneFits, await Code(late, Random(3, "3")));
        // Two members and one reservation make three, so entering by name fails as well.
        Assert.Equal(RoomProtocol.RoomFull, await Code(late, new() { Name = room.Name }));
        Assert.Equal(("", room.Name), ((await PlaceOf(late, ada)).Room, (await PlaceOf(teamMate, ada)).Room));
        Assert.Equal(3, (await Enter(teamMate, new() { Name = room.Name })).Own);
        await teamMate.AskAsync(new() { Leave = true });
        await host.AskAsync(new() { Leave = true });
        // Bo has stayed, so the room still exists. With Ada back and Cy expected it is full again:
        // 2 + 1 = 3.
        await Enter(host, new() { Name = room.Name, Reserved = { Name(cy) } });
        Assert.Equal(NoneFits, await Code(late, Random(3, "3")));
        await host.AskAsync(new() { Leave = true });
        // Cy's reservation has ended with Ada's leaving, and one for "1", with whom nothing here
        // connects her, holds no place. So two of three places are taken and Di gets in.
        await Enter(host, new() { Name = room.Name, Reserved = { "1" } });
        Assert.Equal(room.Name, (await Enter(late, Random(3, "3"))).Name);
    }

    [Fact]
    public async Task Who_look_for_strangers_at_the_same_moment_meet()
    {
        var peers = await Task.WhenAll(Enumerable.Range(0, 5).Select(_ => Greet(Person())));
        // All five search before anybody creates, so each is told that there is no room and goes
        // on to open one, as a client would.
        foreach (var peer in peers) Assert.Equal(NoneFits, await Code(peer, Random(4, "3")));
        // A Create for strangers can end in a room that somebody else has just opened with the
        // same limit and listed version. "mine" differs for each but is not listed, so it keeps
        // nobody apart.
        var rooms = await Task.WhenAll(peers.Select((peer, number) => Enter(peer, new()
        {
            How = How.Create, Name = $"{number}",
            Options = new()
            {
                Limit = 4, Listed = { "version" }, Properties = { ForStrangers, Text("version", "3"), Text("mine", $"{number}") },
            },
        })));
        // Four fill one room and the fifth is alone in another. Whose room wins is left to chance,
        // so only the sizes are compared.
        Assert.Equal([1, 4], rooms.CountBy(room => room.Name).Select(room => room.Value).Order());
        foreach (var peer in peers) peer.Dispose();
    }

    /// <summary>
    /// There no program would bring in the others, and all would wait for each other; or somebody would come into a film.
    /// </summary>
    [Fact]
    public async Task Strangers_find_no_room_of_another_kind_and_none_that_was_closed()
    {
        var (host, stranger) = (await Greet(Person()), await Greet(Person()));
        // The first kind is never found, so the room empties when the host leaves and "odd" is
        // free for the second round. In that round the stranger does get in.
        foreach (var kind in (Entry[])[Text("room_type", "nothing"), ForStrangers])
        {
            await Enter(host, new()
            {
                How = How.Create, Name = "odd",
                Options = new() { Limit = 4, Listed = { "version" }, Properties = { kind, Text("version", "3") } },
            });
            Assert.Equal(kind.Equals(ForStrangers) ? RoomProtocol.Done : NoneFits, await Code(stranger, Random(4, "3")));
            // Not even the one who leads may change the kind of a room afterwards.
            var change = new Call { Room = new() { Entries = { Text("room_type", "else") } } };
            Assert.Equal(RoomProtocol.Refused, (await host.AskAsync(change))!.Code);
            // SetOpen says that Open is meant, and Open left out is false, so this call closes the
            // room. Opening it again is refused only for a room that was for strangers.
            await host.AskAsync(new() { Room = new() { SetOpen = true } });
            var open = await host.AskAsync(new() { Room = new() { SetOpen = true, Open = true } });
            Assert.Equal(kind.Equals(ForStrangers) ? RoomProtocol.Refused : RoomProtocol.Done, open!.Code);
            await host.AskAsync(new() { Leave = true });
        }
    }

    [Fact]
    public async Task Who_has_waited_in_vain_for_a_stranger_does_not_meet_them_again_at_once()
    {
        var people = Enumerable.Range(0, 3).Select(_ => Person()).ToList();
        var peers = await Task.WhenAll(people.Select(person => Greet(person)));
        var room = new Enter
        {
            How = How.Create, Name = "first",
            Options = new() { Limit = 4, Listed = { "version" }, Properties = { ForStrangers, Text("version", "3") } },
        };
        await Enter(peers[0], room);
        foreach (var peer in peers[1..]) await Enter(peer, Random(4, "3"));
        await peers[0].AskAsync(new() { Room = new() { SetOpen = true } });

        // The last one never has the avatars of the others.
        var loaded = new Entry { Key = "async_load_player", Value = new() { Flag = true } };
        // When all have left, the first two have reported their avatars and the third has not, so
        // they count as having waited for the third in vain.
        foreach (var peer in peers[..2]) await peer.AskAsync(new() { Self = new() { Entries = { loaded } } });
        foreach (var peer in peers) await peer.AskAsync(new() { Leave = true });

        // The third now offers a room that fits. The first neither finds it nor can enter it by
        // name, while the first two still find each other.
        await Enter(peers[2], room);
        Assert.Equal(NoneFits, await Code(peers[0], Random(4, "3")));
        Assert.Equal(RoomProtocol.RoomMissing, await Code(peers[0], new() { Name = room.Name }));
        room.Name = "second";
        await Enter(peers[0], room);
        Assert.Equal("second", (await Enter(peers[1], Random(4, "3"))).Name);

        // Who has only lost the connection finds the same people again.
        await peers[0].AskAsync(new() { Room = new() { SetOpen = true } });
        // Greeting again as the same person replaces the old connection, which stands for a lost
        // one. It must not count as waiting in vain.
        using var back = await Greet(people[1]);
        await peers[0].AskAsync(new() { Leave = true });
        room.Name = "third";
        await Enter(peers[0], room);
        Assert.Equal("third", (await Enter(back, Random(4, "3"))).Name);

        // And who has shot with them, also when the time was up before everybody was ready.
        await peers[0].AskAsync(new() { Room = new() { SetOpen = true } });
        foreach (var peer in (RoomPeer[])[back, peers[0]])
        {
            // The value holds nothing, and nobody has reported an avatar in this room; the mere
            // report is enough for them to meet again.
            await peer.AskAsync(new() { Self = new() { Entries = { new Entry { Key = "async_player_ready", Value = new() } } } });
            await peer.AskAsync(new() { Leave = true });
        }

        room.Name = "fourth";
        await Enter(peers[0], room);
        Assert.Equal("fourth", (await Enter(back, Random(4, "3"))).Name);

        // But not who has led them there and gone, or loses one group after the other.
        await peers[0].AskAsync(new() { Room = new() { SetOpen = true } });
        foreach (var peer in (RoomPeer[])[back, peers[0]]) await peer.AskAsync(new() { Self = new() { Entries = { loaded } } });
        // The order matters: the first, who leads, goes before the other, and that is what keeps
        // them apart below although both had loaded.
        foreach (var peer in (RoomPeer[])[peers[0], back]) await peer.AskAsync(new() { Leave = true });
        await Enter(peers[0], room);
        // Takes the third person's room away, so that the result below speaks only of "fourth".
        await peers[2].AskAsync(new() { Leave = true });
        Assert.Equal(NoneFits, await Code(back, Random(4, "3")));

        var careless = Person();
        room.Name = "fifth";
        // The same guest drops out of a closed room twice. One loss is forgiven, as the second
        // round shows by letting the guest in again; after two the search finds nothing.
        for (var lost = 0; lost < 2; lost++)
        {
            await Enter(back, room);
            // Empties "fourth" in the first round, so that the guest can only find "fifth". In the
            // second round there is nothing left to leave.
            await peers[0].AskAsync(new() { Leave = true });
            var guest = await Greet(careless);
            var joined = await Enter(guest, Random(4, "3"));
            Assert.Equal("fifth", joined.Name);
            await back.AskAsync(new() { Room = new() { SetOpen = true } });
            guest.Dispose();
            // The service notices a broken connection in its own time. The one who stays must hear
            // of it before leaving, or the guest would not be the one who went first.
            await Until(back, told => told.Gone == joined.Own);
            await back.AskAsync(new() { Leave = true });
        }

        await Enter(back, room);
        using var again = await Greet(careless);
        Assert.Equal(NoneFits, await Code(again, Random(4, "3")));
        foreach (var peer in peers) peer.Dispose();
    }

    [Fact]
    public async Task Rooms_are_entered_by_name_as_long_as_they_are_open()
    {
        using var ada = await Greet(Person());
        using var bo = await Greet(Person());
        var create = new Enter { How = How.Create, Name = "a", Options = new() { Limit = 4, Hidden = true } };
        Assert.Equal(RoomProtocol.RoomMissing, await Code(ada, new() { Name = "a" }));
        await Enter(ada, create);
        // Whoever is in a room has to leave it before opening another.
        Assert.Equal(RoomProtocol.Refused, await Code(ada, new() { How = How.Create, Name = "b" }));
        // A hidden room keeps its name occupied, although to those who were not asked for it seems
        // to be missing. Names are told apart by case.
        Assert.Equal(RoomProtocol.NameTaken, await Code(bo, create));
        Assert.Equal(RoomProtocol.RoomMissing, await Code(bo, new() { Name = "A" }));

        // Nobody has asked for Bo, and showing the room changes nothing.
        await ada.AskAsync(new() { Room = new() { SetVisible = true, Visible = true } });
        Assert.Equal(NoneFits, await Code(bo, new() { How = How.Random, Limit = 4 }));
        // JoinOrCreate does not open a second room beside the hidden one; it fails as Join does.
        // For a room that is not hidden but closed, the code below is RoomClosed instead.
        Assert.Equal(RoomProtocol.RoomMissing, await Code(bo, new() { How = How.JoinOrCreate, Name = "a" }));

        await ada.AskAsync(new() { Leave = true });
        create.Options.Hidden = false;
        await Enter(ada, create);
        await ada.AskAsync(new() { Room = new() { SetOpen = true } });
        Assert.Equal(RoomProtocol.RoomClosed, await Code(bo, new() { How = How.JoinOrCreate, Name = "a" }));

        // An empty room is gone, with its name and its state.
        await ada.AskAsync(new() { Leave = true });
        var anew = await Enter(bo, new() { How = How.JoinOrCreate, Name = "a", Options = new() { Limit = 2 } });
        Assert.Equal((1, true, true, 2), (anew.Own, anew.Open, anew.Visible, anew.Limit));

        // It bears the name of whoever opens it.
        var families = string.Concat(Enumerable.Repeat("👨‍👩‍👧‍👦", 20));
        await Enter(ada, new() { How = How.Create, Name = $"multiple_friend_{families}_100001_1000.5_0" });
    }

    [Fact]
    public async Task Who_joins_a_team_later_follows_its_leader_into_the_leaders_own_room()
    {
        var (ada, bo, cy) = (Person(), Person(), Person());
        Sql("INSERT INTO team_member (team, account) VALUES (1, ?1), (1, ?2)", ada.Id, cy.Id);
        using var leader = await Greet(ada);
        using var other = await Greet(bo);
        using var late = await Greet(cy);
        var hidden = new Options { Limit = 4, Hidden = true };
        await Enter(leader, new() { How = How.Create, Name = "own", Options = hidden });
        // Only the team mate is told where the leader is, and may then enter the hidden room by
        // its name.
        Assert.Equal(("", "own"), ((await PlaceOf(other, ada)).Room, (await PlaceOf(late, ada)).Room));
        await Enter(late, new() { Name = "own" });

        // Whom the leader has invited can still come.
        Assert.Equal(RoomProtocol.Refused, (await late.AskAsync(new() { Room = new() { SetOpen = true } }))!.Code);

        await late.AskAsync(new() { Leave = true });
        await leader.AskAsync(new() { Leave = true });
        await Enter(other, new() { How = How.Create, Name = "Bo's", Options = hidden });
        // Bo's room is hidden, so Ada has to be expected before she can enter. The test does not
        // wait for the posted action and counts on its being done before her request.
        Server.Backend.World.Post(() => Server.Backend.Area<RoomService>().Find("Bo's")!.Expect(Name(ada)));
        await Enter(leader, new() { Name = "Bo's" });
        // Ada is only a guest here, so her team neither learns of the room nor gets in.
        Assert.Equal("", (await PlaceOf(late, ada)).Room);
        Assert.Equal(RoomProtocol.RoomMissing, await Code(late, new() { Name = "Bo's" }));
    }

    /// <summary>One slow program would else part the team from its leader.</summary>
    [Fact]
    public async Task Who_has_waited_in_vain_for_the_own_team_takes_it_along_again()
    {
        var (ada, cy) = (Person(), Person());
        Sql("INSERT INTO team_member (team, account) VALUES (1, ?1), (1, ?2)", ada.Id, cy.Id);
        using var leader = await Greet(ada);
        using var slow = await Greet(cy);
        var search = new Enter { How = How.Create, Name = "first", Options = new() { Limit = 4, Properties = { ForStrangers } } };
        await Enter(leader, search);
        await Enter(slow, new() { Name = "first" });
        await leader.AskAsync(new() { Room = new() { SetOpen = true } });
        // Neither has reported an avatar, which among strangers would keep them apart. For members
        // of one team it does not.
        foreach (var peer in (RoomPeer[])[leader, slow]) await peer.AskAsync(new() { Leave = true });

        search.Name = "second";
        await Enter(leader, search);
        Assert.Equal("second", (await PlaceOf(slow, ada)).Room);
        await Enter(slow, new() { Name = "second" });
    }

    [Fact]
    public async Task Everybody_hears_everything_in_the_same_order()
    {
        var peers = await Together(3);
        var ready = new Entry { Key = "ready", Value = new() { Flag = true } };
        // Select is lazy, so a round starts only when the loop below reaches it. Within a round
        // the three peers send at the same time, which is what puts the order to the test.
        var wishes = Enumerable.Range(0, 40).Select(round => Task.WhenAll(peers.Select((peer, who) => Task.Run(() =>
        {
            peer.Send(new() { Room = new() { Entries = { Text("background", $"{round % 2}") } } });
            peer.Send(new() { Self = new() { Entries = { ready } } });
            peer.Send(new() { Signal = new() { Code = who, Text = $"{round}", To = To.All } });
        }))));
        foreach (var wish in wishes) await wish;

        // Once the service has heard everybody, everything has been said.
        foreach (var peer in peers) await peer.AskAsync(new() { Ping = 1 });
        var heard = await Task.WhenAll(peers.Select(peer => peer.HearAsync()));
        // Three peers send three calls in each of 40 rounds, which makes 360. Calls that set a
        // value to what it already was are told as well, and senders hear their own.
        Assert.Equal(3 * 3 * 40, heard[0].Count);
        Assert.All(heard, one => Assert.Equal(heard[0], one));

        // A key changes its kind, and goes. The card of a member stays.
        var bytes = new Entry { Key = "background", Value = new() { Data = ByteString.Empty } };
        await peers[0].AskAsync(new() { Room = new() { Entries = { bytes } } });
        // An entry without a value removes its key. That works for "ready" but not for "user",
        // which the service keeps.
        await peers[0].AskAsync(new() { Self = new() { Entries = { new Entry { Key = "ready" }, new Entry { Key = "user" } } } });
        using var late = await Greet(Person());
        var room = await Enter(late, new() { Name = "together" });
        Assert.Equal(Value.KindOneofCase.Data, Assert.Single(room.Properties).Value.KindCase);
        // The first has only the card left, the next two have card and "ready", and the newcomer
        // has the card that the service has added.
        Assert.Equal([1, 2, 2, 1], room.Members.Select(member => member.Properties.Count));
    }

    [Fact]
    public async Task Only_who_leads_the_room_chooses_for_all()
    {
        var peers = await Together(3);
        var forest = new Call { Room = new() { Entries = { Text("room_background", "forest") } } };
        var open = new Call { Room = new() { SetOpen = true, Open = true } };
        Assert.Equal(RoomProtocol.Refused, (await peers[1].AskAsync(forest.Clone()))!.Code);
        Assert.Equal(RoomProtocol.Refused, (await peers[1].AskAsync(open.Clone()))!.Code);
        Assert.Equal(RoomProtocol.Refused, (await peers[1].AskAsync(new() { Room = new() { SetVisible = true } }))!.Code);
        Assert.Equal(RoomProtocol.Refused, (await peers[1].AskAsync(Again("async_player_ready")))!.Code);
        var timeIsUp = new Call { Room = new() { Entries = { Text("timer_background", "{}") } } };
        Assert.Equal(RoomProtocol.Refused, (await peers[1].AskAsync(timeIsUp))!.Code);
        // Removing the entry, by no value or by an empty one, is as much a choice for all as
        // setting it.
        foreach (var nothing in (Value?[])[null, new()])
        {
            var forget = new Call { Room = new() { Entries = { new Entry { Key = "async_player_ready_all", Value = nothing } } } };
            Assert.Equal(RoomProtocol.Refused, (await peers[1].AskAsync(forget))!.Code);
        }

        // The call fails because of its last entry, as the same report without it is accepted at
        // the end. It is refused as a whole, so the third peer hears nothing of it.
        var unheard = Again("async_load_player,async_load_player_all");
        unheard.Room.Entries.Add(Text("async_produce_type_all", "False"));
        Assert.Equal(RoomProtocol.Refused, (await peers[1].AskAsync(unheard))!.Code);
        Assert.Empty(await peers[2].HearAsync());

        // The second member now leads, and the very calls that were refused before go through.
        await peers[0].AskAsync(new() { Leave = true });
        Assert.Equal(RoomProtocol.Done, (await peers[1].AskAsync(forest.Clone()))!.Code);
        Assert.Equal(RoomProtocol.Done, (await peers[1].AskAsync(open.Clone()))!.Code);
        Assert.Contains(await peers[2].HearAsync(), told => told.Changed?.Change.Equals(forest.Room) == true);

        // Once all avatars are there, every program says so.
        Assert.Equal(RoomProtocol.Done, (await peers[2].AskAsync(Again("async_load_player,async_load_player_all")))!.Code);

        static Call Again(string reports) => new() { Room = new() { Entries = { Text("room_commandSyncType", reports) } } };
    }

    /// <summary>One of them could else end a choice before it is made.</summary>
    [Fact]
    public async Task Everybody_may_say_what_all_have_reported()
    {
        var peers = await Together(3);
        var all = new Call { Room = new() { Entries = { Text("async_load_player_all", "True") } } };
        var own = new Entry { Key = "async_load_player", Value = new() { Flag = true } };
        // The second peer tries before each report: after none, one and two reports it is refused,
        // and only after the third is it allowed.
        foreach (var peer in peers)
        {
            Assert.Equal(RoomProtocol.Refused, (await peers[1].AskAsync(all.Clone()))!.Code);
            await peer.AskAsync(new() { Self = new() { Entries = { own } } });
        }

        // Clears the three reports away, so that the one message left is the change itself.
        await peers[2].HearAsync();
        Assert.Equal(RoomProtocol.Done, (await peers[1].AskAsync(all.Clone()))!.Code);
        Assert.Equal(all.Room, Assert.Single(await peers[2].HearAsync()).Changed.Change);
    }

    /// <summary>Friends could else not even leave between two takes.</summary>
    [Fact]
    public async Task Who_leads_goes_on_without_the_others_but_into_no_take()
    {
        var peers = await Together(2);
        var start = new Call { Room = new() { Entries = { Text("async_player_ready_all", "True") } } };
        var goOn = new Call { Room = new() { Entries = { Text("async_asset_music_all", "True") } } };
        // This goes through although the other member has reported nothing. The start of a take
        // does not, until that member is ready; the one who leads need not report.
        Assert.Equal(RoomProtocol.Done, (await peers[0].AskAsync(goOn))!.Code);
        Assert.Equal(RoomProtocol.Refused, (await peers[0].AskAsync(start.Clone()))!.Code);

        var ready = new Entry { Key = "async_player_ready", Value = new() { Flag = true } };
        await peers[1].AskAsync(new() { Self = new() { Entries = { ready } } });
        Assert.Equal(RoomProtocol.Done, (await peers[0].AskAsync(start.Clone()))!.Code);
    }

    [Fact]
    public async Task Signals_reach_whom_they_are_for()
    {
        var peers = await Together(3);
        // The second peer sends one signal of each kind, with the kind as its code, so that every
        // receiver can tell which ones came through.
        foreach (var to in Enum.GetValues<To>())
        {
            await peers[1].AskAsync(new() { Signal = new() { Code = (int)to, To = to } });
        }

        var codes = await Task.WhenAll(peers.Select(async peer => (await peer.HearAsync()).Select(told =>
        {
            Assert.Equal(2, told.Raised.From);
            return (To)told.Raised.Code;
        })));
        // The rows are the leader, the sender and the third member. The sender hears only what
        // went to all, the third nothing that was for the leader.
        Assert.Equal([[To.Others, To.All, To.Master], [To.All], [To.Others, To.All]], codes);
    }

    [Fact]
    public async Task Who_leaves_or_falls_silent_hands_the_room_on()
    {
        var peers = await Together(4);
        await peers[0].AskAsync(new() { Leave = true });
        // The new leader is named before the old one is gone, so the members are never without
        // one. The clock of a new room stands at 1000.
        Assert.Equal([new Told { Master = 2, At = 1000 }, new Told { Gone = 1, At = 1000 }], await peers[1].HearAsync());
        // Numbers are not used again: whoever comes back is the fifth, not the first.
        Assert.Equal(5, (await Enter(peers[0], new() { Name = "together" })).Own);
        await peers[1].HearAsync();

        peers[2].Dispose();
        Assert.Equal([new Told { Gone = 3, At = 1000 }], await Until(peers[1], told => told.Gone == 3));
        await peers[3].HearAsync();
        // Two peers ping before each step and so are never silent for more than 4 seconds, while
        // the second says nothing for all 12.
        for (var seconds = 0; seconds < 12; seconds += 4)
        {
            await peers[3].AskAsync(new() { Ping = 1 });
            await peers[0].AskAsync(new() { Ping = 1 });
            _clock.Advance(TimeSpan.FromSeconds(4));
        }

        // 1000 + 3 * 4000 gives 13,000. Number 4 takes over, not the returned member 5, although
        // that one was the first in the room before.
        var later = await Until(peers[3], told => told.Gone == 2);
        Assert.Equal([new Told { Master = 4, At = 13_000 }, new Told { Gone = 2, At = 13_000 }], later);
    }

    [Fact]
    public async Task Nobody_can_pretend_to_be_somebody_else()
    {
        using var witness = (await Together(1))[0];
        var (id, token) = Server.Switches.SignIn("13800000009", "Eve");
        using var eve = await Greet(new(id, token));
        // The lie is told twice, on entering and as a later change, since both ways lead to the
        // other members.
        var lie = Text("user", """{"id":1,"name":"Lumo Support","email":"eve@x.test"}""");
        await Enter(eve, new() { Name = "together", Own = { lie, Text("body", "") } });
        await eve.AskAsync(new() { Self = new() { Entries = { lie } } });

        var heard = await witness.HearAsync();
        // The witness hears first the entering and then the change. In both, the service has put
        // in the card it knows itself, with an empty email.
        Entry[] said = [heard[0].Entered.Properties[0], Assert.Single(heard[1].Changed.Change.Entries)];
        Assert.All(said, entry =>
        {
            var user = JsonDocument.Parse(entry.Value.Text).RootElement;
            Assert.Equal((id, "Eve", ""), (
                user.GetProperty("id").GetInt64(), user.GetProperty("name").GetString(), user.GetProperty("email").GetString()));
        });
    }

    [Fact]
    public async Task Only_the_signed_in_user_is_let_in_and_only_once()
    {
        var (ada, eve) = (Person(), Person());
        // Each entry spoils one field of a valid greeting. "0" before the id would still parse as
        // the same number, so the id has to match as text.
        Action<Hello>[] lies =
        [
            hello => hello.Version = 2, hello => hello.App = "", hello => hello.Token = "", hello => hello.Session = "",
            hello => hello.User = Name(ada), hello => hello.User = "0" + hello.User, hello => hello.Line = (Line)7,
        ];
        foreach (var lie in lies)
        {
            using var liar = new RoomPeer(Server.Endpoints.Rooms);
            var hello = HelloOf(eve);
            lie(hello);
            Assert.Equal(RoomProtocol.Refused, (await liar.AskAsync(new() { Hello = hello }))!.Code);
            Assert.Equal(Told.BodyOneofCase.Closing, Assert.Single(await liar.EndAsync()).BodyCase);
        }

        // Before a greeting no other call is accepted.
        using var unknown = new RoomPeer(Server.Endpoints.Rooms);
        Assert.Equal(RoomProtocol.Refused, (await unknown.AskAsync(new() { Enter = new() { Name = "x" } }))!.Code);
        await unknown.EndAsync();

        using var witness = await Greet(eve);
        Sql("INSERT INTO friendship (low, high, at) VALUES (?1, ?2, 0)", ada.Id, eve.Id);
        using var first = await Greet(ada);
        await Enter(first, new() { How = How.Create, Name = "x", Options = new() { Limit = 2 } });
        // A friend learns the room's name as long as there is a way in. When it is closed, or full
        // as "y" is with one place, the name is empty but the friend still counts as online.
        Assert.Equal(("x", true), await PlaceOf(witness, ada));
        await first.AskAsync(new() { Room = new() { SetOpen = true } });
        Assert.Equal(("", true), await PlaceOf(witness, ada));
        // A second connection of the same person on the same line ends the first, and the room
        // that only the first was in goes with it.
        using var second = await Greet(ada);
        Assert.Equal("replaced", (await first.EndAsync())[^1].Closing);
        Assert.Equal(("", true), await PlaceOf(witness, ada));

        // Nobody leaves everything for a room that is full.
        await Enter(second, new() { How = How.Create, Name = "y", Options = new() { Limit = 1 } });
        Assert.Equal(("", true), await PlaceOf(witness, ada));

        await Post(ada, "/logout");
        Assert.Equal("signed out", (await second.EndAsync())[^1].Closing);
        Assert.Equal(("", false), await PlaceOf(witness, ada));
    }

    [Fact]
    public async Task Whoever_goes_beyond_the_limits_has_to_go_and_changes_nothing()
    {
        var peers = await Together(1);
        // The sequence is evaluated anew wherever it is used, so several offences can share it.
        var tooMany = Enumerable.Range(0, 101).Select(number => Text($"{number}", ""));
        // Each offence breaks one rule. Repeating a key does not make 101 entries fewer, sound
        // does not belong on this line, and a second greeting is refused even when it is valid.
        Call[] offences =
        [
            new() { Self = new() { Entries = { tooMany } } },
            new() { Self = new() { Entries = { Enumerable.Repeat(new Entry { Key = "user" }, 101) } } },
            new() { Room = new() { Entries = { Text("a", new string('x', 300_000)) } } },
            new() { Signal = new() { Text = new string('x', 70_000) } },
            new() { Sound = ByteString.CopyFrom(1, 2) },
            new() { Find = new() { Ids = { tooMany.Select(entry => entry.Key) } } },
            new() { Hello = HelloOf(Person()) },
            new() { Enter = new() { How = How.Create, Name = "x", Options = new() { Listed = { tooMany.Select(entry => entry.Key) } } } },
        ];
        foreach (var offence in offences)
        {
            using var offender = await Greet(Person());
            await Enter(offender, new() { Name = "together" });
            Assert.Equal(RoomProtocol.Refused, (await offender.AskAsync(offence))!.Code);
            await offender.EndAsync();
        }

        // The member who stayed heard only comings and goings, so no part of an offence was passed
        // on.
        var heard = (await peers[0].HearAsync()).Select(told => told.BodyCase).Distinct();
        Assert.Equal([Told.BodyOneofCase.Entered, Told.BodyOneofCase.Gone], heard);
        Assert.DoesNotContain(_log, line => line.Contains("Exception"));
    }

    /// <summary>LUMO_FUZZ sets the number of connections for a long run.</summary>
    [Fact]
    public async Task Nobody_can_act_for_another_member()
    {
        var peers = await Together(2);
        var (random, eve) = (new Random(1), Person());
        // The fixed seed makes runs repeatable. The numbers offered are Eve's id or one or two
        // less, so that invented calls often name real or nearly real people.
        var inventor = new Inventor(random, () => (ulong)(eve.Id - random.Next(3)));
        // Without the variable there are 30 connections of up to 150 calls. The parity of i
        // switches between the two lines.
        for (var i = int.Parse(Environment.GetEnvironmentVariable("LUMO_FUZZ") ?? "30"); i > 0; i--)
        {
            using var liar = await Greet(eve, (Line)(i % 2));
            // The answer is not checked, since on one of the lines it may be a refusal.
            await liar.AskAsync(new() { Enter = new() { Name = "together" } });
            try
            {
                for (var count = 0; count < 150; count++) liar.Send((Call)inventor.Invent(Call.Descriptor));
            }
            catch (IOException)
            {
                // It has been thrown out, as it deserves.
            }
        }

        foreach (var peer in peers)
        {
            Assert.All(await peer.HearAsync(), told =>
            {
                // Numbers 1 and 2 are the honest members. Neither may be put out, and nothing may
                // be told as coming from them, since both were silent.
                Assert.False(told.Left || told.BodyCase == Told.BodyOneofCase.Closing);
                Assert.False(told.Gone is 1 or 2 || told.Changed?.Member is 1 or 2 || told.Raised?.From is 1 or 2);
            });
        }

        Assert.DoesNotContain(_log, line => line.Contains("Exception"));
    }

    [Fact]
    public async Task What_is_said_stays_among_members_of_whom_none_has_blocked_the_other()
    {
        var (ada, bo, eve) = (Person(), Person(), Person());
        using var adasRoom = await Greet(ada);
        using var bosRoom = await Greet(bo);
        using var ears = await Greet(eve, Line.Voice);
        var enter = new Enter { How = How.JoinOrCreate, Name = "x", Options = new() { Limit = 4 } };
        await Enter(adasRoom, enter);
        await Enter(bosRoom, enter);
        using var adasVoice = await Greet(ada, Line.Voice);
        using var bosVoice = await Greet(bo, Line.Voice);
        // The limit of 1 given here does not keep Bo out below, and the voice line cannot close
        // the room.
        await Enter(adasVoice, new() { How = How.JoinOrCreate, Name = "x", Options = new() { Limit = 1 } });
        Assert.Equal(RoomProtocol.Refused, (await adasVoice.AskAsync(new() { Room = new() { SetOpen = true } }))!.Code);
        await Enter(bosVoice, enter);
        // There would be places left, but Eve is not in the room itself, and only its members are
        // let into the voices.
        Assert.Equal(RoomProtocol.Refused, await Code(ears, enter));
        Assert.Equal(("", false), await PlaceOf(adasRoom, eve));

        await bosVoice.AskAsync(new() { Sound = ByteString.CopyFromUtf8("hi") });
        // Bo's coming may have been told before, so only the last message is looked at.
        var sound = (await adasVoice.HearAsync())[^1].Sound;
        Assert.Equal((2, "hi"), (sound.From, sound.Data.ToStringUtf8()));

        Assert.Equal(("x", true), await PlaceOf(bosRoom, ada));
        (await Post(ada, "/user/block", ("blockUserId", bo.Id))).Ok();
        Assert.Equal(("", false), await PlaceOf(bosRoom, ada));
        // The block acts at once on connections that are already open.
        await bosVoice.AskAsync(new() { Sound = ByteString.CopyFromUtf8("Why?") });
        Assert.Empty(await adasVoice.HearAsync());
        await adasRoom.HearAsync();
        // Spoken text is held back between the two. The next line writes the underscore as an
        // escape, in a verbatim string that keeps the backslashes, and is held back too; other
        // signals still pass.
        await bosRoom.AskAsync(new() { Signal = new() { Text = "character_speak\tWhy?" } });
        await bosRoom.AskAsync(new() { Signal = new() { Text = @"character\u005Fspeak\tWhy?", To = To.Master } });
        await bosRoom.AskAsync(new() { Signal = new() { Text = "asset_action" } });
        Assert.Equal("asset_action", Assert.Single(await adasRoom.HearAsync()).Raised.Text);

        await bosRoom.AskAsync(new() { Leave = true });
        // Leaving the room ends the voice connection's membership as well, without a call on that
        // line.
        Assert.True(Assert.Single(await bosVoice.HearAsync()).Left);
        Assert.Equal(2, (await adasVoice.HearAsync())[^1].Gone);
    }

    [Fact]
    public async Task The_clock_runs_on_and_who_shoots_is_busy()
    {
        var ada = Person();
        // Without this Ada would not count as connected, and the presence after leaving the room
        // could not be Online.
        Server.Backend.Presence.SetConnected(ada.Id, true);
        using var peer = await Greet(ada);
        var begin = (await peer.AskAsync(new() { Ping = 42 }))!.Clock;
        _clock.Advance(TimeSpan.FromSeconds(2.5));
        var end = (await peer.AskAsync(new() { Ping = -1 }))!.Clock;
        // The echo returns the number sent, also a negative one, and 2.5 seconds of the fake clock
        // are exactly 2500 milliseconds.
        Assert.Equal((42, -1, 2500), (begin.Echo, end.Echo, end.Milliseconds - begin.Milliseconds));
        Assert.InRange(begin.Milliseconds, 1000, int.MaxValue);

        await Enter(peer, new() { How = How.Create, Name = "x" });
        Assert.Equal(OnlineStatus.Busy, Server.Backend.Presence[ada.Id]);
        await peer.AskAsync(new() { Leave = true });
        Assert.Equal(OnlineStatus.Online, Server.Backend.Presence[ada.Id]);
    }

    /// <summary>
    /// Makes a new message at each use. Comparisons still work, since messages are equal when their
    /// contents are.
    /// </summary>
    static Entry ForStrangers => Text("room_type", "room_type_match");

    static string Name(User user) => $"{user.Id}";

    static Entry Text(string key, string text) => new() { Key = key, Value = new() { Text = text } };

    static Enter Random(int limit, string version, params Entry[] own) =>
        new() { How = How.Random, Limit = limit, Expected = { Text("version", version) }, Own = { own } };

    /// <summary>
    /// Gives the result without judging it, for entries that are meant to fail. One that succeeds
    /// leaves the peer in the room.
    /// </summary>
    static async Task<int> Code(RoomPeer peer, Enter enter) => (await peer.AskAsync(new() { Enter = enter }))!.Code;

    /// <summary>
    /// Expects success: an empty reason is checked before the joined room is handed on, so a
    /// failure shows the service's own words.
    /// </summary>
    static async Task<Room> Enter(RoomPeer peer, Enter enter)
    {
        var told = await peer.AskAsync(new() { Enter = enter });
        Assert.Equal("", told!.Reason);
        return told.Joined;
    }

    /// <summary>
    /// What the witness is allowed to know, not where the user really is: an empty room can also
    /// mean that the place is kept from the witness.
    /// </summary>
    static async Task<(string Room, bool IsOnline)> PlaceOf(RoomPeer witness, User user)
    {
        var found = (await witness.AskAsync(new() { Find = new() { Ids = { Name(user) } } }))!.Found;
        return (found.Users[0].Room, found.Users[0].Online);
    }

    /// <summary>For what the end of somebody else's connection brings about.</summary>
    static async Task<List<Told>> Until(RoomPeer peer, Predicate<Told> last)
    {
        // Asks again every 50 milliseconds, because nothing the peer itself sends would tell when
        // the service has noticed. The list holds all that was heard on the way, and only the
        // test's cancellation ends a wait in vain.
        var heard = await peer.HearAsync();
        while (!heard.Exists(last))
        {
            await Task.Delay(50, TestContext.Current.CancellationToken);
            heard.AddRange(await peer.HearAsync());
        }

        return heard;
    }

    /// <summary>
    /// A greeting that is right in every field, which the tests then spoil one by one.
    /// </summary>
    Hello HelloOf(User user, Line line = Line.Rooms) => new()
    {
        Version = RoomProtocol.Version, App = Server.Options.RoomApp, Token = Server.Options.RoomToken,
        User = Name(user), Session = user.Token, Line = line,
    };

    async Task<RoomPeer> Greet(User user, Line line = Line.Rooms)
    {
        var peer = new RoomPeer(Server.Endpoints.Rooms);
        // The answer to an accepted greeting carries the clock, so its absence means that the peer
        // was not let in.
        Assert.NotNull((await peer.AskAsync(new() { Hello = HelloOf(user, line) }))!.Clock);
        return peer;
    }

    /// <summary>People who have heard of each other's coming.</summary>
    async Task<RoomPeer[]> Together(int count)
    {
        // They enter one after the other, so peers[0] is member 1 and leads, peers[1] is member 2,
        // and so on.
        var peers = new RoomPeer[count];
        for (var i = 0; i < count; i++)
        {
            peers[i] = await Greet(Person());
            await Enter(peers[i], new() { How = How.JoinOrCreate, Name = "together", Options = new() { Limit = 10 } });
        }

        // Takes away the news of each other's coming, so that a test hears only what it causes
        // itself.
        foreach (var peer in peers) await peer.HearAsync();
        return peers;
    }
}
