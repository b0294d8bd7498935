/*
 * Checks where two riders end up when they leave the ferry together. Tell sends the server's
 * notifications: the first seats both riders, the second names no seats and so lets them off.
 */
using Com.Orvin.Protobuf.World;
using Lumo.World.Element;

namespace Lumo.Client.Tests;

/// <summary>The boat of the harbour, whose pier is too narrow for a row away from it.</summary>
public class FerryTests() : PlaceTest("map_harbour")
{
    /// <summary>
    /// The own avatar has the lower seat number in one row and the higher one in the other.
    /// </summary>
    [Theory]
    [InlineData(1u, 2u)]
    [InlineData(4u, 3u)]
    public void Who_get_off_together_stand_beside_each_other_on_the_pier(uint place, uint others)
    {
        var ferry = Open<CableElementComponent>("ferry");
        var other = PutOther(Square);
        // Both messages use the same state, so the boat stays at its pier and only the seats
        // change.
        RoomCableInfo rests = new() { ViewStatus = ElementViewStatus.CableSideA };
        Tell(ferry, LumoNotification.CABLEINFOCHANGE, new()
        {
            RoomCableInfo = rests,
            SeatInfo = { SeatOf(Own.UserId, place), SeatOf(other.UserId, others) },
        });
        Advance(4);
        // Seated riders are below the height of the pier, which is about 0.
        Assert.All([Own, other], rider => Assert.InRange(rider.Node.Position.Y, -0.5f, -0.1f));

        // Keeps the camera from turning by itself, since the last check depends on its direction.
        CameraDirector.Instance.CM_WorldCamHelper!.cmFreeLook.RecentersHeading = false;
        Tell(ferry, LumoNotification.CABLEINFOCHANGE, new() { RoomCableInfo = rests });
        Advance(5);
        Assert.All([Own, other], rider => Assert.InRange(rider.Node.Position.Y, 0, 0.1f));
        Assert.All([Own, other], rider => Assert.True(NavMesh.Nearest(rider.Node.Position, 0.15f, out _)));
        var row = other.Node.Position - Own.Node.Position;
        // Far enough apart not to stand in each other, yet still together.
        Assert.InRange(row.Length(), 0.4f, 1);

        // Neither hides the other.
        Assert.InRange(Math.Abs(Vector3.Dot(row, Camera.Main!.Node.Right)), 0.3f, 1);
    }

    static RoomElementSeatInfo SeatOf(long user, uint place) => new() { SeatId = 1, SubSeatId = place, UserId = (ulong)user };
}
