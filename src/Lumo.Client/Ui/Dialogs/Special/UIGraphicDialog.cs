namespace Lumo.App.Panel;

/// <summary>A choice of one among up to seven options, with the present one marked.</summary>
public class UIGraphicDialog : SheetDialog
{
    static readonly Color OptionColor = new(34 / 255f, 34 / 255f, 34 / 255f);

    public Button exitButton, shadowExitButton;
    public Button[] buttons = [];
    public Image[] selectedImage = [];
    public Label contentText, titleText;
    public Font regular, bold;

    protected override Ease ExitEase => Ease.OutCubic;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    public void Init(string title, string[] buttonContents, string defaultStatus)
    {
        if (buttonContents.Length > buttons.Length)
            EngineLog.Warn($"\"{title}\" has {buttonContents.Length} options, and the dialog shows {buttons.Length}");

        titleText.Text = title;
        for (var i = 0; i < buttons.Length; i++)
        {
            buttons[i].Object.Active = i < buttonContents.Length;
            CaptionOf(buttons[i]).Text = buttonContents.ElementAtOrDefault(i) ?? "";
            Bind(buttons[i], i);
        }

        Mark(Array.IndexOf(buttonContents, defaultStatus));
        Bind(exitButton, -1);
        Bind(shadowExitButton, -1);
        SlideIn();
    }

    protected override void OnClick(int result)
    {
        if (result >= 0) Mark(result);
        base.OnClick(result);
    }

    void Mark(int chosen)
    {
        for (var i = 0; i < buttons.Length; i++)
        {
            var caption = CaptionOf(buttons[i]);
            (caption.Color, caption.Font) = i == chosen ? (HighlightColor, bold) : (OptionColor, regular);
            selectedImage[i].Object.Active = i == chosen;
        }
    }
}
