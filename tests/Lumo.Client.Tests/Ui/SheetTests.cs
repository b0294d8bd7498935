/*
 * Opens the sight sheet over real pages and checks how it closes and what its slider shows. Each
 * way of closing is followed by a look at the page stack, the callbacks its owner heard and the
 * popup root, which must be empty.
 */
using Lumo.App.Panel;

namespace Lumo.Client.Tests;

public class SheetTests : PanelTest
{
    const string Sheet = ScreenName.SightPopupPanel;

    /// <summary>
    /// OrNull makes a destroyed panel a real null, which ?. and the comparison in the test need.
    /// </summary>
    static Node? Shown => Popups.FindPanelWithPanelType(Sheet).OrNull()?.Node;

    [Theory]
    [InlineData("key back", "A B", "entered, closed")]
    [InlineData("tap SightPopupPanel/exitButton", "A B", "entered, closed")]
    [InlineData("pop the page", "A", "entered, closed")]
    [InlineData("pop the sheet", "A B", "entered, taken down")]
    public void A_sheet_closes_alone_or_with_its_page(string way, string stack, string heard)
    {
        Open("A B");
        List<string> told = [];
        Popups.PushPanel(Sheet, new ProduceAssetPanelData
        {
            onEnter = () => told.Add("entered"),
            onExit = () => told.Add("closed"),
            onPushOther = () => told.Add("taken down"),
        });
        Settle();
        Picture("sight");

        if (way == "pop the page") Panels.PopPanel();
        else if (way == "pop the sheet") Popups.PopPanel(Sheet);
        else Play(way);
        Settle();

        Assert.Equal((stack, heard, null), (Stack, string.Join(", ", told), Shown));
        Assert.Equal(0, Popups.popupPanelRoot.Count);
        // A leftover sheet would take this key. Without one, B is popped if it is still there, and
        // A stays as the last page.
        Play("key back");
        Settle();
        Assert.Equal("A", Stack);
    }

    [Fact]
    public void The_slider_sets_the_angle_of_view()
    {
        Open("A");
        Popups.PushPanel(Sheet);
        Settle();

        Play("drag SightPopupPanel/fovSlider by 500 0");

        var panel = (SightPopupPanel)Popups.FindPanelWithPanelType(Sheet)!;
        Assert.Equal($"{panel.fovSlider.Value}", panel.fovValue.Text);
        Assert.InRange(panel.fovSlider.Value, 61, 90);
    }
}
