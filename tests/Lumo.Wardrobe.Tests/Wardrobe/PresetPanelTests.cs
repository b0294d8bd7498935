/*
 * Checks the lists of presets and parts: putting one on, failures that must leave the avatar as it
 * was, and when a list is requested again. Refuse and Fault make downloads or list requests fail
 * within their using blocks. Marked counts the selected cells, and ShownAll gives the showAll
 * field of each request for a first page, so its length tells how often a list was loaded.
 */
using Lumo.App.Panel;
using Lumo.App.Tool;
using Lumo.Character;

namespace Lumo.Client.Tests;

public class PresetPanelTests : EditorTest
{
    const string ListPath = "/list/panel/avatar/AMD";

    [Fact]
    public void A_preset_is_put_on_and_one_that_cannot_be_had_changes_nothing()
    {
        Play("tap text Arms\nwait PresetCell[2]\nwait 1\npicture arms-presets");
        // A range of an array is a copy, so later changes to the avatar don't reach it. It holds
        // the six values 38 to 43.
        var before = BodyValues[38..44];
        using (Refuse("preset_arm_02"))
        {
            Play("tap PresetCell[2]");
            // Without waiting for the request, the checks below could pass before the preset had
            // even been tried.
            Until(() => Requests(PathOf("preset_arm_02")) > 0 && !SceneObject.First<DialogLoading>());
            Assert.Equal(before, BodyValues[38..44]);
            Assert.False(Avatar.configChanged);
        }

        Play("tap PresetCell[3]");
        Until(() => Avatar.configChanged && !SceneObject.First<DialogLoading>());
        Frames();
        Picture("arms-preset");
        Assert.NotEqual(before, BodyValues[38..44]);
        Assert.True(Avatar.configChanged);
        Assert.Equal(1, Marked);
    }

    [Fact]
    public void A_whole_set_is_worn_or_nothing_of_it()
    {
        Open<PresetChangePanel>(new PresetChangePanel.PresetChangeData { ListName = "presetlist_suit" });
        Play("wait PresetCell[5]\nwait 1");
        var before = Look(Avatar);
        // One refused piece is enough to stop the whole set: the look stays equal, nothing is
        // marked and nothing counts as changed.
        using (Refuse("cf_dress_summer"))
        {
            Play("tap PresetCell[5]");
            Until(() => SceneObject.First<Messagebox>());
            Assert.Equal(before, Look(Avatar));
            Assert.Equal((false, 0), (Avatar.configChanged, Marked));
        }

        Play("tap PresetCell[5]");
        Until(() => NameIn(Avatar, CharacterAssetInfoBase.AssetTypeKey.clothesTop) == "cf_dress_summer");
    }

    [Fact]
    public void The_other_body_type_is_shown_once_the_user_has_agreed_and_in_every_editor_from_then_on()
    {
        Play("tap text Arms\nwait PresetCell");
        Play("tap differentGenderToggle\ntap PopupDialog2Buttons/button1\nwait gone PopupDialog2Buttons");
        // The first button of the dialog declines, so the switch must still be off.
        Assert.False(Editors.isOpenNormalGenderToggle);

        Play("tap differentGenderToggle\npicture other-gender\ntap PopupDialog2Buttons/button2");
        // Agreeing loads the list a second time, now with showAll at "1".
        Until(() => ShownAll() is ["0", "1"]);

        // Turned off in the region's own editor: the presets load anew on the way back.
        Play("tap custBodyBtn\nwait ArmPanel\ntap ArmPanel/differentGenderToggle\ntap ArmPanel/exitButton");
        Until(() => ShownAll() is ["0", "1", "0"]);
        Play("tap custBodyBtn\nwait ArmPanel\ntap ArmPanel/exitButton");
        Top<BodySecondPanel>();
        // A needless request would need time to show up, so a moment passes before counting. Going
        // to the editor and back without touching the switch must leave the count at 3.
        Advance(1);
        Assert.Equal(3, ShownAll().Length);
    }

    [Fact]
    public void A_list_that_cannot_be_loaded_is_tried_again_on_the_next_entry()
    {
        using (Fault(ListPath, Lumo.Server.Outcome.Fail, "503"))
        {
            Play("tap text Legs\nwait errorContents/retryButton");
        }

        // The retry button isn't tapped; coming back from the editor is what loads the list.
        Play("tap custBodyBtn\nwait LegPanel\ntap LegPanel/exitButton\nwait PresetCell");
    }

    [Fact]
    public void A_list_of_parts_is_asked_for_once_each_time_that_it_has_to_be_loaded()
    {
        var choice = new AssetMultiChangePanelData { characterAssetController = Avatar, assetList = "assetlist_clothes_top" };
        using (Fault(ListPath, Lumo.Server.Outcome.Fail, "503"))
        {
            Open<AssetMultiChangePanel>(choice);
            Play("wait errorContents/retryButton");
            // Opening the panel may ask for the list once, even when the request fails.
            Assert.Single(ShownAll());
        }

        Open<ArmPanel>();
        Play("tap ArmPanel/exitButton\nwait StringPropertyChangeCell[2]");
        // Coming back adds exactly one request to the failed one, which makes two.
        Assert.Equal(2, ShownAll().Length);
    }

    static int Marked
    {
        get
        {
            var cells = new List<PresetCell>();
            Panels.GetCurrentPanel()!.AllInChildren(cells);
            return cells.Count(cell => cell.selected);
        }
    }

    /// <summary>What the first pages were asked for.</summary>
    string[] ShownAll() =>
    [
        .. from request in Seen
           where request.Path == ListPath && request.Fields["pageNo"] == "1"
           select request.Fields["showAll"],
    ];
}
