/*
 * Fills and binds the option buttons, then has the base class mark the present option, bind the
 * exits and slide in. A press on an option moves the mark before the answer goes out.
 */
namespace Lumo.App.Panel;

/// <summary>A choice of one among up to seven options, with the present one marked.</summary>
public class UIGraphicDialog : ChoiceSheet
{
    public Button[] buttons = [];
    public Image[] selectedImage = [];
    public Label contentText, titleText;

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

        // A status that is not among the options gives -1, which matches no button, so none is
        // marked.
        Open(Array.IndexOf(buttonContents, defaultStatus));
    }

    protected override void Mark(int chosen)
    {
        // Needs an entry in selectedImage for each button, hidden ones included.
        for (var i = 0; i < buttons.Length; i++)
        {
            Write(CaptionOf(buttons[i]), i == chosen);
            selectedImage[i].Object.Active = i == chosen;
        }
    }
}
