namespace Lumo.App.Panel;

/// <summary>A chapter of a role suit's story. One that is still closed shows its title only.</summary>
public class ItemStoryCell : Component
{
    static readonly Color Closed = new(172 / 255f, 172 / 255f, 172 / 255f);

    public Label TitleText, ContentText;
    public SceneObject DownProceduralBg;

    public void SetData(StoryData chapter, string? text)
    {
        TitleText.Text = chapter.title ?? "";
        TitleText.Color = text == null ? Closed : Color.White;
        DownProceduralBg.Active = text != null;
        ContentText.Text = text ?? "";
    }
}
