/*
 * Checks navigation between two sample panels by raising their button events and reading the panel
 * stack after it has settled.
 */
namespace Lumo.Client.Tests;

public class SamplePanelTests : PanelTest
{
    [Fact]
    public void The_first_sample_opens_the_second_which_goes_back()
    {
        Open("A");
        Define(nameof(PanelSample2));
        var first = new SceneObject("first", rect: true).Add<PanelSample1>();
        var second = new SceneObject("second", rect: true).Add<PanelSample2>();
        (first.buttonOpenSample2, first.buttonOpenSample3, second.buttonBack) = (NewButton(), NewButton(), NewButton());
        // The panels are built by hand here, not opened through the stack, so the test has to call
        // OnLoad before it presses their buttons.
        first.OnLoad(null);
        second.OnLoad(null);

        // The third sample has no definition in this test, and its button must leave the stack as
        // it was.
        Assert.Equal("A", StackAfter(first.buttonOpenSample3));
        Assert.Equal("A PanelSample2", StackAfter(first.buttonOpenSample2));
        Assert.Equal("A", StackAfter(second.buttonBack));
    }

    static Button NewButton() => new SceneObject("button", rect: true).Add<Button>();

    static string StackAfter(Button pressed)
    {
        pressed.Clicked.Invoke();
        Settle();
        return Stack;
    }
}
