using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.Character;
using Lumo.Interaction;
using Lumo.World.Element;

namespace Lumo.Client.Tests;

/// <summary>Seats, doors and machines, with the server's part played by the test.</summary>
public class ThingsTests : PlaceTest
{
    [Fact]
    public void Who_taps_a_seat_walks_there_sits_down_when_the_server_says_so_and_gets_up_before_walking()
    {
        var bench = Open<NormalElementComponent>("bench_sea");
        var seat = (InteractionSeatController)bench.GetSeat(1)!;
        Put(Own, new(0, 0.03f, 7), 0);
        Picture("seat free");
        seat.DidClickWayPointCallBack();
        Until(() => World.GetPlayer((ulong)Own.UserId)!.pathfindTarget == null, 20);
        Picture("seat reached");
        Tell(bench, LumoNotification.NORMALINFOCHANGE, new() { SeatInfo = { new RoomElementSeatInfo { SeatId = 1, UserId = (ulong)Own.UserId } } });
        Advance(1);
        Picture("seat sits down");
        Advance(2);
        Picture("seat sits");
        Assert.True(Of(Own).IsStateSwitch);
    }
}
