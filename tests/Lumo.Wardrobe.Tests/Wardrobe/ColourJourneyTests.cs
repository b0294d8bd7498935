/*
 * Follows one hair colour from the palette through the mixer, a save, a restart and a failing
 * colour list. HairColours reads what the avatar wears and Marked reads which cells the open panel
 * shows as selected; the test compares the two after each step, so that avatar and panel can't
 * drift apart unnoticed.
 */
using Lumo.App.Panel;
using Lumo.Character;
using Lumo.Server;
using static Lumo.Character.CharacterAssetInfoBase.AssetTypeKey;

namespace Lumo.Client.Tests;

public class ColourJourneyTests() : WardrobeJourneyTest(graphics: true)
{
    /// <summary>Of all four parts of the hair, as far as they are worn.</summary>
    static IEnumerable<string> HairColours =>
        from type in new[] { hairBack, hairFront, hairSide, hairOver }
        let part = Avatar.GetCharacterSingleUseAssetByKey(type)
        where part
        from info in part.FindConfigInfoEntriesById("pid_mainhair_color") ?? []
        select ColorUtility.GetColorFromValue(Avatar.GetAssetProperty(part, info.key), out var colour)
            ? colour.ToHex()
            : "";

    static ColorChangeCell[] Marked
    {
        // Cells are collected anew from the current panel on each read, so a result goes stale
        // once the panel changes.
        get
        {
            var cells = new List<ColorChangeCell>();
            Panels.GetCurrentPanel()!.AllInChildren(cells);
            return [.. cells.Where(cell => cell.selected)];
        }
    }

    [Fact]
    public void A_mixed_colour_is_worn_remembered_and_marked()
    {
        Begin();
        OpenColours();
        Play("tap ColorChangeCell[5]\nwait 0.3\npicture chosen");
        // Single after Distinct demands that the worn hair parts agree on one colour; it fails as
        // well if no part has one.
        var chosen = Assert.Single(HairColours.Distinct());
        Assert.Equal(chosen, Assert.Single(Marked).color.ToHex());

        // Dragging the hue already recolours the hair, before anything is saved. The back key must
        // then restore the colour chosen earlier.
        Play("tap colorPickerButton\ndrag colorBoard/hue by 200 0\nwait 0.3\npicture mixing");
        Assert.NotEqual(chosen, Assert.Single(HairColours.Distinct()));
        Play("key back\nwait ColorChangePanel\nwait 0.5");
        Assert.Equal(chosen, Assert.Single(HairColours.Distinct()));

        Play("""
            tap colorPickerButton
            drag colorBoard/board by 80 -60
            tap saveButton
            wait ColorChangePanel
            wait 0.5
            picture recent
            """);
        var mixed = Assert.Single(HairColours.Distinct());
        Assert.Equal(("recentCells1", mixed), (Assert.Single(Marked).Name, Marked[0].color.ToHex()));
        Play("tap SaveButton\nwait text \"Avatar saved\"");

        BeginAgain();
        Assert.Equal(mixed, Assert.Single(HairColours.Distinct()));
        // The palette can't be loaded here, yet the mixed colour still has its recent cell and its
        // mark, so neither may depend on that list.
        using (Fault("/list/panel/color", Outcome.Fail, "503"))
        {
            OpenColours();
            Play($"wait text \"{LumoNetError.ConnectionUnstable}\"");
        }

        Assert.Equal(("recentCells1", mixed), (Assert.Single(Marked).Name, Marked[0].color.ToHex()));
    }

    void OpenColours() => Play("""
        tap playerRoleButton
        tap faceButton
        tap text Hair
        tap custColourBtn
        wait ColorChangePanel
        wait 0.5
        """);
}
