/*
 * Checks that the signs over seats show up complete, can be tapped in motion and keep still near a
 * speaking face. The tap test repeats one round many times: move, place the sign in view, find its
 * button on the screen, touch that spot while everything goes on moving, and see whether the seat
 * became the walking target. Misses are gathered with their details and judged at the end, so one
 * run shows all of them.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.Character;
using Lumo.Interaction;
using Lumo.World;
using Lumo.World.Element;

namespace Lumo.Client.Tests;

/// <summary>The signs over things, tapped by a finger that rests while the own avatar or the camera goes on.</summary>
public class SignTests : PlaceTest
{
    const int Taps = 50;
    const float HeldSeconds = 0.1f;

    /// <summary>Sooner it might be a double click.</summary>
    const float Pause = 0.5f;

    /// <summary>Metres before the avatar, where a sign shows.</summary>
    const float Ahead = 6;

    readonly OwnSteering _stick = new();

    [Fact]
    public void A_sign_tells_of_its_thing_from_its_first_frame_on()
    {
        var sign = Open<NormalElementComponent>("bench_sea").GetSeat(1)!.wiTrackIconController!;
        // Removes what is drawn of the sign, so that the single frame after it has to build it
        // anew, with the right icon and the text hidden.
        sign.DestoryCanvasUI();
        Loop.Step(0.02f);
        var shown = SceneObject.Find(sign.MarkName)!.InChildren<LumoSpriteController>()!;
        Assert.Equal((sign.trackIcon, false), (shown.icon.Sprite, shown.info.Object.Active));
    }

    [Theory]
    [InlineData("walks", 60)]
    [InlineData("walks", 10)]
    [InlineData("runs", 60)]
    [InlineData("runs", 10)]
    [InlineData("turns the camera", 60)]
    [InlineData("turns the camera", 10)]
    [InlineData("rides", 60)]
    [InlineData("rides", 10)]
    public void Every_tap_on_a_sign_counts(string what, int framesPerSecond)
    {
        if (what == "rides") Ride();
        var seat = Open<NormalElementComponent>("bench_sea").GetSeat(1)!;
        seat.OpenWayPoint(true, true);
        // A fixed seed gives the same places in each run, so a lost tap can be repeated.
        var (sign, random) = (seat.wiTrackIconController!, new Random(1));
        var view = Director.CM_WorldCamHelper!.cmFreeLook;
        view.RecentersHeading = false;
        List<string> lost = [];
        for (var tap = 0; tap < Taps; tap++)
        {
            // A rider has to stay in the cabin. Everybody else starts again from the square with a
            // new heading.
            if (what != "rides") Put(Own, Square, random.Next(360));
            _stick.Press();
            Go(Pause);

            // Anywhere in sight, also at the very edge.
            var camera = Camera.Main!.Node;
            // 1 up, 6 ahead along the level direction of the camera, and between -1 and 1 to its
            // side: a random 0.75 gives 0.5 to the right.
            sign.Node.Position = Own.Node.Position + Vector3.UnitY
                + Ahead * Vector3.Normalize(camera.Forward with { Y = 0 }) + (random.NextSingle() - 0.5f) * 2 * camera.Right;
            // One frame for the button to follow the sign to its new place.
            Go(1f / framesPerSecond);
            var button = SceneObject.Find(sign.MarkName)!.InChildren<Button>()!;
            var place = button.Rect.PointToWorld(new(button.Rect.Area.Center, 0)).AsVector2();
            // A button outside the screen or shrunk to nothing cannot be tapped, which counts as
            // lost as well.
            if (!new RectF(0, 0, Screen.Width, Screen.Height).Contains(place) || button.Node.Parent!.LocalScale == default)
            {
                lost.Add($"{tap}: {place} {sign.OnScreen} {button.Node.Parent!.LocalScale} {sign.Node.Position} {Own.Node.Position} {Camera.Main!.Node.Position}");
                continue;
            }

            Input.Feed(TouchPhase.Began, place);
            // The finger rests on its spot while the sign may drift away under it: for six frames
            // at 60 per second, for one at 10.
            Go(HeldSeconds);
            Input.Feed(TouchPhase.Ended, place);
            Go(2f / framesPerSecond);
            if (World.GetPlayer((ulong)Own.UserId)!.pathfindTarget != seat) lost.Add($"{tap}: {place}");
            // Clears the target, or the next tap would seem to count even when it missed.
            World.SetPathFind(null, null);
            _stick.Release();
        }

        Assert.Empty(lost);

        void Go(float seconds)
        {
            var frame = 1f / framesPerSecond;
            // Stopping at half a frame absorbs rounding. 0.1 seconds at 10 frames per second is
            // one step, never a second one for a tiny rest.
            for (var left = seconds; left > frame / 2; left -= frame)
            {
                // 90 degrees per second, whatever the frame rate.
                if (what == "turns the camera") view.Heading += 90 * frame;
                else _stick.Push(new(what == "runs" ? 1 : 0.5f, 0));
                Loop.Step(frame);
            }
        }
    }

    [Fact]
    public void A_sign_does_not_hop_beside_a_face_that_sways()
    {
        const float Step = 0.02f, Sway = 0.01f, MostPixels = 40;
        var seat = Open<NormalElementComponent>("bench_sea").GetSeat(1)!;
        seat.OpenWayPoint(true, true);
        CharacterBubbleManager.Instance.Speak(Own.UserId, "Hello");
        var (sign, head) = (seat.wiTrackIconController!, Own.HeadTopPoint!);
        Director.CM_WorldCamHelper!.cmFreeLook.RecentersHeading = false;
        Director.CM_WorldCamHelper.SetCameraAngle(180);
        Advance(1);
        List<string> hops = [];

        // From below the face into it.
        for (var height = 0.8f; height < 1.1f; height += Step)
        {
            sign.Node.Position = Own.Node.Position + new Vector3(0, height, -2);
            Advance(1);
            List<float> places = [];
            for (var turn = 0; turn < 4; turn++)
            {
                // Up and down by turns, so the head is back where it was after every second step.
                head.LocalPosition += (turn % 2 == 0 ? 1 : -1) * new Vector3(Sway);
                Advance(0.5);
                // Four places per height are compared one by one with the next. A rise is allowed,
                // but a fall of more than 40 means that the sign came back after it had left.
                places.Add(SceneObject.Find(sign.MarkName)!.Rect.LocalPosition.Y);
            }

            // It may leave the face once, and stays away then.
            if (places.Zip(places.Skip(1)).Any(pair => pair.Second < pair.First - MostPixels))
                hops.Add($"{height}: {string.Join(' ', places)}");
        }

        Assert.Empty(hops);
    }

    void Ride()
    {
        var cable = Open<CableElementComponent>("cable");
        var car = cable.InChildren<InteractionCableController>(inactive: true)!;
        var seats = new RoomElementInfo { SeatInfo = { new RoomElementSeatInfo { SeatId = 1, SubSeatId = 1, UserId = (ulong)Own.UserId } } };
        Put(Own, car.Node.Find("CableSideA1")!.Find("targetPoint")!.Position, 0);
        // The order matters: the rider is seated while the car waits at side A, and only then does
        // it set off.
        foreach (var status in new[] { ElementViewStatus.CableSideA, ElementViewStatus.CableRunningA2B })
        {
            var info = seats.Clone();
            info.RoomCableInfo = new() { ViewStatus = status };
            Tell(cable, LumoNotification.CABLEINFOCHANGE, info);
            Advance(4);
        }
    }
}
