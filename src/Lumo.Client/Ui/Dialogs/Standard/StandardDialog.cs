namespace Lumo.App.Panel;

/// <summary>A window with a title and buttons that report their place: 0, 1, 2.</summary>
public abstract class StandardDialog : BaseDialog
{
    public TextGraphic titleText;
    public Button button1;
    public TextGraphic button1Text;

    (Button Button, TextGraphic Caption)[] _choices = [];
    int _highlighted;

    public override bool IsAwaited => true;

    /// <param name="highlighted">
    /// The button whose caption stands out, and which the enter key presses, until the tab key goes on to the next; none
    /// leaves the template's colours.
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
        }

        if (highlighted is not { } first) return;
        _choices = buttons.ToArray();
        Highlight(first);
    }

    protected override void OnFrame()
    {
        if (_choices.Length < 2 || !Input.KeyDown(Key.Tab)) return;
        if (UIDialogManager.Instance.Front.OrNull() == this) Highlight((_highlighted + 1) % _choices.Length);
    }

    void Highlight(int index)
    {
        _highlighted = index;
        for (var i = 0; i < _choices.Length; i++)
        {
            var (button, caption) = _choices[i];
            caption.Color = i == index ? HighlightColor : CaptionColor;
            (button.Get<EnterKey>().OrNull() ?? button.Add<EnterKey>()).Enabled = i == index;
        }
    }

    /// <summary>An empty text takes no room.</summary>
    protected static void SetContent(TextGraphic label, string content)
    {
        label.Text = content;
        label.Object.Active = !string.IsNullOrEmpty(content);
    }
}
