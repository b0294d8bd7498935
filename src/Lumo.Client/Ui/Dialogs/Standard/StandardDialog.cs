namespace Lumo.App.Panel;

/// <summary>A window with a title and buttons that report their place: 0, 1, 2.</summary>
public abstract class StandardDialog : BaseDialog
{
    public TextGraphic titleText;
    public Button button1;
    public TextGraphic button1Text;

    /// <param name="highlighted">
    /// The button whose caption stands out, and which the enter key presses; none leaves the template's colours.
    /// </param>
    protected void SetUp(
        string title, string[] buttonTexts, int? highlighted,
        params ReadOnlySpan<(Button Button, TextGraphic Caption)> buttons)
    {
        titleText.Text = title;
        titleText.Object.Active = !string.IsNullOrEmpty(title);
        for (var i = 0; i < buttons.Length; i++)
        {
            Bind(buttons[i].Button, i);
            buttons[i].Caption.Text = buttonTexts[i];
            if (highlighted != null) buttons[i].Caption.Color = i == highlighted ? HighlightColor : CaptionColor;
            if (i == highlighted) buttons[i].Button.Add<EnterKey>();
        }
    }

    /// <summary>An empty text takes no room.</summary>
    protected static void SetContent(TextGraphic label, string content)
    {
        label.Text = content;
        label.Object.Active = !string.IsNullOrEmpty(content);
    }
}
