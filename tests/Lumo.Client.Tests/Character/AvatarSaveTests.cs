/*
 * Checks that saving the signed-in user's avatar stores it at the backend and leaves nothing
 * behind. The constructor signs in, puts the user's avatar on the stage and marks it as changed; a
 * test then starts a save, mostly through Avatars.SaveSelf, and Finish runs it to its result. The
 * tests compare that result with the message on the screen, the configChanged flag and the
 * requests that reached the server. Faults are set up on single server paths before the save
 * starts.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;
using Lumo.Server;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class AvatarSaveTests : WardrobeTest
{
    static readonly Vector3 Middle = new(0, 0.95f, 0);

    readonly long _id;
    readonly CharacterAssetController _avatar;

    public AvatarSaveTests()
    {
        _id = SignIn();
        _avatar = Put(Data.GetCurrentCharacterConfig(), _id);
        // Set by hand, because most tests save the avatar as it is. A flag that is down afterwards
        // therefore shows that the save itself cleared it.
        _avatar.configChanged = true;
    }

    [Fact]
    public void A_changed_avatar_comes_back_from_the_backend_without_a_difference()
    {
        DressUp(_avatar);
        // Taken before the save, since this avatar does not outlast the restart below. The three
        // values cover the configuration text, the look and the bone scales.
        var (text, look, bones) = (_avatar.GetCharacterConfigJson(), Look(_avatar), Bones(_avatar));
        TestAvatars.Keep("dressed-up", Middle);
        TestAvatars.Keep("made-up", new(0, 1.45f, 0), 0.5f, 900, 900);

        Assert.True(Finish(Avatars.SaveSelf()));
        Play("wait text \"Avatar saved\"");
        Assert.False(_avatar.configChanged);
        // The user's data is held in two places, and a save has to bring the new pictures to both.
        Assert.Equal(Data.userInfo!.avatar, UserDataManager.Instance.GetData(_id)!.avatar);
        Assert.True(PanelPropertySettingManager<bool>.GetVirtual("MainPanelMySelfPanel", "refreshData"));
        AssertCleanedUp();

        // After the restart and a new login the second avatar is built from what the backend
        // returns, not from what the client still had in memory.
        Restart();
        LoadDemo();
        TestAvatars.UseContentHost();
        Assert.True(Finish(Data.Login()).success);
        var again = Put(Data.GetCurrentCharacterConfig(), _id);
        Frames(2);
        Assert.Equal(text, again.GetCharacterConfigJson());
        Assert.Equal(look, Look(again));
        Assert.Equal(bones, Bones(again));
    }

    [Theory]
    [InlineData("/oss/token", "500", true, "Avatar saved. Its pictures will follow next time")]
    [InlineData("/body/update", "B0001", false, "Your avatar wasn't saved. Please try again")]
    [InlineData("/body/update", "A0406", false, "Please try again in a moment. (Code -3)")]
    public void The_user_learns_what_went_wrong(string path, string code, bool stored, string message)
    {
        using var fault = Fault(path, Outcome.Code, code);
        Assert.Equal(stored, Finish(Avatars.SaveSelf()));

        Play($"wait text \"{message}\"");
        // The flag stays up even in the row where the avatar was stored, because its pictures
        // still have to follow with the next save.
        Assert.True(_avatar.configChanged);
        AssertCleanedUp();
    }

    [Fact]
    public void A_save_whose_answers_were_lost_is_one_all_the_same()
    {
        // Each path loses just one answer, so asking once more gets through. The save must neither
        // report a failure nor leave client and server with different data.
        foreach (var path in new[] { "/body/update", "/user/profile/update" })
            Server.Switches.Add(new(path, Outcome.Lose) { Times = 1 });
        Assert.True(Finish(Avatars.SaveSelf()));

        Play("wait text \"Avatar saved\"");
        Assert.False(_avatar.configChanged);
        Assert.Equal(_avatar.GetCharacterConfigJson(), Data.bodyParameter!.body);
        // Asks the server again by id, so the comparison is with what is stored there and not with
        // the client's own copy.
        Assert.Equal(Finish(HttpManager.Instance.GetUserInfoById($"{_id}")).data!.avatar, Data.userInfo!.avatar);
    }

    [Fact]
    public void What_was_photographed_of_one_avatar_is_never_saved_as_another()
    {
        // Not finished yet on purpose: the body is exchanged for one with another id while the
        // save is still under way.
        var saving = Avatars.SaveSelf();
        Data.bodyParameter = new() { id = Data.bodyParameter!.id + 1, body = DefaultAvatar };

        Assert.False(Finish(saving));
        Assert.Equal(0, Requests("/body/update"));
        AssertCleanedUp();
    }

    [Fact]
    public void The_account_deletes_the_pictures_that_it_took_itself()
    {
        // Calls the account's own save directly instead of Avatars.SaveSelf. The picture files
        // have to be gone on this path as well.
        Assert.Equal(SaveCode.Saved, Finish(Data.UpdateAndSaveCurrentCharacter(_avatar.GetCharacterConfigJson())));
        AssertCleanedUp();
    }

    [Fact]
    public void A_broken_camera_leaves_no_photos_and_no_dialog()
    {
        CameraManager.Instance.GetController()!.hh = 0;
        Assert.False(Finish(Avatars.SaveSelf()));

        Play("wait text \"Something went wrong while saving. Please try again\"");
        AssertCleanedUp();
    }

    [Fact]
    public void An_avatar_that_could_not_be_loaded_again_is_not_saved()
    {
        // Empties the recorded configuration while the avatar still wears its parts. The save has
        // to notice this before it sends anything to /body/update.
        _avatar.currentConfig!.singleUseAssets.Clear();
        Assert.False(Finish(Avatars.SaveSelf()));
        Assert.Equal(0, Requests("/body/update"));
    }

    /// <summary>
    /// Something in every slot that the wardrobe has parts for, with colours, patterns, make-up and all sliders.
    /// </summary>
    static void DressUp(CharacterAssetController avatar)
    {
        const string Parts = "cn_hair_front_curtain cn_hair_back_long cn_hair_side_short cn_hair_over_buns cf_top_tee "
            + "cf_bottom_skirt cf_socks_crew cf_shoes_sneakers cf_gloves_knit cf_coat_bomber cn_acc_hair_clips "
            + "cn_acc_face_glasses cn_acc_ear_stud cn_acc_ear_stud_right cn_acc_neck_pendant cn_acc_hand_bangles "
            + "cn_acc_held_flowers cn_acc_other_beltbag";
        // The part's name is the assertion's message, so a failure tells which of the parts could
        // not be worn.
        foreach (var name in Parts.Split(' ')) Assert.True(Wear(avatar, name).newAssetInfo, name);
        // Has to come after the parts are worn, because the hair is found by its type among the
        // assets in use.
        foreach (var hair in avatar.singleUseAssets.Values.OfType<CharacterHairAssetInfo>())
        {
            Set(avatar, hair, "endhair_color", "F0AEB6FF");
            Set(avatar, hair, "GlossTexture_texture", "pat_glosstexture_02");
        }

        var (head, skirt) = (avatar.headAssetInfo, avatar.singleUseAssets[AssetTypeKey.clothesBottom]);
        Set(avatar, skirt, "texture_pattern1", "pat_clothes_03");
        Set(avatar, skirt, "texture_tillingx1", "2");
        Set(avatar, avatar.bodyAssetInfo, "bodycolor", "E8B896FF");
        Set(avatar, head, "bodycolor", "E8B896FF");
        Set(avatar, head, "lipstick_texture", "pat_lipstick_02");
        Set(avatar, head, "eyeshadow_texture", "pat_eyeshadow_02");
        Set(avatar, head, "EnableEyeShadowSpark_bool", "1");
        Set(avatar, head, "facePattern1_Texture", "pat_facepattern_01");
        // Green is 1.2 here. A two-digit hex channel ends at 1, so this colour only survives the
        // round trip as JSON.
        Set(avatar, head, "eyeball_L_color", """{"r":0.2,"g":1.2,"b":0.8,"a":1}""");

        // Leaves out the body sliders 11, 12 and 13 and appends the head's sliders, which are all
        // used.
        var sliders = avatar.bodyCustomize!.parameters.Where((_, i) => i is < 11 or > 13)
            .Concat(avatar.headCustomize!.parameters);
        // Even positions go down and odd ones up by a tenth of the slider's range, within its
        // limits. A slider from 0 to 1 at 0.5 ends at 0.4 or 0.6, and one at 0.05 in an even
        // position stops at 0. Positions are counted after the three sliders have been left out.
        foreach (var (i, slider) in sliders.Index())
            slider.value =
                Math.Clamp(slider.value + (i % 2 - 0.5f) * 0.2f * (slider.max - slider.min), slider.min, slider.max);
        Frames(2);
    }

    // Animation never scales, so this is the body's shape whatever its pose.
    static string[] Bones(CharacterAssetController avatar) =>
        [.. avatar.bodyBoneMap.Values.Where(bone => !bone.Get<UniformScale>())
            .Select(bone => $"{bone.Name} {bone.LocalScale:F4}").Order()];

    void AssertCleanedUp()
    {
        // Lets a frame pass first, so that a dialog that has just been closed is really gone when
        // it is looked for.
        Frames();
        Assert.Empty(Directory.GetFiles(Folders.Data, "lumo-*"));
        Assert.False(SceneObject.First<DialogLoading>());
    }
}
