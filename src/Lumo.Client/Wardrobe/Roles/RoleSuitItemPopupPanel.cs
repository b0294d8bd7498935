namespace Lumo.App.Panel;

/// <summary>The pieces of a role suit, and its story.</summary>
public class RoleSuitItemPopupPanel : SheetPopupPanel
{
    public ParentSuitItemCell itemGroup;
    public ItemStoryCell storyCell;

    /// <summary>Stands before the pieces that are extras.</summary>
    public SceneObject titleRow;

    public Node ItemScrollContent, StoryScrollContent;
    public Toggle StoryToggle;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        if (data is not RoleSuitItemPanelData content) return;
        AddItems(content.Items.commonItems);
        if (content.Items.extraItems is { Count: > 0 } extras)
        {
            Copy(titleRow, ItemScrollContent).Active = true;
            AddItems(extras);
        }

        foreach (var (chapter, text) in content.Chapters) Copy(storyCell, StoryScrollContent).SetData(chapter, text);
        StoryToggle.IsOn = content.ShowStory;
    }

    void AddItems(List<SuitItemData>? items) => Copy(itemGroup, ItemScrollContent).SetData(items ?? []);
}
