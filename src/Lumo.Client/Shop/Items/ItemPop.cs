/*
 * Shows a single item; callers fill it through Init, since InitDialog does nothing here, and its
 * one button is bound to 0.
 */
using Lumo.App.Panel;

namespace Lumo;

/// <summary>One item with its picture and a text.</summary>
public class ItemPop : BaseDialog, IItemDialog
{
    public Label titleText, numberText, itemInformation;
    public RawImage raw;
    public Button button1;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    public void Init(string title, string numberContent, string content, Texture? texture2D)
    {
        (titleText.Text, numberText.Text, itemInformation.Text) = (title, numberContent, content);
        itemInformation.Object.Active = content != "";
        // Without a texture the picture is hidden and keeps what it held.
        raw.Object.Active = texture2D;
        if (texture2D) raw.Texture = texture2D;
        Bind(button1, 0);
    }
}
