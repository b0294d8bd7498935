/*
 * Applies presets to avatars and takes changes back with Undo, comparing the look, the
 * configuration and the loading dialog. ApplyPreset and Undo run over several frames: a test
 * either finishes them at once or looks at the state in between before calling Finish. Undo
 * returns to the saved avatar of the signed-in account, so the tests that expect it to work put
 * the avatar on under the id from SignIn.
 */
using Lumo.App.Panel;
using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Server;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class PresetTests : WardrobeTest
{
    /// <summary>
    /// The key names the woman's face material; on a man the entry has to land on MatCm instead of
    /// MatCf.
    /// </summary>
    const string Lips = "Object_Face/MatCfFace/_LipstickColor";

    static bool Waiting => SceneObject.First<DialogLoading>();

    [Fact]
    public void A_preset_for_a_woman_fits_a_man_and_keeps_sliders_in_their_range()
    {
        var man = Put(TestAvatars.Outfit(TestAvatars.Starters[^1]));
        var config = man.currentConfig!;
        // Body slider 0 is asked for 99 and stops at its maximum, body slider 12 is asked for 0.9
        // and stops at 0.5, while head slider 12 keeps its 0.9. The entry with index 200 must not
        // disturb the others.
        Finish(man.ApplyPreset(new()
        {
            bodyPreset = [new() { index = 0, value = 99 }, new() { index = 12, value = 0.9f }, new() { index = 200 }],
            headPreset = [new() { index = 12, value = 0.9f }],
            headConfig = new() { config = [new(Lips, "102030FF")] },
            unsetSingleUseAssets = [AssetTypeKey.hairBack],
            accessoriesAssets = [new("cn_acc_hat_cap")],
        }));
        Frames(2);

        Assert.Equal((man.bodyCustomize!.parameters[0].max, 0.5f),
            (config.bodyParameters[0], man.bodyCustomize.parameters[12].value));
        Assert.Equal(0.9f, config.headParameters[12]);
        Assert.Equal("102030FF", man.GetAssetProperty(man.headAssetInfo, Lips.Replace("MatCf", "MatCm")));
        Assert.Equal("cn_acc_hat_cap", config.accessoriesAssets[^1].assetName);
        Assert.True(config.isDisableHairBack && man.configChanged && !Waiting);
    }

    [Fact]
    public void A_preset_ends_at_the_part_that_cannot_be_had()
    {
        var avatar = Put();
        // Not awaited yet, so that the loading dialog can be seen while the preset is being
        // applied.
        var applying =
            avatar.ApplyPreset(new() { singleUseAssets = [new("cf_top_knit"), new(""), new("cf_bottom_skirt")] });
        Assert.True(Waiting);
        Finish(applying);

        ExpectLogged("Apply preset error: cannot find asset");
        // The parts are put on in order: the knit before the bad entry stays, the skirt after it
        // is not reached. The avatar still counts as changed and the dialog is closed.
        Assert.Equal("cf_top_knit", NameIn(avatar, AssetTypeKey.clothesTop));
        Assert.NotEqual("cf_bottom_skirt", NameIn(avatar, AssetTypeKey.clothesBottom));
        Assert.True(avatar.configChanged && !Waiting);
    }

    [Fact]
    public void Undo_takes_back_presets_parts_and_properties_that_the_saved_record_does_not_name()
    {
        var avatar = Put(userId: SignIn());
        Frames(2);
        // The record is a duplicate because the presets go on to alter currentConfig itself.
        var (look, record) = (Look(avatar), avatar.currentConfig!.DuplicateConfig());
        const string Presets = "preset_face_05 preset_fullbody_06 preset_eyelid_06 preset_hair_05 cf_preset_suit_04";
        foreach (var name in Presets.Split(' '))
        {
            var preset = Finish(AssetManager.Instance.LoadAssetAsync<CharacterPreset>(name,
                cancellationToken: CancellationToken.None)).asset;
            Finish(avatar.ApplyPreset(preset));
        }

        Wear(avatar, "cn_acc_face_glasses");
        Set(avatar, avatar.headAssetInfo, "lipstick_texture", "pat_lipstick_02");
        Frames(2);
        // Shows that the presets did change clothes and face, without which the undo would prove
        // nothing.
        Assert.Equal("cf_coat_bomber", NameIn(avatar, AssetTypeKey.clothesCoat));
        Assert.NotEqual(record.headParameters, avatar.currentConfig.headParameters);

        var undo = avatar.Undo();
        // Halfway through, the avatar is hidden and marked as undoing, and saving is refused, so a
        // half restored look cannot be stored.
        Assert.True(avatar.undoing && !avatar.Object.Active && Waiting);
        Assert.False(Finish(Avatars.SaveSelf()));
        Finish(undo);
        Frames(2);

        Assert.Equal(look, Look(avatar));
        Assert.Equal(record.bodyParameters, avatar.currentConfig.bodyParameters);
        Assert.Equal(record.headParameters, avatar.currentConfig.headParameters);
        Assert.True(avatar.Object.Active && avatar.GetFinishLoad() && !avatar.undoing && !avatar.configChanged
            && !Waiting);
        // A second avatar built from the configuration alone looks the same, so the record agrees
        // with what is shown.
        Assert.Equal(look, Look(Put(avatar.currentConfig.DuplicateConfig(), userId: 2)));
    }

    [Fact]
    public void Undo_without_the_content_host_wears_what_is_on_the_device_and_forgets_nothing()
    {
        var avatar = Put(userId: SignIn());
        Wear(avatar, "cf_top_shirt");
        Wear(avatar, "cf_bottom_shorts");
        Wear(avatar, "cf_acc_back_pack");
        // From here on this is the saved look: shirt, shorts and back pack. The changes that
        // follow depart from it in all three.
        var saved = Data.bodyParameter!.body = avatar.GetCharacterConfigJson();
        Assert.Contains("cf_acc_back_pack", saved);
        Wear(avatar, "cf_top_tee");
        avatar.RemoveSingleUseAsset(AssetTypeKey.clothesBottom);
        avatar.RemoveAsset("cf_acc_back_pack");
        // These two files are deleted, so Undo has to download them, and the host answers 503; the
        // shirt is still on the device.
        foreach (var lost in (string[])["cf_bottom_shorts", "cf_acc_back_pack"])
            File.Delete(Path.Combine(AssetManager.Instance.searchPath[0], AssetManager.GetFileName(lost)));

        using (Fault("/linux/*", Outcome.Fail, "503")) Finish(avatar.Undo());

        ExpectLogged("Asset load failed: cf_bottom_shorts");
        Assert.Equal("cf_top_shirt", NameIn(avatar, AssetTypeKey.clothesTop));
        Assert.NotNull(NameIn(avatar, AssetTypeKey.clothesBottom));
        // The shorts and the back pack could not be loaded, but the configuration still names them
        // in the saved order, so saving now would not lose them.
        Assert.Equal(Parts(saved), Parts(avatar.GetCharacterConfigJson()));

        static string[] Parts(string json)
        {
            var config = JsonText.Read<CharacterConfig>(json)!;
            return [.. config.singleUseAssets.Values.Concat(config.accessoriesAssets).Select(part => part.assetName!)];
        }
    }

    [Fact]
    public void Without_a_saved_avatar_undo_does_nothing()
    {
        var avatar = Put();
        // Set by hand, so that it shows whether Undo leaves the mark alone when there is nothing
        // to return to.
        avatar.configChanged = true;
        Finish(avatar.Undo());

        ExpectLogged("Cannot Undo");
        Assert.True(avatar.configChanged && avatar.Object.Active);
    }
}
