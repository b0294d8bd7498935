/*
 * Checks the page that is built from a description: which kinds of cells it makes, whether their
 * sliders reach the avatar's values, and how unknown words are handled. The first test opens the
 * page by its address and works on the live cells, the second asks PinchDataManager directly.
 */
using Lumo.App.Panel;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

/// <summary>The page whose cells stand in "PinchJson/Panel/faceCustomize".</summary>
public class DescribedPageTests : EditorTest
{
    [Fact]
    public void Every_kind_of_cell_is_made_in_order_and_tied_to_the_avatar()
    {
        LumoURI.OpenURL("kuvo://panel://PinchCustomizePanel");
        var page = Top<PinchCustomizePanel>();
        Picture("described");
        var cells = new List<EditorCell>();
        page.AllInChildren(cells);
        // Distinct keeps the order of first appearance, so this compares the order in which the
        // kinds turn up, not the number of cells.
        Assert.Equal(
            [
                typeof(ColorChangeButton), typeof(SliderChangeButton), typeof(AssetChangeButton),
                typeof(PatternChangeButton), typeof(ToggleChangeButton),
            ],
            cells.Select(cell => cell.GetType()).Distinct());

        var sliders = cells.OfType<SliderChangeButton>().ToList();
        // The first slider belongs to the head and the last to the body, so both arrays of values
        // are covered.
        foreach (var (cell, values, index) in new[] { (sliders[0], HeadValues, 0), (sliders[^1], BodyValues, 44) })
        {
            cell.OnClick();
            SliderControl.currentSlider!._slider.Value = 0.7f;
            Frames();
            Assert.Equal(0.7f, values[index], 0.01f);
        }

        Play("tap exitButton\nwait gone PinchCustomizePanel");
    }

    [Fact]
    public void Words_that_nobody_knows_and_texts_that_cannot_be_read_make_nothing()
    {
        // Spaces are ignored but case counts: " normal Slider" is known, "NormalSlider" isn't.
        Assert.Equal(
            [PinchCellType.normalSlider, PinchCellType.unKnow],
            new[] { " normal Slider", "NormalSlider" }.Select(PinchDataManager.GetPinchCellType));
        Assert.Equal(
            [AssetTypeKey.hairFront, AssetTypeKey.unknown, AssetTypeKey.unknown],
            PinchDataManager.GetAssetTypeKey(["hairFront", "clothesTop", ""]));
        Assert.Null(Editors.GetPanelList("missing"));
        Assert.Null(Editors.GetColorPanelData(99));
    }
}
