/*
 * Fills a dialog with one tile per name. Init does the work, as InitDialog does nothing here: it
 * sets the texts, empties the content area and copies the tile for each name. The small form
 * writes its title and hands over to the shared Init, which itself makes no use of the title.
 */
using Lumo.App.Panel;

namespace Lumo;

/// <summary>Several items side by side, with what there is to say about them.</summary>
public abstract class ItemPopup : BaseDialog
{
    public Item item;
    public Node contentArea;
    public Label describeText, countText, buttonText;
    public SceneObject background;
    public Button _button;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    /// <param name="texture2Ds">One for each name.</param>
    /// <param name="hideBackground">Something else dims the screen already.</param>
    public virtual void Init(string title, string describe, string[] displayNames, Texture[] texture2Ds,
        string resultCount, string buttonContent, bool hideBackground)
    {
        background.Active = !hideBackground;
        ShowUnlessEmpty(describeText, describe);
        ShowUnlessEmpty(countText, resultCount);
        if (buttonContent != "") buttonText.Text = buttonContent;
        // Going from the last child to the first keeps the remaining indexes valid while children
        // vanish. Without this step a second Init would add to the old tiles.
        for (var i = contentArea.Count - 1; i >= 0; i--) DestroyNow(contentArea.Child(i).Object);
        for (var i = 0; i < displayNames.Length; i++)
        {
            // The names decide the number of tiles. With 3 names and 2 textures the third tile
            // gets null and stays without a picture.
            Copy(item, contentArea)
                .SetData(null, texture2Ds.ElementAtOrDefault(i), displayNames[i], TextDisplayType.Vertical);
        }

        Bind(_button, 0);
    }

    static void ShowUnlessEmpty(Label label, string text) => (label.Text, label.Object.Active) = (text, text != "");
}

/// <summary>For many items, which scroll.</summary>
public class ItemPopupBig : ItemPopup;

/// <summary>For a few, under a title.</summary>
public class ItemPopupSmall : ItemPopup
{
    public Label titleText;

    public override void Init(string title, string describe, string[] displayNames, Texture[] texture2Ds,
        string resultCount, string buttonContent, bool hideBackground)
    {
        titleText.Text = title;
        base.Init(title, describe, displayNames, texture2Ds, resultCount, buttonContent, hideBackground);
    }
}
