/*
 * Plays the life of stored outfits through the interface: keeping, wearing, renaming and deleting
 * them, buying one more place, and failures on the way. Open leads from the home screen to the
 * list of outfits, and PutOnShirt changes the top so that wearing an outfit has something to undo.
 * Names is the dialog that asks for an outfit's name, and scripts confirm it with its button2.
 */
using Lumo.App.Data;
using Lumo.Server;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class OutfitJourneyTests : WardrobeJourneyTest
{
    const string Names = "PopupDialog2ButtonsWithCustomizeSuitInput";

    [Fact]
    public void An_outfit_is_kept_worn_again_renamed_and_deleted()
    {
        Begin();
        Open();
        // An empty name is refused and the dialog stays open, so the next script types straight
        // into it.
        Play($"tap CustomizeSuitAddCell\ntap {Names}/button2\nwait text \"That name doesn't work here. Try another\"");
        Play($"""
            tap iptContent
            type Harbour
            wait 0.3
            picture name
            tap {Names}/button2
            wait text "Look saved. Hold it to rename or delete it"
            wait CustomizeSuitCell
            wait 0.5
            picture kept
            tap exitButton
            tap text Tops
            tap text Shirt
            wait 0.5
            tap exitButton
            tap text Shoes
            tap StringPropertyChangeCell
            wait 0.5
            tap exitButton
            """);
        // Top and shoes now both differ from the kept outfit, which was stored with the tee and
        // the sneakers.
        Until(() => Worn(AssetTypeKey.clothesTop) == "cf_top_shirt" && Worn(AssetTypeKey.clothesShoes) == null);

        BeginAgain();
        var hair = Worn(AssetTypeKey.hairBack);
        PutOnShirt();
        Play("""
            tap CustomizeSuitButton
            tap CustomizeSuitCell
            """);
        Until(() => Worn(AssetTypeKey.clothesTop) == "cf_top_tee" && Worn(AssetTypeKey.clothesShoes) == "cf_shoes_sneakers");
        // An outfit covers clothes, so wearing it must leave the hair alone.
        Assert.Equal(hair, Worn(AssetTypeKey.hairBack));
        Play("wait 0.5\npicture worn");

        // The first request to rename is lost. The script confirms just once and still expects the
        // new name to appear.
        Server.Switches.Add(new("/user/suit/name/update", Outcome.Lose) { Times = 1 });
        // Selecting the old text first makes the typed name replace it. The 5 at the end is the
        // number of free places once the outfit is deleted.
        Play($"""
            hold CustomizeSuitCell 0.5
            tap text Rename
            tap iptContent
            key ctrl+a
            type "Quiet harbour"
            tap {Names}/button2
            wait text "Quiet harbour"
            wait 0.5
            picture renamed
            hold CustomizeSuitCell 0.5
            tap text Delete
            tap PopupDialog2Buttons/button2
            wait gone CustomizeSuitCell
            wait text 5
            """);
    }

    [Fact]
    public void One_more_place_for_outfits_is_bought()
    {
        Begin();
        Open();
        for (var i = 1; i <= 5; i++)
        {
            Play($"tap CustomizeSuitAddCell\ntap iptContent\ntype Look{i}\ntap {Names}/button2\nwait text Look{i}");
            // The dialog has to be gone before the next round, which taps a cell behind it.
            Play($"wait gone {Names}");
        }

        // All five places are taken, so the add cell offers to buy one. The first dialog asks, the
        // second shows the price, and afterwards one place is free.
        Play("""
            tap CustomizeSuitAddCell
            tap PopupDialog2Buttons/button2
            wait PopupDialog2ButtonsMultiContent
            wait 0.3
            picture price
            tap PopupDialog2ButtonsMultiContent/button2
            wait text 1
            """);
        Until(() => DataManager.Instance.GetUserCoinsCount() == 1800);
        Play("wait 0.3\npicture bought");
    }

    [Fact]
    public void What_cannot_be_stored_or_read_changes_nothing()
    {
        Begin();
        Open();
        // The name dialog closes although nothing could be stored; the same name is then accepted
        // on the second try.
        using (Fault("/oss/token", Outcome.Fail, "503"))
        {
            Play($"""
                tap CustomizeSuitAddCell
                tap iptContent
                type Harbour
                tap {Names}/button2
                wait text "{LumoNetError.ConnectionUnstable}"
                wait gone {Names}
                """);
        }

        Play($"tap CustomizeSuitAddCell\ntap iptContent\ntype Harbour\ntap {Names}/button2\nwait CustomizeSuitCell");
        Play("tap exitButton");
        PutOnShirt(inClothes: true);
        Play("tap CustomizeSuitButton\nwait CustomizeSuitCell");
        // The answer itself is valid JSON, but the outfit inside it is a text that breaks off
        // after "[". Reading it fails at that inner step, and the shirt has to stay on.
        using (Fault("/user/suit/", Outcome.Body, """{"code":"0","data":{"suitConfig":"["}}"""))
            Play($"tap CustomizeSuitCell\nwait text \"{LumoNetError.SerializeFailed}\"");
        Until(() => Worn(AssetTypeKey.clothesTop) == "cf_top_shirt");
    }

    void Open() => Play("tap playerRoleButton\ntap clothesButton\ntap CustomizeSuitButton\nwait CustomizeSuitAddCell");

    void PutOnShirt(bool inClothes = false)
    {
        // With inClothes the clothes menu must already be open, as it is after leaving the list of
        // outfits.
        if (!inClothes) Play("tap playerRoleButton\ntap clothesButton");
        Play("tap text Tops\ntap text Shirt\nwait 0.5\ntap exitButton");
    }
}
