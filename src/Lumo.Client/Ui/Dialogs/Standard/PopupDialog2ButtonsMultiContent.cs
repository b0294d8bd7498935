/*
 * Makes one copy of a hidden pattern for each paragraph, fills it, and then limits the height of
 * the scroll area.
 */
namespace Lumo.App.Panel;

/// <summary>A question of several paragraphs, which scroll when they are long.</summary>
public class PopupDialog2ButtonsMultiContent : TwoButtonDialog
{
    const float MostHeight = 960;

    public ScrollArea scroll;
    public Node Contents;

    /// <summary>The hidden pattern of a paragraph.</summary>
    public SceneObject content;

    public List<RichLabel> contentList = [];

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0) =>
        throw new NotImplementedException("This dialog takes a list of paragraphs.");

    public void InitDialog(string title, List<string> contents, string[] buttonTexts, int defaultButton = 0)
    {
        SetUp(title, buttonTexts, defaultButton);
        contentList.Clear();
        foreach (var text in contents)
        {
            var paragraph = Copy(content, Contents);
            // The pattern is hidden and the label search below does not ask for inactive objects,
            // so the copy is activated first.
            paragraph.Active = true;
            var label = paragraph.InChildren<RichLabel>()!;
            label.Text = text;
            contentList.Add(label);
        }

        // Comes after the loop because the height depends on the paragraphs.
        LimitHeight(scroll, MostHeight);
    }
}
