/*
 * Checks how an avatar plays motions, clip combinations, timelines and the hand contact of pair
 * motions. Motions are asked for by asset name and loaded first, so the tests watch both the state
 * of the animator, through State, and the loaded assets, through Held. A motion that is replaced,
 * ended or overtaken has to give its assets back. Cell and Combination are small sources of clips
 * whose entries last half a second each.
 */
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Interaction;

namespace Lumo.Client.Tests;

public class MotionTests : WardrobeTest
{
    const string Wave = "act_wave", Clap = "act_clap", HighFive = "pair_five";

    readonly LumoCharaCon _avatar;

    public MotionTests() => _avatar = TestAvatars.Put();

    CharacterAnimationController Animation => _avatar.animationController!;

    [Fact]
    public void A_motion_plays_in_place_of_standing_until_another_one_or_the_default_is_asked_for()
    {
        var before = Held;
        Assert.True(Finish(Animation.SetAnimation(Wave, silent: true)));
        Advance(1);
        Assert.Equal(("Motion", Wave), (State(), Animation.CurrentAnimationAssetName));
        Assert.InRange(Animation.animator.StateTime(), 0.2f, 0.5f);

        // Who walks and stops begins anew; the same motion again is not loaded again.
        Animation.CharacterMove(1);
        Animation.CharacterMove(0);
        Assert.Equal(0, Animation.animator.StateTime());
        Advance(0.5);
        // Counted after the first load, so the request that follows must not add to it, though the
        // motion starts again from its beginning.
        var loads = Requests(PathOf(Wave));
        Assert.True(Finish(Animation.SetAnimation(Wave, silent: true)));
        Assert.Equal((loads, true), (Requests(PathOf(Wave)), Animation.animator.StateTime() < 0.05f));

        // A motion that can't be loaded must leave the present one playing.
        Assert.False(Finish(Animation.SetAnimation("no_such_motion", silent: true)));
        Assert.Equal(Wave, Animation.CurrentAnimationAssetName);
        Assert.True(Finish(Animation.SetAnimation(Clap, silent: true)));
        // Compares only the beginning of the names, because the clips of a motion may have a
        // suffix.
        Assert.DoesNotContain(Held, held => held.StartsWith(Wave));

        Animation.ReturnDefault(withSequence: true);
        Frames();
        Assert.True(Animation.IsDefaultAnimation);
        Assert.Equal(before, Held);
    }

    /// <summary>Else it would take over when it comes, and go on at home.</summary>
    [Fact]
    public void A_motion_that_still_loads_gives_way_to_what_is_asked_for_next()
    {
        // Left unfinished, so that the next request overtakes it. Its result has to be false even
        // if its own download succeeds.
        var late = Animation.SetAnimation(Wave, silent: true);
        Assert.True(Finish(Animation.SetAnimation(Clap, silent: true)));
        Assert.False(Finish(late));
        // Takes away the clap, so that the name has to be null after each round below.
        Animation.ResetAll();
        // Each of these three ways back to standing has to call off a load that is still under
        // way.
        foreach (var stand in (Action[])[Animation.ResetAll, Animation.EndChosenMotion, () => Animation.ReturnDefault(true)])
        {
            late = Animation.SetAnimation(Wave, silent: true);
            stand();
            Assert.False(Finish(late));
            Assert.Null(Animation.CurrentAnimationAssetName);
        }
    }

    [Fact]
    public void A_motion_that_has_ended_can_follow_a_combination()
    {
        // Played only once, the motion ends by itself, and Until waits for that.
        Animation.SetLoopState(once: true);
        Assert.True(Finish(Animation.SetAnimation(Wave, silent: true)));
        Until(() => Animation.IsDefaultAnimation);
        // The ended motion's clip is still at hand and serves as the only entry of the
        // combination. The request after it has to leave the cropped mode again.
        Animation.InitCropClipData(new Combination([Animation.CurrentMotion!]));
        Assert.True(Finish(Animation.SetAnimation(Wave, silent: true)));
        Frames();
        Assert.Equal(("Motion", false), (State(), Animation.IsAnimationCrop));
    }

    /// <summary>Somebody else has the same skeleton, which therefore stays loaded.</summary>
    [Fact]
    public void An_avatar_that_is_built_anew_during_a_motion_stands()
    {
        TestAvatars.Put(2);
        Assert.True(Finish(Animation.SetAnimation(Wave, silent: true)));
        Advance(1);
        Assert.True(Finish(_avatar.assetController!.LoadCharacterConfig(TestAvatars.Outfit(), AssetLoadMode.Silent)));
        Frames();
        Assert.Equal("StationaryMovement", State());
    }

    /// <summary>Without its clip the arms would stretch out to both sides.</summary>
    [Fact]
    public void Who_comes_into_a_world_stands_also_when_the_chosen_motion_has_been_given_back()
    {
        Assert.True(Finish(Animation.SetAnimation(Wave, silent: true)));
        // The clip is given back before the motion is ended, so EndChosenMotion has to cope with a
        // motion that has no clip any more.
        Animation.ResetCurrentMotion();
        Animation.EndChosenMotion();
        Frames();
        Assert.Equal("StationaryMovement", State());
    }

    [Fact]
    public void A_man_plays_the_clip_in_which_his_own_hands_meet()
    {
        var man = TestAvatars.Put(2, TestAvatars.Outfit(TestAvatars.Starters[3]));
        Assert.True(Finish(man.animationController!.SetAnimation(Clap, silent: true)));
        // The request names the plain motion; the controller itself picks the clip made for this
        // body.
        Assert.EndsWith("@man", man.animationController.CurrentMotion!.Name);
    }

    [Fact]
    public void A_motion_can_take_the_place_of_what_an_animator_shows()
    {
        // This controller is given only an animator and has to do its own loading and giving back,
        // so Held is compared here too.
        var (before, motions) = (Held, new ProduceActionsController(Animation.animator));
        Assert.True(Do(Wave));
        Advance(1);
        Assert.Equal((Wave, false), (motions.CurrentAnim, motions.UseIK));
        // Asking for the motion that is playing succeeds and starts it over, without a frame in
        // between.
        Assert.True(Do(Wave));
        Assert.Equal(0, Animation.animator.StateTime());

        Assert.True(Do(Clap));
        Assert.DoesNotContain(Held, held => held.StartsWith(Wave));
        Assert.False(Do("no_such_motion"));
        Assert.Equal(Clap, motions.CurrentAnim);
        motions.ReturnDefault();
        // IK is off while a motion plays and has to come back with the default.
        Assert.True(motions.UseIK);
        Assert.Equal(before, Held);

        bool Do(string motion) => Finish(motions.SetNewAction(new() { assetAddress = motion }));
    }

    [Fact]
    public void A_combination_of_clips_goes_round_and_a_timeline_ends_with_its_last_clip()
    {
        var clips = new[] { Wave, Clap }.Select(name => Finish(
            AssetManager.Instance.LoadAssetAsync<InteractionAssetData>(name, AssetLoadMode.Silent)).asset!)
            .Select(motion => motion.singleGeneralAnimationClips[0]).ToList();
        var combination = new Combination(clips);
        Animation.InitCropClipData(combination);
        // Each entry lasts 0.5 s and the state is read at 0.275, 0.825 and 1.375 s. That is in the
        // first entry, the second, and the first once more.
        Assert.Equal("Clip2 Clip3 Clip2", States(3, 0.55));
        Animation.PauseCurrent();
        // The clock stood at 1.65 s, in the second entry. Without the pause the second reading
        // would already show the first entry again.
        Assert.Equal("Clip3 Clip3", States(2, 0.55));
        Animation.ResetAll();
        // The combination must be told of its end exactly once.
        Assert.Equal((true, 1), (Animation.IsDefaultAnimation, combination.Ended));

        Animation.InitTimeLineData([.. clips.Select((clip, i) => new Cell(clip, i))], 0);
        // The same times as above, but at 1.375 s both clips are over, and a timeline stays on its
        // last one instead of starting again.
        Assert.Equal("Clip2 Clip3 Clip3", States(3, 0.55));

        // Reads in the middle of each step, so that no reading falls on the change from one clip
        // to the next.
        string States(int count, double seconds) => string.Join(' ', Enumerable.Range(0, count).Select(_ =>
        {
            Advance(seconds / 2);
            var state = State();
            Advance(seconds / 2);
            return state;
        }));
    }

    [Fact]
    public void A_hand_is_laid_on_the_partner_when_the_clip_says_so_and_let_go_again()
    {
        var partner = TestAvatars.Put(2, position: Vector3.UnitZ * 0.8f);
        partner.Node.Angles = new(0, 180, 0);
        new SceneObject("Watcher").Add<Camera>().Node.Position = new(0, 1, -4);
        var motion = Finish(
            AssetManager.Instance.LoadAssetAsync<InteractionAssetData>(HighFive, AssetLoadMode.Silent)).asset!;
        var (own, other) = (_avatar.Get<AnimationEventController>()!, partner.Get<AnimationEventController>()!);
        // The targets are set on the partner, because that is the body on which the hand is laid.
        other.SetTargets(motion.ikTargtInfos);
        var (target, info) = other.dicAllIKInfos[HighFive].dicOpenIKTargets.First();
        var hand = _avatar.assetController!.GetGrounder()!.Solver[BodyPoint.RightHand];

        // IK is still switched off, so this call must have no effect.
        Tell("in");
        Assert.Equal(0, hand.PositionWeight);
        (own.isOpenIK, own.isOpenLerp) = (true, true);
        Tell("in");
        Frames(3);
        // With the blending on, the weight is on its way after three frames, neither at its start
        // nor at its end.
        Assert.InRange(hand.PositionWeight, 0.05f, 0.95f);
        Advance(1);
        Assert.Equal(info.target, hand.Target);
        Assert.Equal(1, hand.PositionWeight, 0.001f);
        Tell("out");
        Advance(1);
        Assert.Equal(0, hand.PositionWeight);

        own.isOpenLerp = false;
        Tell("in");
        // Without blending the full weight is there at once, before any frame has passed.
        Assert.Equal(1, hand.PositionWeight);
        // Once the bindings are cleared, the same call finds no target and must leave the hand
        // free.
        own.ClearBindData();
        Tell("in");
        Assert.Equal((0, null), (hand.PositionWeight, hand.Target));
        // An event with too few fields must be passed over without an exception.
        own.AnimationIKCallBack(other, "too;short");

        // The event is one text of five fields parted by semicolons: kind, motion, the hand, the
        // target on the partner, and in or out.
        void Tell(string result) =>
            own.AnimationIKCallBack(other, $"pair;{HighFive};{BodyPoint.RightHand};{target};{result}");
    }

    /// <summary>
    /// Gives the first of these states that the animator is in, and throws if it is in none of
    /// them.
    /// </summary>
    string State() => new[] { "StationaryMovement", "Motion", "MotionFootIK", "Clip1", "Clip2", "Clip3" }
        .First(state => Animation.animator.IsIn(state));

    sealed record Cell(AnimClip? aniClip, int Index) : ITimelineClip
    {
        public ClipData Trimmed => new(Index, aniClip!.Name, 0, 0) { m_cropClipRemainTime = 0.5f };
    }

    sealed class Combination(List<AnimClip> clips) : IClipCombination
    {
        public IReadOnlyList<ClipData> Entries { get; } =
            [.. clips.Select((clip, i) => new ClipData(i, clip.Name, 0, 0) { m_cropClipRemainTime = 0.5f })];

        public int Ended { get; private set; }

        /// <summary>
        /// Entries carry only the name of their clip, so it is looked up by name; an unknown name
        /// gives null.
        /// </summary>
        public AnimClip? ClipOf(ClipData entry) => clips.Find(clip => clip.Name == entry.m_clipName);

        public void OnEnded() => Ended++;

        public Task PlayAgain() => Task.CompletedTask;
    }
}
