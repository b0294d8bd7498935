/*
 * Checks that a press is dropped when the screen changes between touch and release. Each round
 * puts a fresh button on the current page, proves that it can be pressed, then repeats the press
 * with a change in the middle and undoes that change. The release comes a little later in every
 * round, so the whole transition is sampled and not just one moment of it.
 */
using Lumo.App.Panel;

namespace Lumo.Client.Tests;

/// <summary>A finger rests on a button, and the screen changes before it lifts.</summary>
public class RestingFingerTests : PanelTest
{
    /// <summary>
    /// Fifty rounds in steps of 0.01 s put the release 0 to 0.49 s after the change.
    /// </summary>
    const int Presses = 50;
    const double Longer = 0.01;

    static readonly Vector2 Finger = new(540, 900);

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    [Theory]
    [InlineData("another page opens")]
    [InlineData("the page closes")]
    [InlineData("a popup opens")]
    [InlineData("a question is asked")]
    [InlineData("the button makes way")]
    public void It_presses_no_button_whose_screen_goes_or_is_covered(string meanwhile)
    {
        Open("A B C");
        // Leaves B on top of A, so that C can be pushed and B popped in every round.
        Panels.PopPanel();
        Settle();
        PushPopup("P");
        Settle();
        Popups.PopPanel("P");
        Settle();
        var pressed = 0;
        for (var i = 0; i < Presses; i++)
        {
            // As large as the screen, so that it stays under the finger for long.
            var button = new SceneObject("button", Panels.currentPanel!.Node, rect: true).Add<Button>();
            button.Add<Image>().TakesPointers = true;
            (button.Rect.AnchorMin, button.Rect.AnchorMax, button.Rect.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
            button.Clicked.Add(() => pressed++);
            var pieces = new SlidingPieces();
            pieces.Add(button, UIObjectAnimationHelper.Left);
            // A press with no change must count, or a missing click in the next step would prove
            // nothing.
            Press(() => { });
            Assert.Equal(1, pressed);

            Press(() => Change(pieces), i * Longer);
            // The count stays at the 1 of the plain press. The round number stands beside it so
            // that a failure shows its delay.
            Assert.Equal((i, 1), (i, pressed));
            pressed = 0;
            PutBack();
            EngineObject.DestroyNow(button.Object);
        }

        void Change(SlidingPieces pieces)
        {
            if (meanwhile == "another page opens") Panels.PushPanel("C");
            else if (meanwhile == "the page closes") Panels.PopPanel();
            else if (meanwhile == "a popup opens") Popups.PushPanel("P");
            else if (meanwhile == "a question is asked") Dialogs.ShowDialog2Buttons("", "Sure?", "No", "Yes", null);
            else pieces.Exit();
        }

        void PutBack()
        {
            // The change has to finish before it is undone. A button that made way needs no
            // undoing, since the round destroys it.
            Settle();
            if (meanwhile == "another page opens") Panels.PopPanel();
            else if (meanwhile == "the page closes") Panels.PushPanel("B");
            else if (meanwhile == "a popup opens") Popups.PopPanel("P");
            else if (meanwhile == "a question is asked") SceneObject.First<PopupDialog2Buttons>()!.button1.Clicked.Invoke();
            Settle();
        }
    }

    static void Press(Action meanwhile, double seconds = 0)
    {
        Advance(0.5);
        Input.Feed(TouchPhase.Began, Finger);
        // The touch must reach the button in a frame of its own before the screen changes.
        Frames();
        meanwhile();
        Advance(seconds);
        Input.Feed(TouchPhase.Ended, Finger);
        Frames(2);
    }
}
