namespace Lumo.App.Panel;

/// <summary>What belongs to a role suit.</summary>
public class RoleSuitItemPanelData
{
    public BodySuitItemData Items;

    /// <summary>Those that are still closed have no text.</summary>
    public readonly List<(StoryData Chapter, string? Text)> Chapters = [];

    /// <summary>The story is shown first, and not the pieces.</summary>
    public bool ShowStory;
}
