/*
 * Adds a second button to the standard window; a default of 0 highlights the first, any other
 * value the second.
 */
namespace Lumo.App.Panel;

public abstract class TwoButtonDialog : StandardDialog
{
    public Button button2;
    public TextGraphic button2Text;

    protected void SetUp(string title, string[] buttonTexts, int defaultButton) =>
        SetUp(title, buttonTexts, defaultButton != 0 ? 1 : 0, (button1, button1Text), (button2, button2Text));
}
