/*
 * Plays whole visits to the wardrobe as scripts of taps and then checks what the avatar wears. A
 * test starts with Begin, changes clothes through Play or directly on Avatar, and polls with
 * Until, since a change may land some time after the tap. Fault spoils one server path for as long
 * as its using block lasts, so the step after the block meets a working server again. PutOn ends
 * on ClothesPanel, which leaves two screens to exit before the question about saving comes up.
 */
using Lumo.App.Panel;
using Lumo.AssetBundles;
using Lumo.Server;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class ClothesJourneyTests : WardrobeJourneyTest
{
    const string SaveBody = "/body/update";

    [Fact]
    public void A_new_top_is_asked_about_until_it_is_saved_or_taken_back()
    {
        Begin();
        PutOn("Shirt");
        Until(() => Worn(AssetTypeKey.clothesTop) == "cf_top_shirt");
        Play("""
            wait 0.5
            picture clothes
            tap exitButton
            tap PlayerRolePanel/exitButton
            wait PopupDialog3Buttons
            wait 0.3
            picture question
            tap PopupDialog3Buttons/button1
            wait gone PopupDialog3Buttons
            key back
            """);
        // The back key has raised the question again, so the script inside can tap button3 without
        // leaving the panel first.
        using (Fault(SaveBody, Outcome.Fail, "503"))
        {
            Play("""
                tap PopupDialog3Buttons/button3
                wait text "Your avatar wasn't saved. Please try again"
                """);
        }

        // The failed save must leave the change marked as unsaved; the script below counts on
        // being asked once more.
        Assert.True(Avatar.configChanged);
        Play("""
            tap PlayerRolePanel/exitButton
            tap PopupDialog3Buttons/button3
            wait text "Avatar saved"
            wait worldButton
            wait 0.5
            picture home
            """);

        BeginAgain();
        Picture("home-after-restart");
        PutOn("Tee");
        Play("""
            tap exitButton
            tap PlayerRolePanel/exitButton
            tap PopupDialog3Buttons/button2
            wait worldButton
            """);
        // Taking back the tee leads to the shirt, because the shirt was saved before the restart.
        Assert.Equal(("cf_top_shirt", false), (Worn(AssetTypeKey.clothesTop), Avatar.configChanged));
    }

    [Fact]
    public void An_avatar_that_is_saved_without_its_photos_is_not_asked_about_at_once_again()
    {
        Begin();
        PutOn("Shirt");
        Until(() => Worn(AssetTypeKey.clothesTop) == "cf_top_shirt");
        // A failure at this path stops the pictures but not the save. Reaching worldButton without
        // a second answer shows that the change counts as saved.
        using (Fault("/oss/token", Outcome.Fail, "503"))
        {
            Play("""
                tap exitButton
                tap PlayerRolePanel/exitButton
                tap PopupDialog3Buttons/button3
                wait text "Avatar saved. Its pictures will follow next time"
                wait worldButton
                """);
        }
    }

    [Fact]
    public void Accessories_are_worn_on_one_side_or_in_any_number()
    {
        Begin();
        Play("""
            tap playerRoleButton
            tap clothesButton
            tap AccessoryButton
            tap earRings
            tap text "Pearl stud"
            tap toggles2
            tap text "Pearl stud, right"
            wait 0.5
            picture earrings
            tap toggles1
            tap StringPropertyChangeCell
            tap exitButton
            """);
        // The cell tapped last takes off what is worn on the side of toggles1; the stud on the
        // other side has to stay.
        Until(() => !Names.Contains("cn_acc_ear_stud"));
        Until(() => Names.Contains("cn_acc_ear_stud_right"));

        Play("""
            tap others
            tap text Glasses
            tap text "Belt bag"
            wait 0.5
            picture more
            tap text Glasses
            tap exitButton
            wait AccessoryPanel
            picture accessories
            """);
        // Both pieces were worn together, and the second tap on Glasses took off that one alone.
        Until(() => Names.Contains("cn_acc_other_beltbag") && !Names.Contains("cn_acc_face_glasses"));

        using (Fault("/linux/" + AssetManager.GetFileName("cn_acc_hat_cap"), Outcome.Fail, "503"))
        {
            Play("""
                tap hat
                tap text Cap
                tap text Cancel
                wait gone text Cancel
                """);
        }

        Until(() => SceneObject.First<StringPropertyScrollController>()!.CheckSelect(""));
    }

    [Fact]
    public void Own_glasses_stay_on_with_each_look_that_has_none()
    {
        Begin();
        Grant("coat_rain_tide", "top_tee_tide", "bottom_shorts_tide", "shoes_sneakers_tide", "acc_hat_beanie_tide",
            "acc_face_glasses_tide");
        foreach (var own in (string[])["cn_acc_hat_cap", "cn_acc_face_glasses"]) Finish(Avatar.ChangeOrAddAsset(own));
        Play("tap playerRoleButton\ntap clothesButton\ntap suitButton");
        // Weekend has no glasses, so the own pair stays while the own cap goes. The next look
        // brings its own pair, and Seaside after it must bring back the user's pair, not that of
        // the look before.
        Try("Weekend", "cn_acc_face_glasses");
        Try("Tide-pool Explorer", "cn_acc_face_glasses_tide", "cn_acc_hat_beanie_tide");
        Try("Seaside", "cn_acc_face_glasses");

        void Try(string look, params string[] accessories)
        {
            Play($"tap text \"{look}\"");
            // Names are compared in sorted order, so callers must pass the expected ones sorted
            // too.
            Until(() => Names.Order().SequenceEqual(accessories));
        }
    }

    static IEnumerable<string> Names => Avatar.accessoriesAssets.Select(part => part.CleanedName);

    void PutOn(string top) => Play($"""
        tap playerRoleButton
        tap clothesButton
        tap text Tops
        tap text {top}
        wait 0.5
        tap exitButton
        wait ClothesPanel
        """);
}
