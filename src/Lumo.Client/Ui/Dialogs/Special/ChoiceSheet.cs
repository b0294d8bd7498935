namespace Lumo.App.Panel;

/// <summary>A sheet of options, one of them marked: the present one, and then the one that is chosen.</summary>
public abstract class ChoiceSheet : SheetDialog
{
    static readonly Color OptionColor = new(34 / 255f, 34 / 255f, 34 / 255f);

    public Button exitButton, shadowExitButton;
    public Font regular, bold;

    protected override Ease ExitEase => Ease.OutCubic;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    /// <summary>Once the options are bound.</summary>
    protected void Open(int present)
    {
        Mark(present);
        Bind(exitButton, -1);
        Bind(shadowExitButton, -1);
        SlideIn();
    }

    protected void Write(TextGraphic caption, bool isChosen) =>
        (caption.Color, caption.Font) = isChosen ? (HighlightColor, bold) : (OptionColor, regular);

    protected abstract void Mark(int chosen);

    protected override void OnClick(int result)
    {
        if (result >= 0) Mark(result);
        base.OnClick(result);
    }
}
