/*
 * Checks that Avatars keeps one avatar for each user, whatever happens while it loads.
 * HoldDownload starts a load and keeps it waiting at one asset, so that a test can destroy,
 * replace or sign out in between; Refuse makes that asset fail. Afterwards the tests look at the
 * results of the requests, at the controllers that are left and at Held, the assets still in use,
 * which has to be empty once no avatar remains.
 */
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class CharacterManagerTests : WardrobeTest
{
    const string Hosted = "cf_top_tee_whale";

    [Fact]
    public void A_second_request_waits_for_the_first_and_a_later_one_only_moves()
    {
        var first = Avatars.CreatePlayer(5, new(1, 0, 0), TestAvatars.Outfit());
        // Started while the first request is still loading. It succeeds along with the first, but
        // neither its position nor its outfit is taken over: x stays 1.
        var second = Avatars.CreatePlayer(5, new(2, 0, 0), Whale());
        var avatar = Avatars.GetController(5)!;
        Assert.True(Avatars.IsLoading(5) && avatar.IsLoading);
        Assert.True(Finish(second) && Finish(first));
        Assert.Equal((1, "Character5", "AssetLoadRoot"),
            (avatar.Node.Position.X, avatar.Name, avatar.Node.Parent!.Name));

        // The avatar is ready by now, so this request returns true and moves it to x 3. The other
        // outfit is still not loaded, as the count of requests below shows.
        Assert.True(Finish(Avatars.CreatePlayer(5, new(3, 0, 0), Whale())));
        Assert.Equal((3, 5), (avatar.Node.Position.X, Avatars.GetCharacterUserId(avatar.Object)));
        avatar.Node.Position = new(12.5f, 0, -99.9f);
        // Both coordinates are cut to tens towards zero: 12.5 gives 10, and -99.9 gives -90 where
        // rounding down would give -100.
        Assert.Equal("[10, -90]", avatar.GetSimplePosition());
        Assert.Equal(0, Requests(PathOf(Hosted)));
        // Zero is not a valid user id and is turned down.
        Assert.False(Finish(Avatars.CreatePlayer(0, default, Whale())));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_user_who_leaves_while_loading_is_gone_and_may_come_straight_back(bool plainFirst)
    {
        using var hold =
            HoldDownload(Hosted, () => Avatars.CreatePlayer(5, default, Whale(), plainFirst), out var load);
        // Fetched before the user leaves, because afterwards the same id leads to the new avatar.
        var gone = Avatars.GetController(5)!;
        Avatars.DestroyPlayer(5);
        var back = Avatars.CreatePlayer(5, default, TestAvatars.Outfit());

        // The abandoned load has to report failure although the same user has an avatar again, and
        // it must not touch the new one.
        Assert.False(Finish(load));
        Assert.True(Finish(back));
        Assert.False(gone.Alive);
        Avatars.DestroyPlayer(5);
        Assert.Empty(Avatars.GetControllers());
        Assert.Empty(Held);
    }

    [Fact]
    public void A_user_who_comes_back_while_loading_and_leaves_again_is_gone()
    {
        using var hold = HoldDownload(Hosted, () => Avatars.CreatePlayer(5, default, Whale()), out var load);
        Avatars.DestroyPlayer(5);
        // Waits on a load that has already been given up, and is then given up itself. Both
        // requests have to end with false.
        var back = Avatars.CreatePlayer(5, default, TestAvatars.Outfit());
        Avatars.DestroyPlayer(5);

        Assert.False(Finish(load));
        Assert.False(Finish(back));
        Assert.Empty(Avatars.GetControllers());
        Assert.Empty(Held);
    }

    [Fact]
    public void A_failed_load_leaves_neither_object_nor_entry()
    {
        using var outage = Refuse(Hosted);
        Assert.False(Finish(Avatars.CreatePlayer(5, default, null)));
        // Here a default character may already be standing when the real outfit fails, and it has
        // to be removed too.
        Assert.False(Finish(Avatars.CreatePlayer(5, default, Whale(), defaultCharacter: true)));
        Assert.True(Finish(Avatars.CreateTemporaryPlayer(default, Whale())) == null);
        Frames();

        // Hidden objects are searched as well, since an avatar that was left over could be
        // inactive.
        Assert.False(Avatars.IsLoading(5) || SceneObject.First<LumoCharaCon>(inactive: true));
        Assert.Empty(Held);
    }

    [Fact]
    public void The_own_avatar_outlives_the_others_until_its_user_signs_out()
    {
        var own = TestAvatars.Put(SignIn());
        TestAvatars.Put(5);
        TestAvatars.Put(6);
        // Left unfinished, so that DiffCharacters and DestroyOther also meet an avatar that is
        // still loading.
        var loading = Avatars.CreatePlayer(7, default, TestAvatars.Outfit());
        Assert.Equal((7, 8), (own.Object.Layer, Avatars.GetController(5)!.Object.Layer));
        // Yields the users who are missing from the given list, without the own one. The order
        // counts in the comparison: 7 comes before 5.
        Avatars.DiffCharacters([6], out var left);
        Assert.Equal([7, 5], left);

        Avatars.DestroyOther();
        Assert.False(Finish(loading));
        Assert.Equal([own], Avatars.GetControllers());
        Finish(Data.Logout());
        Frames();
        Assert.False(own.Alive);
    }

    [Fact]
    public void An_avatar_that_is_still_loading_does_not_outlive_the_sign_in()
    {
        var own = SignIn();
        using var hold = HoldDownload(Hosted, () => Avatars.CreatePlayer(own, default, Whale()), out var load);
        Data.ClearCurrentUserData();

        Assert.False(Finish(load));
        Assert.Empty(Avatars.GetControllers());
        Assert.Empty(Held);
    }

    [Fact]
    public void A_temporary_avatar_waits_hidden_behind_panels_and_takes_the_users_place()
    {
        var former = TestAvatars.Put(5);
        App.App.MainCameraObject!.Active = false;
        var next = Finish(Avatars.CreateTemporaryPlayer(new(1, 0, 0), Whale()))!;
        // User 6 has no avatar whose place could be taken, so nothing may change: it stays hidden,
        // without a user and where it was.
        Avatars.ChangeToTemporaryPlayer(6, next);
        Assert.Equal((false, 0, 1), (next.Object.Active, next.UserId, next.Node.Position.X));

        Avatars.ChangeToTemporaryPlayer(5, next);
        Frames();
        Assert.Equal([next], Avatars.GetControllers());
        Assert.Equal((true, "Character5", false), (next.Object.Active, next.Name, former.Alive));
    }

    [Fact]
    public void Back_from_a_map_the_own_eyes_follow_the_camera_again()
    {
        var own = TestAvatars.Put(SignIn());
        own.faceDataSource!.StopWatching();
        Avatars.ResetSelf();
        Assert.True(own.InChildren<FaceDriver>()!.enableWatch);
    }

    /// <summary>
    /// The usual outfit with a top whose download can be counted, held or refused.
    /// </summary>
    static CharacterConfig Whale()
    {
        var config = TestAvatars.Outfit();
        config.singleUseAssets[AssetTypeKey.clothesTop] = new(Hosted);
        return config;
    }
}
