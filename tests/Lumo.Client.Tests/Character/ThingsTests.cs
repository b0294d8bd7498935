/*
 * Plays through what avatars do with the things of a map: gates, benches, light rings, cable cars
 * and circles of seats. A typical test opens a thing, puts the avatar somewhere and taps a seat.
 * It then waits until pathfindTarget is null, which marks the end of the walk, and only afterwards
 * sends the seat data by which somebody sits down or gets up. At, SeatOf, Free and Taken build
 * that data, and RideFromSideA brings a test to the middle of a ride.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Produce;
using Lumo.App.Tool;
using Lumo.Character;
using Lumo.Interaction;
using Lumo.World.Element;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

/// <summary>Seats, doors and cable cars, with the server's part played by the test.</summary>
public class ThingsTests : PlaceTest
{
    /// <summary>
    /// No seat is listed, which means that nobody sits anywhere.
    /// </summary>
    static readonly RoomElementInfo Free = new();

    /// <summary>
    /// Built anew at each reading, so a test may add seats to what it gets without touching later
    /// readings.
    /// </summary>
    RoomElementInfo Taken => new() { SeatInfo = { SeatOf(Own.UserId) } };

    [Fact]
    public void Nobody_walks_through_the_gate_until_it_opens()
    {
        var gate = Open<DoorElementComponent>("garden_gate");
        // Heading -90 faces along negative X, towards the gate. Put turns the camera with the
        // avatar, so pushing ahead leads straight at it.
        Put(Own, new(-30, 0.03f, 6.4f), -90);
        Walk();
        Assert.InRange(Own.Node.Position.X, -31.1f, -30.3f);
        // Plays the opening directly, without any word from the server. Two seconds let it finish
        // before the next walk.
        gate.InChildren<ClipPlayer>()!.Play("Door_open");
        Advance(2);
        Walk();
        Assert.True(Own.Node.Position.X < -32, $"{Own.Node.Position}");

        static void Walk()
        {
            var stick = new OwnSteering();
            stick.Press();
            // 45 steps of a thirtieth are 1.5 seconds of walking, which is enough to get past -32
            // once the gate is open.
            for (var i = 0; i < 45; i++)
            {
                stick.Push(Vector2.UnitY);
                Advance(1 / 30d);
            }

            stick.Release();
        }
    }

    /// <summary>
    /// The gate stands a little beyond -31. The first start is on its far side, so the walk has to
    /// end there, below -31.4. The second ends on the near side, above -30.8, although its X alone
    /// would suggest the far one.
    /// </summary>
    [Theory]
    [InlineData(-33.5f, 6.4f, -32.3f, -31.4f)]
    [InlineData(-33, 0.4f, -30.8f, -29.5f)] // Outside, round the corner of the wall.
    public void Who_taps_a_closed_gate_waits_on_their_side_of_it(float x, float z, float from, float to)
    {
        var gate = Open<DoorElementComponent>("garden_gate");
        Put(Own, new(x, 0, z), 90);
        gate.GetSeat(1)!.DidClickWayPointCallBack();
        Until(() => Of(Own).isTriggerReceiver);
        Until(() => World.GetPlayer((ulong)Own.UserId)!.pathfindTarget == null);
        Assert.InRange(Own.Node.Position.X, from, to);
    }

    /// <summary>On the screen of the other one, it is the user who comes a little later.</summary>
    [Fact]
    public void Of_two_who_come_to_a_gate_side_by_side_one_stops_beside_the_other()
    {
        var seat = Open<DoorElementComponent>("garden_gate").GetSeat(1)!;
        Put(Own, new(-27, 0.03f, 6.4f), -90);
        // 0.4 to the side, closer than two avatars are meant to end up standing.
        var other = PutOther(Own.Node.Position + 0.4f * Vector3.UnitZ, -90);
        // Guards what the test rests on: the other one has the lower user id.
        Assert.True(other.UserId < Own.UserId);
        seat.DidClickWayPointCallBack();
        // The condition also does work: at each check it sends the other avatar after the own one.
        // They walk towards negative X, so +0.3 on X is behind and 0.4 on Z is beside.
        Until(() =>
        {
            var behind = Own.Node.Position + new Vector3(0.3f, 0, 0.4f);
            other.movementController!.ControlNetworkCharacter(
                new() { Position = behind, Angle = new(0, -90, 0), MoveStatus = MoveStatus.Moving });
            return World.GetPlayer((ulong)Own.UserId)!.pathfindTarget == null;
        });
        // At least 0.4 from the spot itself, so the own avatar has left it to the other, but no
        // more than 2 away.
        Assert.InRange(Vector3.Distance(Own.Node.Position, seat.TargetPosition()), 0.4f, 2);
    }

    [Fact]
    public void Who_taps_a_seat_behind_a_closed_gate_stops_before_the_gate()
    {
        var gate = Open<DoorElementComponent>("garden_gate");
        var swing = Open<NormalElementComponent>("secret_swing").GetSeat(1)!;
        Put(Own, new(-27, 0.03f, 6.4f), -90);
        WalkUp();
        // The same range in which the closed gate stops somebody who walks by stick.
        Assert.InRange(Own.Node.Position.X, -31.1f, -30.3f);

        // Nor does a long frame carry anybody through it.
        Put(Own, new(-29, 0.03f, 6.4f), -90);
        swing.DidClickWayPointCallBack();
        // The long frame proves something only if the agent already has a path to follow when it
        // comes.
        Until(() => Own.Get<NavAgent>()!.HasPath);
        // A whole second in one step. The avatar must not skip over the gate however far that
        // would carry it.
        Loop.Step(1);
        Until(HasEnded);
        Assert.InRange(Own.Node.Position.X, -31.1f, -28.9f);

        gate.InChildren<ClipPlayer>()!.Play("Door_open");
        Advance(2);
        WalkUp();
        // The same tap now leads to the seat itself, so it was the closed gate that ended the
        // earlier walks.
        Assert.InRange(Vector3.Distance(Own.Node.Position, swing.targetPoint!.Position), 0, 0.4f);

        void WalkUp()
        {
            swing.DidClickWayPointCallBack();
            Until(HasEnded);
        }

        bool HasEnded() => World.GetPlayer((ulong)Own.UserId)!.pathfindTarget == null;
    }

    [Fact]
    public void Who_taps_a_seat_to_which_no_way_leads_is_told_so()
    {
        var seat = Open<NormalElementComponent>("bench_light").GetSeat(1)!;
        Put(Own, new(13, 0.03f, 9), 0);
        seat.DidClickWayPointCallBack();
        Until(() => World.GetPlayer((ulong)Own.UserId)!.pathfindTarget == null);
        // The walk has ended, but still more than 5 from the seat.
        Assert.True(Vector3.Distance(Own.Node.Position, seat.Node.Position) > 5);
        // Compared by way of the text key, so the check holds in whatever language is set.
        Assert.Equal(Locale.GetText("TargetWalk/Template/noWay"), SceneObject.First<Messagebox>()!.messageText.Text);
    }

    [Fact]
    public void A_ring_of_light_sends_who_walks_into_it_and_keeps_others_where_they_are()
    {
        var (ring, partner) = (SceneObject.Find("lift_up")!.Node, SceneObject.Find("lift_quay")!.Node);
        Put(Own, ring.Position, 0);
        // Stepping on one ring brings the own avatar to the other.
        Assert.InRange(Vector3.Distance(Own.Node.Position, partner.Position), 0, 0.5f);
        // Somebody else on the same ring stays there: their place is for their own user to tell.
        var other = PutOther(ring.Position);
        Assert.InRange(Vector3.Distance(other.Node.Position, ring.Position), 0, 0.5f);

        // Back beside whoever waits there, and away again.
        Put(Own, Square, 0);
        // The way back ends at the first ring, where the other one still stands, so the own avatar
        // has to arrive 0.6 to 0.9 beside them.
        Put(Own, partner.Position, 0);
        Assert.InRange(Vector3.Distance(Own.Node.Position, other.Node.Position), 0.6f, 0.9f);
        Put(Own, Square, 0);
        // Coming from the square, the avatar enters the ring anew and is sent once more.
        Put(Own, ring.Position, 0);
        Assert.InRange(Vector3.Distance(Own.Node.Position, partner.Position), 0, 0.5f);

        // Led there by the hand.
        Put(Own, Square, 0);
        var view = Director.CM_WorldCamHelper!.cmFreeLook;
        // Without this the camera might turn by itself and the heading would say nothing about the
        // ring.
        view.RecentersHeading = false;
        Lead(ring.Position);
        // Led to the ring from the square, the avatar stays on it, as Lead checks, and the view
        // takes the heading of the ring.
        Assert.InRange(Maths.DeltaAngle(ring.Angles.Y, view.Heading), -1, 1);

        // And past it, which leaves the view as it is.
        Lead(ring.Position + 2 * ring.Forward);
        // A quarter turn off the ring's heading, so a view that turned to it again would be
        // noticed.
        var heading = view.Heading = ring.Angles.Y + 90;
        Lead(ring.Position);
        Assert.InRange(Maths.DeltaAngle(heading, view.Heading), -1, 1);

        // Leads by a pose from outside instead of by Put, and makes sure that the avatar is still
        // at that place a second later.
        void Lead(Vector3 place)
        {
            Own.movementController!.ControlNetworkCharacter(new()
            {
                Position = place, Angle = ring.Angles, MoveStatus = MoveStatus.Standing,
            });
            Advance(1);
            Assert.InRange(Vector3.Distance(Own.Node.Position, place), 0, 0.5f);
        }
    }

    /// <summary>From none of these places one could walk away.</summary>
    [Theory]
    [InlineData(0, 0.1f, 1)]
    [InlineData(19.8f, 0.1f, 4)]
    [InlineData(-7.4f, 0.1f, -7.4f)]
    [InlineData(0, 6.6f, -33)]
    [InlineData(21.7f, 0.8f, -19.45f)] // In the hill below the terrace.
    public void Nobody_is_led_by_the_hand_where_they_could_not_walk(float x, float y, float z)
    {
        Put(Own, Square, 0);
        // Both ways of being led are tried in turn, as ForwardOnly puts somebody at a place where
        // Moving may let them walk.
        foreach (var status in new[] { MoveStatus.Moving, MoveStatus.ForwardOnly })
        {
            Own.movementController!.ControlNetworkCharacter(new() { Position = new(x, y, z), MoveStatus = status });
            Advance(0.5);
            // The exact place does not matter, only that a way leads from it back to the square.
            Assert.True(NavMesh.Reach(Own.Node.Position, Square, 0.3f, out _), $"{Own.Node.Position}");
        }
    }

    [Fact]
    public void Nobody_is_lifted_by_the_hand()
    {
        Put(Own, Square, 0);
        var place = Square + new Vector3(0, 1.4f, 4.5f);
        // Each round aims 2 above wherever the avatar is by then. Small lifts would add up over
        // twenty rounds, so the height is checked after each.
        for (var i = 0; i < 20; i++, place = Own.Node.Position + 2 * Vector3.UnitY)
        {
            Own.movementController!.ControlNetworkCharacter(new() { Position = place, MoveStatus = MoveStatus.Moving });
            Advance(0.1);
            Assert.InRange(Own.Node.Position.Y, 0, 1.5f);
        }
    }

    [Fact]
    public void Who_comes_to_somebody_at_a_gate_stands_beside_them()
    {
        var gate = Open<DoorElementComponent>("garden_gate");
        // The first walk finds out where somebody alone ends up. The other one is then put on
        // exactly that spot for the second walk.
        WalkUp();

        // The server has not said yet that the other one takes part.
        var other = PutOther(Own.Node.Position, -90);
        WalkUp();
        // Beside the other one, but near enough to still be at the gate.
        Assert.InRange(Vector3.Distance(Own.Node.Position, other.Node.Position), 0.6f, 1.5f);

        void WalkUp()
        {
            Put(Own, new(-25, 0.03f, 6.4f), -90);
            gate.GetSeat(1)!.DidClickWayPointCallBack();
            Until(() => World.GetPlayer((ulong)Own.UserId)!.pathfindTarget == null);
        }
    }

    [Fact]
    public void Who_comes_to_a_clover_behind_somebody_takes_part_from_the_side_on_which_they_come()
    {
        var clover = Open<CollectionElementComponent>("clover");
        var (middle, place) = (clover.Node.Position, clover.GetSeat(1)!.targetPoint!.Position);
        // Points from the spot where one would normally stand through the clover and out on its
        // other side. Y is dropped so that a difference in height does not tilt it.
        var back = Vector3.Normalize((middle - place) with { Y = 0 });
        // All in one line: the own avatar at 5, the other at 2.5, then the clover, and its usual
        // spot behind that.
        PutOther(middle + 2.5f * back, 0);
        Put(Own, middle + 5 * back, 0);
        clover.GetSeat(1)!.DidClickWayPointCallBack();
        Until(() => World.GetPlayer((ulong)Own.UserId)!.pathfindTarget == null);
        // There may be no message box at all, which passes too. Only the message that no way leads
        // there is ruled out.
        Assert.NotEqual(Locale.GetText("TargetWalk/Template/noWay"), SceneObject.First<Messagebox>().OrNull()?.messageText.Text);
    }

    [Fact]
    public void Who_taps_a_seat_walks_there_sits_down_when_the_server_says_so_and_gets_up_when_it_is_free()
    {
        var bench = Open<NormalElementComponent>("bench_sea");
        var seat = (InteractionSeatController)bench.GetSeat(1)!;
        Put(Own, new(0, 0.03f, 7), 0);

        seat.DidClickWayPointCallBack();
        Until(() => World.GetPlayer((ulong)Own.UserId)!.pathfindTarget == null);
        Assert.InRange(Vector3.Distance(Own.Node.Position, seat.targetPoint!.Position), 0, 0.4f);
        // Arriving is not sitting. The seat takes the avatar only after the server has said so.
        Assert.Null(Of(Own).receiverController.OrNull());

        // The camera is behind its back, and somebody else sits beside it.
        var view = Director.CM_WorldCamHelper!.cmFreeLook;
        view.RecentersHeading = false;
        // The way from the own avatar to the other one, measured while both still stand.
        var beside = PutOther(bench.GetSeat(2)!.targetPoint!.Position).Node.Position - Own.Node.Position;
        // Nearly the same heading as the avatar, so the camera looks at its back from a little to
        // one side.
        view.Heading = Own.Node.Angles.Y - 30;
        Tell(bench, LumoNotification.NORMALINFOCHANGE, Taken);
        Advance(3);
        Assert.Same(seat, Of(Own).receiverController);
        Assert.True(Of(Own).IsStateSwitch);

        // Neither the backrest hides it now, nor the two each other, and there is room for both.
        Assert.InRange(Math.Abs(Maths.DeltaAngle(Own.Node.Angles.Y, view.Heading)), 100, 180);
        // How far the two are apart across the picture. Near 0 one would cover the other.
        Assert.InRange(Math.Abs(Vector3.Dot(beside, Camera.Main!.Node.Right)), 0.3f, 1);
        Assert.InRange(view.Rigs[1].AimScreen.X, 0.55f, 0.75f);

        // An empty list of seats is what makes the avatar get up.
        Tell(bench, LumoNotification.NORMALINFOCHANGE, Free);
        Advance(4);
        Assert.Null(Of(Own).receiverController.OrNull());
        Assert.False(Of(Own).IsStateSwitch);
        Assert.InRange(Own.Node.Position.Y, 0, 0.1f);
    }

    [Fact]
    public void Who_still_stands_at_a_machine_makes_room_for_the_next()
    {
        var machine = Open<NormalElementComponent>("drinks");
        var place = machine.GetSeat(1)!.targetPoint!.Position;
        Put(Own, place, 0);
        var next = PutOther(place);
        // The server gives the machine to the other one. The own avatar did nothing itself, yet
        // has to step aside.
        Tell(machine, LumoNotification.NORMALINFOCHANGE, new() { SeatInfo = { SeatOf((long)Neighbour) } });
        Advance(2);
        Assert.InRange(Vector3.Distance(Own.Node.Position, next.Node.Position), 0.6f, 1.2f);
    }

    [Fact]
    public void The_way_to_a_seat_leads_round_a_teleporter()
    {
        var bench = Open<NormalElementComponent>("bench_clock");
        Put(Own, new(10.9f, 3.23f, -24.7f), 0);
        bench.GetSeat(1)!.DidClickWayPointCallBack();
        Until(() => World.GetPlayer((ulong)Own.UserId)!.pathfindTarget == null);
        // Stepping on the teleporter would have carried the avatar elsewhere, so arriving here
        // shows that the way avoided it.
        Assert.InRange(Vector3.Distance(Own.Node.Position, bench.GetSeat(1)!.targetPoint!.Position), 0, 0.4f);
    }

    [Fact]
    public void A_bench_that_was_taken_away_and_has_come_back_can_be_sat_on()
    {
        var bench = Open<NormalElementComponent>("bench_sea");
        // It has the id and the key of the bench that is already there, so creating, removing and
        // creating it again concerns the same thing.
        var place = new MapElement
        {
            Id = bench.Id,
            ElementKey = "bench_sea",
            Type = MapElementType.NormalArea,
            IsStatic = true
        };
        Finish(Stage.CreatMapElement(place));
        Stage.DestoryMapElement(place.Id);
        Finish(Stage.CreatMapElement(place));
        Tell(bench, LumoNotification.NORMALINFOCHANGE, Taken);
        // The seat must be that of the same bench component as before, not of a copy.
        Until(() => Of(Own).receiverController == bench.GetSeat(1));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(90)]
    public void Who_boards_a_cable_car_is_carried_to_the_far_side_and_stands_on_firm_ground_there(float heading)
    {
        var (cable, car) = RideFromSideA(heading);
        Assert.True(Of(Own).IsRiding);

        // The camera looks along the cabin, not over its side.
        Assert.InRange(Vector3.Dot(Camera.Main!.Node.Position - car.Node.Position, car.Node.Right), -0.8f, 0.8f);
        // The seat is measured relative to the car. While both move, the difference may change by
        // no more than 0.01, which means the avatar is carried along.
        var seat = Own.Node.Position - car.Node.Position;
        Advance(1);
        Assert.InRange(Vector3.Distance(seat, Own.Node.Position - car.Node.Position), 0, 0.01f);

        // A seat that is seen on the way has to wait.
        Open<NormalElementComponent>("bench_light").GetSeat(1)!.DidClickWayPointCallBack();
        // With the 10 seconds from RideFromSideA and the one above this makes 20.5 seconds of
        // riding, the same as on the way back.
        Advance(9.5);
        // Side B together with free seats is what lets the rider get off.
        Tell(cable, LumoNotification.CABLEINFOCHANGE, At(ElementViewStatus.CableSideB, Free));
        Advance(5);
        Assert.False(Of(Own).IsRiding);
        Assert.False(Of(Own).IsStateSwitch);
        // The ground on the far side is about 0.8 high. On side A it is at 0, as the end of the
        // test shows.
        Assert.InRange(Own.Node.Position.Y, 0.8f, 0.84f);

        // It takes them back.
        car.DidClickWayPointCallBack();
        // The tap during the ride was put off, but now that it is over the car is accepted as a
        // target at once.
        Assert.NotNull(World.GetPlayer((ulong)Own.UserId)!.pathfindTarget);
        Until(() => World.GetPlayer((ulong)Own.UserId)!.pathfindTarget == null);
        Tell(cable, LumoNotification.CABLEINFOCHANGE, At(ElementViewStatus.CableSideB, Taken));
        Advance(4);
        Tell(cable, LumoNotification.CABLEINFOCHANGE, At(ElementViewStatus.CableRunningB2A, Taken));
        // As long as the way out, so the car has time to arrive before the server names side A.
        Advance(20.5);
        Tell(cable, LumoNotification.CABLEINFOCHANGE, At(ElementViewStatus.CableSideA, Free));
        Advance(5);
        Assert.False(Of(Own).IsStateSwitch);
        Assert.InRange(Own.Node.Position.Y, 0, 0.1f);
    }

    [Fact]
    public void Who_hears_only_after_a_lost_link_that_the_ride_is_over_stands_ashore_when_the_cabin_is_there()
    {
        var (cable, car) = RideFromSideA();
        World.ClearWolrdData();
        // The world data is gone by now, so this takes the avatar out of its seat at once, as
        // after a lost link.
        Of(Own).UpdateSelfInteraction(immediate: true);
        World.RebuildPlayers([new() { Id = (ulong)Own.UserId }]);
        // The server is ahead of the picture: it already names side B, while the cabin here is
        // only 10 seconds into its way.
        Tell(cable, LumoNotification.CABLEINFOCHANGE, At(ElementViewStatus.CableSideB, Free));
        Of(Own).Refresh();
        // Time enough for the rest of the ride, of which about half was left, and for getting off.
        Advance(15);
        Assert.InRange(Vector3.Distance(Own.Node.Position, car.landings[1].Position), 0, 0.1f);
        Assert.False(Of(Own).IsStateSwitch);
    }

    [Fact]
    public void Who_goes_home_from_a_cabin_is_not_put_ashore_there()
    {
        var cable = Open<CableElementComponent>("cable");
        Tell(cable, LumoNotification.CABLEINFOCHANGE, At(ElementViewStatus.CableSideA, Taken));
        // Waits until the avatar really sits. Otherwise there would be no cabin to go home from.
        Until(() => Of(Own).receiverController);
        World.ClearWolrdData();
        Own.movementController!.UsePhysics = false;
        CharacterManager.Instance.ResetSelf();
        Advance(1);
        // The distance from the origin. Being put ashore late would move the avatar far away from
        // it.
        Assert.InRange(Own.Node.Position.Length(), 0, 0.5f);
    }

    [Fact]
    public void Who_is_told_to_sit_in_a_cable_car_before_the_avatar_is_there_is_carried_too()
    {
        var cable = Open<CableElementComponent>("cable");
        var car = cable.InChildren<InteractionCableController>(inactive: true)!;
        RoomElementInfo seats = new() { SeatInfo = { SeatOf((long)Neighbour) } };
        // The seat is given before the other avatar exists, so nobody can take it yet.
        Tell(cable, LumoNotification.CABLEINFOCHANGE, At(ElementViewStatus.CableSideA, seats));
        var other = PutOther(car.Node.Find("CableSideA1")!.Find("targetPoint")!.Position);
        // Makes the new avatar catch up with the seat that the world already holds for it.
        CharacterManager.Instance.RegisterUpdateCharacter(other);
        Advance(4);
        Tell(cable, LumoNotification.CABLEINFOCHANGE, At(ElementViewStatus.CableRunningA2B, seats));
        Advance(10);
        var seat = other.Node.Position - car.Node.Position;
        Advance(1);
        // The same measure as for the own avatar: its place relative to the car must not change.
        Assert.InRange(Vector3.Distance(seat, other.Node.Position - car.Node.Position), 0, 0.01f);
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(4, false)]
    [InlineData(2, true)]
    [InlineData(4, true)]
    public void Who_sits_in_a_circle_sees_who_sits_beside_and_opposite(uint beside, bool joins)
    {
        var circle = Open<ChatElementComponent>("talk");
        var seat = circle.GetSeat(1)!.targetPoint!;
        Put(Own, seat.Position, seat.Angles.Y);

        // Somebody on the other side only stands there.
        var passer = TestAvatars.Put((long)Neighbour + 1, TestAvatars.Outfit(TestAvatars.Starters[1]));
        // Seats 2 and 4 lie on either side of seat 1, and 6 minus one gives the other: 6 - 2 = 4
        // and 6 - 4 = 2.
        Put(passer, circle.GetSeat(6 - beside)!.targetPoint!.Position, 0);
        var next = PutOther(circle.GetSeat(beside)!.targetPoint!.Position);
        Director.CM_WorldCamHelper!.cmFreeLook.RecentersHeading = false;
        // Either the own avatar has been sitting alone for a while when the other joins, or both
        // are told in a single notice.
        if (joins)
        {
            Tell(circle, LumoNotification.CHATINFOCHANGE, Taken);
            Advance(3);
        }

        // One reading is kept and added to, since another reading of Taken would give a new list
        // without the neighbour.
        var both = Taken;
        both.SeatInfo.Add(new RoomElementSeatInfo { SeatId = beside, UserId = Neighbour });
        Tell(circle, LumoNotification.CHATINFOCHANGE, both);
        Advance(3);
        // Across the picture 0 is the left edge and 1 the right, so the neighbour must be inside
        // with a little room. The same goes for seat 3 opposite, though nobody sits there.
        Assert.InRange(AcrossPicture(next.Node), 0.05f, 0.95f);
        Assert.InRange(AcrossPicture(circle.GetSeat(3)!.targetPoint!), 0.05f, 0.95f);

        // On the other side somebody sits down, too.
        var place = passer.Node.Position;
        // This user is not among the players from the constructor, so the world has to learn of
        // them before a seat names them.
        World.UpdatePlayer(
            new PlayerInfo { Id = Neighbour + 1, Location = { place.X, place.Y, place.Z } }, PlayerUpdateType.add);
        both.SeatInfo.Add(new RoomElementSeatInfo { SeatId = 6 - beside, UserId = Neighbour + 1 });
        Tell(circle, LumoNotification.CHATINFOCHANGE, both);
        Advance(4);
        // With three people seated, all four seats must fit, though they may come a little closer
        // to the edges.
        for (var number = 1u; number <= 4; number++)
            Assert.InRange(AcrossPicture(circle.GetSeat(number)!.targetPoint!), 0.03f, 0.97f);

        static float AcrossPicture(Node node) => Camera.Main!.ToViewport(node.Position).X;
    }

    [Fact]
    public void Who_sits_in_a_circle_goes_on_hearing_it_after_a_lost_link()
    {
        var circle = Open<ChatElementComponent>("talk");
        Put(Own, circle.GetSeat(1)!.Node.Position, 0);
        Tell(circle, LumoNotification.CHATINFOCHANGE, Taken);
        Until(() => Of(Own).receiverController == circle.GetSeat(1));
        Assert.Equal(circle.Id, CharacterBubbleManager.Instance.ChatPointID);

        // As after a lost link: the data goes, the avatar leaves its seat, the players are built
        // anew, and only then is the same seat told again.
        World.ClearWolrdData();
        Of(Own).UpdateSelfInteraction(immediate: true);
        World.RebuildPlayers([new() { Id = (ulong)Own.UserId }]);
        Tell(circle, LumoNotification.CHATINFOCHANGE, Taken);
        Of(Own).Refresh();
        Until(() => Of(Own).receiverController == circle.GetSeat(1));
        // Sitting down again is not enough. The circle whose talk is heard must be set again, too.
        Assert.Equal(circle.Id, CharacterBubbleManager.Instance.ChatPointID);
    }

    [Fact]
    public void The_name_above_a_portal_reads_from_both_sides()
    {
        const float Distance = 6;
        var portal = Open<PortalElementComponent>("to_harbour");
        var sign = portal.iconText.Node;
        // The place below the sign at walking height, and the direction in which the sign is
        // turned at first.
        var (place, turn) = (sign.Position with { Y = Square.Y }, sign.Angles.Y);
        // First one side, then the other, then the first again, so a sign that turns only once is
        // caught.
        foreach (var heading in (float[])[turn, turn + 180, turn])
        {
            var ahead = Vector3.Transform(Vector3.UnitZ, Maths.FromAngles(new(0, heading, 0)));
            // 6 before the sign and facing it, so that it is in the picture from either side.
            Put(Own, place - ahead * Distance, heading);
            // The sign's own left end must also be further left on the screen. Seen from behind
            // without turning, it would be the other way round and the name mirrored.
            Assert.True(OnScreen(sign.Position - sign.Right) < OnScreen(sign.Position + sign.Right), $"{heading}");
        }

        static float OnScreen(Vector3 place) => Camera.Main!.ToScreen(place).X;
    }

    (CableElementComponent Cable, InteractionCableController Car) RideFromSideA(float heading = 0)
    {
        // Returns with the avatar seated and the car 10 seconds under way, so whatever a test does
        // next happens in the middle of the ride.
        var cable = Open<CableElementComponent>("cable");
        var car = cable.InChildren<InteractionCableController>(inactive: true)!;
        Put(Own, car.Node.Find("CableSideA1")!.Find("targetPoint")!.Position, heading);
        Tell(cable, LumoNotification.CABLEINFOCHANGE, At(ElementViewStatus.CableSideA, Taken));
        Advance(4);
        Tell(cable, LumoNotification.CABLEINFOCHANGE, At(ElementViewStatus.CableRunningA2B, Taken));
        Advance(10);
        return (cable, car);
    }

    static RoomElementInfo At(ElementViewStatus status, RoomElementInfo seats)
    {
        // Works on a copy, so the seats that were passed can be used again for the next state, and
        // Tell writes its id into the copy.
        var info = seats.Clone();
        info.RoomCableInfo = new() { ViewStatus = status };
        return info;
    }

    /// <summary>
    /// The first place of the first seat, which for the cable car needs a sub-seat as well.
    /// </summary>
    static RoomElementSeatInfo SeatOf(long user) => new() { SeatId = 1, SubSeatId = 1, UserId = (ulong)user };
}
