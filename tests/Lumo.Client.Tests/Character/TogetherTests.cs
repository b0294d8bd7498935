/*
 * Plays motions shared by the own avatar and a neighbour and measures the outcome on bones,
 * positions, clips and marks. The test stands in for the server: it puts an action into World with
 * UpdateAction, has the avatars take it up with Refresh, and lets time pass with Advance. Pair
 * motions start through HighFive, which also puts the neighbour in place, while walks hand in hand
 * go through StatefulMultiManager, where a team is created by its leader before the other joins.
 * Motion assets are loaded before an action names them, so the short waits that follow are not
 * spent on loading.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.Item;
using Com.Orvin.Protobuf.World.Action;
using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Interaction;

namespace Lumo.Client.Tests;

/// <summary>What two avatars do with each other, with the server's part played by the test.</summary>
public class TogetherTests : PlaceTest
{
    /// <summary>Metres between the wrists of two hands that touch.</summary>
    const float Touching = 0.2f;

    [Fact]
    public void Two_who_high_five_meet_with_their_hands_and_are_free_afterwards()
    {
        // Sixty steps of 1/20 s cover three seconds. The hands meet only briefly, so the smallest
        // gap of all steps is kept instead of the last one. The picture is checked at i == 40,
        // about two seconds in, while the motion is still to be seen.
        var view = CameraDirector.Instance.CM_WorldCamHelper!.cmFreeLook;
        view.RecentersHeading = false;
        var other = HighFive(senderId: (ulong)Own.UserId, guestId: Neighbour);
        var nearest = float.MaxValue;
        for (var i = 0; i < 60; i++)
        {
            Advance(1 / 20d);
            nearest = Math.Min(nearest, Gap(Own, "R", other, "R"));
            if (i == 40) BothAreInPicture();
        }

        Assert.InRange(nearest, 0, Touching);

        // From behind its back the own avatar would hide the other one.
        Assert.InRange(Maths.DeltaAngle(Own.Node.Angles.Y, view.Heading), 84, 90);
        // With the three seconds above this makes five, by which time neither may still be held in
        // the state of the motion.
        Advance(2);
        Assert.False(Of(Own).IsStateSwitch || Of(other).IsStateSwitch);
        BothAreInPicture();

        void BothAreInPicture() =>
            Assert.All([Own, other], one => Assert.InRange(Camera.Main!.ToViewport(one.Node.Position).X, 0.2f, 0.8f));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_walks_off_in_the_middle_is_free_at_once_and_so_is_the_other(bool sends)
    {
        var own = (ulong)Own.UserId;
        // The own avatar walks off in both cases. The flag only swaps who offered and who
        // accepted, as either role has to be able to break off.
        var other = HighFive(sends ? own : Neighbour, sends ? Neighbour : own);
        Advance(0.5);
        // Without this check the last one would also pass if the motion had never begun.
        Assert.True(Of(Own).ActsWithOther && Of(other).ActsWithOther);

        var stick = new OwnSteering();
        stick.Press();
        stick.Push(new(1, 0));
        Advance(0.5);
        Assert.InRange(Vector3.Distance(Own.Node.Position, Square), 0.5f, 3);
        // The action is still in World here, as the test never removes it. Walking alone has to
        // free both.
        Assert.False(Of(Own).ActsWithOther || Of(other).ActsWithOther);
        stick.Release();
    }

    /// <summary>Clips carry short people less far, who would else reach and bend for each other.</summary>
    [Theory]
    [InlineData(0, 0.66f)]
    [InlineData(5, 0.81f)]
    public void A_guest_is_to_stand_nearer_when_both_are_short(int figure, float metres)
    {
        // Only an offer is made, so the place for the guest is still marked by targetPoint.
        // HighFive puts the neighbour 0.8 m away whatever the figure, so the expected 0.66 or 0.81
        // cannot come from where it stands.
        HighFive((ulong)Own.UserId, Neighbour, ActionStatus.BeginWaitAccept, figure);
        Advance(0.1);
        Assert.Equal(metres, Of(Own).targetPoint!.LocalPosition.Z, 0.02f);
    }

    [Fact]
    public void Who_offers_something_on_the_way_is_seen_where_they_have_stopped()
    {
        // Here the neighbour offers and the own avatar is the guest, so it is the sender whose
        // position arrives from the network.
        var other = HighFive(Neighbour, (ulong)Own.UserId, ActionStatus.BeginWaitAccept);
        Advance(0.3);
        Stop(Square + new Vector3(2, 0, 0.8f), 90);
        Advance(2.5);
        IsThere(Square + new Vector3(2, 0, 0.8f), 90);

        // Also when the offer ends meanwhile.
        Stop(Square + new Vector3(0, 0, 0.8f), -90);
        // A tenth of a second is too short for the two metres back, so the offer ends while the
        // neighbour is still on its way. The 5 below is the event that HighFive started.
        Advance(0.1);
        World.RemoveAction(5);
        Advance(2.5);
        IsThere(Square + new Vector3(0, 0, 0.8f), -90);

        void Stop(Vector3 place, float heading) => other.movementController!.ControlNetworkCharacter(new()
        {
            Position = place, Angle = new(0, heading, 0), MoveStatus = MoveStatus.Standing,
        });

        void IsThere(Vector3 place, float heading)
        {
            Assert.InRange(Vector3.Distance(place, other.Node.Position), 0, 0.1f);
            // Angles are compared round the circle: -90 and 270 are one heading, yet their plain
            // difference of 360 would fail.
            Assert.InRange(Math.Abs(Maths.DeltaAngle(heading, other.Node.Angles.Y)), 0, 5);
        }
    }

    [Fact]
    public void An_action_without_a_motion_holds_nobody_up()
    {
        // There is no ActionItem and so no clip to play. The avatar has to get through the refresh
        // and the next frames with a log entry only.
        World.UpdateAction(new() { EventId = 5, Status = ActionStatus.BeginPlay, SenderId = (ulong)Own.UserId }, 1);
        Of(Own).Refresh();
        Advance(0.1);
        ExpectLogged("came without its motion");
    }

    [Fact]
    public void Who_dances_goes_on_with_what_is_chosen_next()
    {
        // The first event stays in World while the second begins, so the avatar has to change from
        // one running dance to the other without a stop between.
        foreach (var (eventId, name) in new[] { (5ul, "dance_disco"), (6ul, "dance_party") })
        {
            Finish(AssetManager.Instance.LoadAssetAsync<InteractionAssetData>(name, AssetLoadMode.Silent));
            World.UpdateAction(new()
            {
                EventId = eventId, Status = ActionStatus.BeginPlay, SenderId = (ulong)Own.UserId,
                ActionItem = Motion(name, ActionTypeEnum.Single),
            }, 1);
            Of(Own).Refresh();
            Advance(0.5);
            var clips = Own.animationController!.overrideController!;
            // The override controller is asked by the name of the slot and answers with the clip
            // now in it, which shows which dance is really played.
            Assert.StartsWith(name, clips[$"{PlayAnimConditionType.singleplayer_interactive_loop_action}"]!.Name);
        }
    }

    [Fact]
    public void Who_offers_something_else_holds_out_the_hands_for_that()
    {
        HighFive((ulong)Own.UserId, Neighbour, ActionStatus.BeginWaitAccept);
        Advance(0.5);
        Finish(AssetManager.Instance.LoadAssetAsync<InteractionAssetData>("pair_hug", AssetLoadMode.Silent));
        // Event 5, the high five, is not removed. The newer offer has to replace its intro clip
        // while the first is still open.
        World.UpdateAction(new()
        {
            EventId = 6, Status = ActionStatus.BeginWaitAccept, SenderId = (ulong)Own.UserId, DestId = Neighbour,
            ActionItem = Motion("pair_hug", ActionTypeEnum.Multi),
        }, 1);
        Of(Own).Refresh();
        Advance(0.5);
        var clips = Own.animationController!.overrideController!;
        Assert.StartsWith("pair_hug", clips[$"{PlayAnimConditionType.multiplayer_interactive_action_intro}"]!.Name);
    }

    [Fact]
    public void Who_is_led_by_the_hand_follows_without_letting_go()
    {
        // The neighbour starts 0.3 m aside and 0.8 m behind, about 0.85 m away. The 1.5 s after
        // joining let the hands meet, since the loop demands contact from its first step on.
        var other = PutOther(Own.Node.Position - new Vector3(0.3f, 0, 0.8f), figure: 3);
        var teams = StatefulMultiManager.Instance;
        teams.CreateWorldTeam(3, Own.UserId, new() { Id = 7, ActionType = ActionTypeEnum.StatefulMulti });
        teams.JoinWorldTeam(3, (long)Neighbour);
        Advance(1.5);

        var stick = new OwnSteering();
        stick.Press();
        // Two seconds of walking, with the grip measured after each step, so that even a short
        // slip fails.
        for (var i = 0; i < 60; i++)
        {
            stick.Push(new(0, 0.6f));
            Advance(1 / 30d);
            Assert.InRange(Gap(Own, "L", other, "R"), 0, Touching);
        }

        // Held hands hang.
        Assert.InRange(Own.assetController!.bodyBoneMap["Joint_L_UpperArm"].Position.Y - Hand(Own, "L").Y, 0.1f, 0.4f);
        stick.Release();
        Assert.InRange(Vector3.Distance(Own.Node.Position, other.Node.Position), 0.5f, 1.2f);
        // More than three metres of way prove that the grip was tested on a moving pair.
        Assert.True(Own.Node.Position.Z > Square.Z + 3);

        // Neither points past the other.
        Advance(1);
        Assert.InRange(Vector3.Distance(Knuckle(Own, "L"), Knuckle(other, "R")), 0, 0.08f);

        static Vector3 Knuckle(LumoCharaCon avatar, string side) =>
            avatar.assetController!.bodyBoneMap[$"Joint_{side}_MiddleProximal"].Position;
    }

    [Fact]
    public void Who_is_led_by_the_hand_comes_round_the_bench_before_which_the_leader_stands()
    {
        // The leader stands at Z 13.6 and the follower at 12.2, with the bench between them, so
        // the straight way is barred.
        Put(Own, new(0, 0.03f, 13.6f), 180);
        var other = PutOther(new(0, 0.03f, 12.2f));
        var teams = StatefulMultiManager.Instance;
        teams.CreateWorldTeam(3, Own.UserId, new() { Id = 7, ActionType = ActionTypeEnum.StatefulMulti });
        teams.JoinWorldTeam(3, (long)Neighbour);
        Advance(5);
        Assert.InRange(Vector3.Distance(Own.Node.Position, other.Node.Position), 0.4f, 0.9f);
        // Distance alone is not enough: at Z 12.7 the follower would be 0.9 m away and still on
        // the wrong side.
        Assert.True(other.Node.Position.Z > 13.2f, $"{other.Node.Position}");
    }

    [Fact]
    public void Who_is_led_and_pushes_the_stick_is_shown_how_to_let_go()
    {
        PutOther(Own.Node.Position + Vector3.UnitZ);
        var teams = StatefulMultiManager.Instance;
        // The neighbour creates the team and so leads. The own avatar only joins.
        teams.CreateWorldTeam(3, (long)Neighbour, new() { Id = 7, ActionType = ActionTypeEnum.StatefulMulti });
        teams.JoinWorldTeam(3, Own.UserId);
        Advance(1);
        var stick = new OwnSteering();
        stick.Press();
        stick.Push(new(0, 1));
        Advance(1);
        var mark = SceneObject.Find(Of(Own).wiTrackIconController!.MarkName);
        // If no mark is found, the chain gives null, and null > 0.5f is false, so the test fails
        // here instead of throwing.
        Assert.True(mark.OrNull()?.InChildren<UiGroup>()!.Node.LocalScale.X > 0.5f);

        // It stays when a motion of the leader ends, or an offer to who would take the user's other hand.
        Finish(AssetManager.Instance.LoadAssetAsync<InteractionAssetData>("act_wave", AssetLoadMode.Silent));
        Do(ActionStatus.BeginPlay, Motion("act_wave", ActionTypeEnum.Single));
        Do(ActionStatus.BeginWaitAccept, Motion("hold_hand", ActionTypeEnum.StatefulMulti));
        Advance(4);
        Assert.False(mark);

        // There is nobody to let go of when the leader has.
        stick.Push(new(0, 1));
        Advance(1);
        mark = SceneObject.Find(Of(Own).wiTrackIconController!.MarkName);
        Assert.True(mark);
        // The mark is now about a second old. The first one was still there after three, so its
        // disappearance within half a second comes from the leader leaving and not from time
        // running out.
        teams.LeaveWorldTeam(3, (long)Neighbour);
        Advance(0.5);
        Assert.False(mark);

        // Lets an action of the leader begin and end, with a Refresh after each change, and checks
        // that the mark has outlived both.
        void Do(ActionStatus status, ActionItemSimplePb motion)
        {
            World.UpdateAction(new() { EventId = 5, Status = status, SenderId = Neighbour, TeamId = 3, ActionItem = motion }, 1);
            Of(Own).Refresh();
            Advance(0.5);
            World.RemoveAction(5);
            Of(Own).Refresh();
            Advance(0.5);
            Assert.True(mark);
        }
    }

    /// <summary>Both are at it from now on, or the sender waits for the guest.</summary>
    LumoCharaCon HighFive(
        ulong senderId, ulong guestId, ActionStatus status = ActionStatus.BeginPlay, int figure = 5)
    {
        // The neighbour is put 0.8 m in front and turned by 180 degrees to face the own avatar.
        // Both are refreshed, as each takes up the action for itself. Events are numbered 5, which
        // callers rely on when they remove or replace one.
        Finish(AssetManager.Instance.LoadAssetAsync<InteractionAssetData>("pair_five", AssetLoadMode.Silent));
        var other = PutOther(Own.Node.Position + Vector3.UnitZ * 0.8f, 180, figure);
        World.UpdateAction(new()
        {
            EventId = 5, Status = status, SenderId = senderId, DestId = guestId,
            ActionItem = Motion("pair_five", ActionTypeEnum.Multi),
        }, 1);
        Of(Own).Refresh();
        Of(other).Refresh();
        return other;
    }

    static ActionItemSimplePb Motion(string name, ActionTypeEnum type) => new()
    {
        Id = 7, ActionType = type,
        AmdList = { new AssetMetaDataPb { Id = 1, AssetName = name, BodyType = 3, LoadingType = 1 } },
    };

    static float Gap(LumoCharaCon one, string hand, LumoCharaCon other, string otherHand) =>
        Vector3.Distance(Hand(one, hand), Hand(other, otherHand));

    static Vector3 Hand(LumoCharaCon avatar, string side) =>
        avatar.assetController!.bodyBoneMap[$"Joint_{side}_Hand"].Position;
}
