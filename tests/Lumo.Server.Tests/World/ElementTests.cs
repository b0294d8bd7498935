using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Item;
using Com.Orvin.Protobuf.World;

namespace Lumo.Server.Tests.World;

public sealed class ElementTests : WorldTest
{
    const ulong Talk = 104, Clover = 105, Gate = 107, Stage = 108, SeaBench = 109, LeftBench = 110, Cable = 113;

    [Fact]
    public async Task Everybody_hears_who_sits_and_a_step_frees_the_seat()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        Assert.Equal("0", await ada.Use(SeaBench, 2));
        Assert.Equal("1034", await bo.Use(SeaBench, 2));
        Assert.Equal("0", await bo.Use(SeaBench, 1));
        Assert.Equal([(2, ada.Id)], Seats(await ada.Sees(SeaBench)));
        Assert.Equal([(2, ada.Id), (1, bo.Id)], Seats(await ada.Sees(SeaBench)));

        // The avatar on the seat reports itself, which nobody must believe.
        await ada.Move(40, 40);
        await ada.Use(LeftBench);
        var news = await bo.Client.PushAsync<RoomElementInfoChangePushReq>(LumoMsgType.RoomElementInfoChangePushReq);
        while (news.RoomElementInfo.Count < 2) news = await bo.Hears<RoomElementInfoChangePushReq>();
        Assert.Equal([SeaBench, LeftBench], news.RoomElementInfo.Select(info => info.Id));
        Assert.Equal(0, await bo.Count<MovePushReq>());

        await ada.Move(1, 1, MoveStatus.Start);
        Assert.Empty((await bo.Sees(LeftBench)).SeatInfo);
        Assert.Equal("1035", await ada.Use(LeftBench, status: UserElementStatus.Release));
        await bo.Ask(new ExitWorldReq());
        await ada.Sees(SeaBench);
        Assert.Empty((await ada.Sees(SeaBench)).SeatInfo);
    }

    [Fact]
    public async Task A_gate_for_two_waits_gives_up_and_opens_for_a_while()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        await ada.Use(Gate);
        var waiting = (await ada.Sees(Gate)).RoomDoorInfo;
        Assert.Equal((20_000, ElementViewStatus.DoorClose), (waiting.CountdownDuration, waiting.ViewStatus));
        await Wait(20);
        var failed = await ada.Sees(Gate);
        Assert.Equal((-2, ada.Id), (failed.RoomDoorInfo.CountdownDuration, failed.SeatInfo.Single().UserId));
        await Wait(0.5);
        Assert.Empty((await ada.Sees(Gate)).SeatInfo);

        await ada.Use(Gate);
        await Wait(4);
        await bo.Use(Gate);
        await ada.Sees(Gate);
        Assert.Equal(2, (await ada.Sees(Gate)).SeatInfo.Count);
        await Wait(2);
        var open = await ada.Sees(Gate);
        Assert.Equal((0, ElementViewStatus.DoorOpen, 0),
            (open.RoomDoorInfo.CountdownDuration, open.RoomDoorInfo.ViewStatus, open.SeatInfo.Count));
        Assert.Equal("1036", await bo.Use(Gate));
        await Wait(20);
        Assert.Equal(ElementViewStatus.DoorClose, (await ada.Sees(Gate)).RoomDoorInfo.ViewStatus);
        NothingFailed();
    }

    [Fact]
    public async Task Who_walks_off_while_others_are_awaited_no_longer_counts()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        await ada.Use(Gate);
        await ada.Move(1, 1, MoveStatus.Start);
        await bo.Use(Gate);
        await ada.Sees(Gate);
        var empty = await ada.Sees(Gate);
        Assert.Equal((0, 0), (empty.SeatInfo.Count, empty.RoomDoorInfo.CountdownDuration));
        Assert.Equal([(1, bo.Id)], Seats(await ada.Sees(Gate)));
    }

    [Fact]
    public async Task Clovers_are_booked_once_before_anybody_is_told_and_up_to_a_days_share()
    {
        var ada = await Arrive("Ada");
        await ada.Use(Clover);
        await Wait(2);
        var reward = await ada.Hears<ElementInteractRewardPushReq>();
        Assert.Equal((54u, 4u), (reward.LeafCurrent, reward.LeafReward.Single().LeafIncrease));
        var found = await ada.Hears<PlayerResourceChangedPushReq>();
        Assert.Equal((54L, 1), (found.CurrencyChanged.Single().Amount, found.AmdChanged.Count));
        Assert.Equal(54, (int)(await Post(ada.User, "/user/property")).Json["leaf"]!);
        Assert.Equal("1036", await ada.Use(Clover));

        for (var i = 0; i < 15; i++)
        {
            await Wait(300);
            await ada.Use(Clover);
            await Wait(2);
            reward = await ada.Hears<ElementInteractRewardPushReq>();
        }

        Assert.Equal((110u, 0u), (reward.LeafCurrent, reward.LeafReward[0].LeafIncrease));
        Assert.Equal(1, await ada.Count<CommonPushReq>());

        // It is left to others by who gets nothing for it.
        await Wait(2);
        Assert.Equal("0", await ada.Use(Clover));
        NothingFailed();
    }

    [Fact]
    public async Task A_cabin_waits_for_whoever_hurries_to_it()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        await ada.Use(Cable);
        await ada.Use(Cable, status: UserElementStatus.UseFinish);
        for (var way = 9; way > 2; way--)
        {
            await bo.Move(13.8f, 12.2f - way, MoveStatus.Moving);
            await Wait(1);
        }

        await Wait(1);
        Assert.Equal("0", await bo.Use(Cable));
        await Wait(4);
        RoomElementInfo cabin;
        do cabin = await ada.Sees(Cable);
        while (cabin.RoomCableInfo.ViewStatus != ElementViewStatus.CableRunningA2B);
        Assert.Equal(2, cabin.SeatInfo.Count);
    }

    [Fact]
    public async Task A_cabin_takes_along_who_stands_in_it_as_far_as_there_is_room()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        var others = new List<Walker>();
        for (var number = 1; number <= 3; number++)
        {
            others.Add(await Arrive($"Guest {number}"));
            await others[^1].Move(13.4f, 11.8f, MoveStatus.Standing);
        }

        await bo.Move(11.7f, 10.9f, MoveStatus.Standing);
        await ada.Use(Cable);
        await ada.Use(Cable, status: UserElementStatus.UseFinish);
        RoomElementInfo cabin;
        do cabin = await Await(bo.Sees(Cable));
        while (cabin.RoomCableInfo.ViewStatus != ElementViewStatus.CableRunningA2B);
        Assert.Equal([ada.Id, .. others.Select(other => other.Id)], cabin.SeatInfo.Select(seat => seat.UserId).Order());
    }

    [Fact]
    public async Task A_ride_carries_its_people_and_ends_with_the_first_who_sees_the_other_side()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        await ada.Use(Cable);
        await bo.Use(Cable);
        await ada.Use(Cable, status: UserElementStatus.UseFinish);
        await Wait(5);
        await ada.Sees(Cable);
        Assert.Equal([1u, 2u], (await ada.Sees(Cable)).SeatInfo.Select(seat => seat.SubSeatId));
        Assert.Equal(ElementViewStatus.CableRunningA2B, (await ada.Sees(Cable)).RoomCableInfo.ViewStatus);

        await Wait(10);
        var late = await Connect("Late");
        var cabin = (await late.Enter(Plaza)).RoomElementInfo.Single(info => info.Id == Cable).RoomCableInfo;
        Assert.Equal(10_000UL, cabin.ElapsedDuration);
        Assert.Equal("1034", await late.Use(Cable));
        await ada.Move(5, 5, MoveStatus.Start);
        await Report(late, ElementViewStatus.CableSideB);
        await Wait(1);
        Assert.Equal(0, await late.Count<RoomElementInfoChangePushReq>());

        await Wait(8);
        await Report(ada, ElementViewStatus.CableSideB);
        await Report(late, ElementViewStatus.CableSideA);
        await Wait(0.4);
        await Report(late, ElementViewStatus.CableSideB);
        await Wait(0.1);
        var arrived = await late.Sees(Cable);
        Assert.Equal((0, ElementViewStatus.CableSideB), (arrived.SeatInfo.Count, arrived.RoomCableInfo.ViewStatus));

        await Wait(60);
        Assert.Equal(ElementViewStatus.CableRunningB2A, (await late.Sees(Cable)).RoomCableInfo.ViewStatus);

        static async Task Report(Walker who, ElementViewStatus side) => Assert.Equal("0",
            await who.Ask(new UpdateElementViewStatusReq { ElementId = Cable, Status = side }));
    }

    [Fact]
    public async Task A_cabin_is_shared_by_people_on_both_sides()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        await ada.Use(Cable);
        await ada.Use(Cable, status: UserElementStatus.UseFinish);
        await Pass(30);
        await ada.Move(25.6f, 30.4f);
        await bo.Move(13.8f, 12.2f);
        await Pass(30);

        var there = await Departure(ElementViewStatus.CableRunningA2B);
        var back = await Departure(ElementViewStatus.CableRunningB2A);
        Assert.InRange(back - there, 40_000UL, 45_000UL);
        NothingFailed();

        async Task Pass(int seconds)
        {
            for (; seconds > 0; seconds--) await Wait(1);
        }

        async Task<ulong> Departure(ElementViewStatus way)
        {
            RoomElementInfo cabin;
            do cabin = await bo.Sees(Cable);
            while (cabin.RoomCableInfo.ViewStatus != way);
            return cabin.RoomCableInfo.StartupTimestamps;
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Who_gets_in_and_out_again_does_not_keep_a_cabin_from_others(bool isBackAtOnce)
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        await ada.Move(25.6f, 30.4f);
        for (var seconds = 0; seconds < 70; seconds += 5)
        {
            bo.Send(new ElementInteractReq { MapId = Plaza, ElementId = Cable, SeatId = 1, Status = UserElementStatus.Release });
            await bo.Use(Cable);
            if (!isBackAtOnce) await bo.Use(Cable, status: UserElementStatus.Release);
            await Wait(5);
        }

        Assert.Equal("1034", await bo.Use(Cable));
    }

    [Fact]
    public async Task Who_gets_in_and_out_again_does_not_keep_a_cabin_from_leaving()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        await ada.Use(Cable);
        await ada.Use(Cable, status: UserElementStatus.UseFinish);
        for (var seconds = 0; seconds < 14; seconds += 2)
        {
            await bo.Use(Cable);
            await bo.Use(Cable, status: UserElementStatus.Release);
            await Wait(1);
            await Wait(1);
        }

        Assert.Equal("1034", await bo.Use(Cable));
    }

    [Fact]
    public async Task A_cabin_comes_down_to_who_stands_below_its_upper_station()
    {
        const ulong Lookout = 204;
        var (ada, bo) = (await Arrive("Ada", Harbour), await Arrive("Bo", Harbour));
        await ada.Use(Lookout, map: Harbour);
        await ada.Use(Lookout, map: Harbour, status: UserElementStatus.UseFinish);
        await Departure(ElementViewStatus.CableRunningA2B);
        await ada.Ask(new ExitWorldReq());
        await bo.Move(28, -25, map: Harbour);
        await Departure(ElementViewStatus.CableRunningB2A);

        async Task Departure(ElementViewStatus way)
        {
            RoomElementInfo cabin;
            do cabin = await Await(bo.Sees(Lookout));
            while (cabin.RoomCableInfo.ViewStatus != way);
        }
    }

    [Fact]
    public async Task A_ferry_does_not_leave_without_who_stands_on_its_pier()
    {
        const ulong Ferry = 205;
        var ada = await Arrive("Ada", Harbour);
        await ada.Move(20.8f, 17.6f, map: Harbour);
        for (var seconds = 0; seconds < 70; seconds += 5) await Wait(5);
        Assert.Equal("0", await ada.Use(Ferry, map: Harbour));
    }

    [Fact]
    public async Task Portals_tell_only_who_steps_in_and_matching_ground_never_refuses()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        Assert.Equal("0", await ada.Use(102, 0));
        Assert.Equal((102UL, "Harbour"), Portal(await ada.Hears<PortalMapInfoPushReq>()));
        Assert.Equal("0", await ada.Use(Stage, 0, status: UserElementStatus.Release));
        Assert.Equal("0", await ada.Use(Stage, 0));
        Assert.Equal("0", await ada.Use(Talk, 3));
        Assert.Equal("1034", await bo.Use(Talk, 3));
        Assert.Equal(0, await bo.Count<PortalMapInfoPushReq>());

        await ada.Enter(Harbour);
        Assert.Equal("1009", await ada.Use(203, 0, Harbour));

        static (ulong, string) Portal(PortalMapInfoPushReq push) => (push.PortalId, push.MapInfo.Name);
    }

    [Fact]
    public async Task Maps_and_what_stands_in_them_may_change_while_people_are_there()
    {
        var (ada, newcomer) = (await Arrive("Ada"), await Connect("Bo"));
        await newcomer.Ask(new EnterMapReq { MapId = Plaza });
        await ada.Use(SeaBench);
        Switches.Do("element-change", $"{SeaBench}");
        Assert.Equal([SeaBench], (await ada.Hears<MapElementInfoChangePushReq>()).ElementOffline);
        Assert.Equal("1008", await ada.Use(SeaBench));

        // Its scene is not there yet, so it hears when it can do something about it.
        Assert.Equal(0, await newcomer.Count<MapElementInfoChangePushReq>());
        await newcomer.Ask(new PlayerPoseReq());
        await newcomer.Hears<MapElementInfoChangePushReq>();
        Switches.Do("element-change", $"{SeaBench}");
        var back = await newcomer.Hears<MapElementInfoChangePushReq>();
        Assert.Equal((SeaBench, 0), (back.ElementChange.Single().Id, back.RoomElementInfo.Single().SeatInfo.Count));

        Switches.Do("map-lock");
        var locked = (await ada.Hears<MapInfoChangePushReq>()).MapInfo;
        Assert.Equal((MapStatus.Lock, "This place is closed for now"), (locked.Status, locked.Toast));
        Assert.Equal("0", await ada.Use(SeaBench));
        Switches.Do("map-offline");
        Assert.Equal(Plaza, (await ada.Hears<MapOfflinePushReq>()).MapId);
        Assert.Equal("1006", await ada.Use(SeaBench));
        Assert.Equal("1009", await ada.Ask(new EnterMapReq { MapId = Plaza }));
        Switches.Do("map-open", "map_plaza");
        Assert.Equal("0", await ada.Ask(new EnterMapReq { MapId = Plaza }));
        NothingFailed();
    }

    static List<(int Seat, ulong User)> Seats(RoomElementInfo info) =>
        [.. info.SeatInfo.Select(seat => ((int)seat.SeatId, seat.UserId))];
}
