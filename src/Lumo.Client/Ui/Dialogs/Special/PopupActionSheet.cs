/*
 * Fills a fixed set of buttons from the caller's captions and slides the sheet in once its
 * contents, and so its height, are settled. An option answers with its index; the cancel and
 * shadow buttons both answer -1.
 */
namespace Lumo.App.Panel;

/// <summary>
/// A menu of up to eight options. An option with an empty caption is left out and the others keep their results.
/// </summary>
public class PopupActionSheet : SheetDialog
{
    const int Highlighted = 1;

    public Button shadowButton, cancelButton;
    public Button[] buttons = [];
    public Color specialColor;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0) =>
        throw new NotImplementedException("This dialog takes the special types of its options.");

    public void InitDialog(
        string title, string content, string[] buttonTexts, int[]? specialType, int cancelButtonSpecialType)
    {
        Bind(shadowButton, -1);
        Bind(cancelButton, -1);
        if (cancelButtonSpecialType == Highlighted) CaptionOf(cancelButton).Color = specialColor;
        if (buttonTexts.Length > buttons.Length) EngineLog.Warn("PopupActionSheet max support 8 buttons.");

        // Runs over the buttons, not the texts: with 3 texts and 8 buttons, indexes 3 to 7 get an
        // empty caption and are hidden, while a ninth text gets no button.
        for (var i = 0; i < buttons.Length; i++)
        {
            var (caption, text) = (CaptionOf(buttons[i]), buttonTexts.ElementAtOrDefault(i) ?? "");
            Bind(buttons[i], i);
            buttons[i].Object.Active = text != "";
            caption.Text = text;
            if (specialType?.ElementAtOrDefault(i) == Highlighted) caption.Color = specialColor;
        }

        SlideIn();
    }
}
