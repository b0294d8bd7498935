namespace Lumo.App.Panel;

/// <summary>A part or pattern in a list of them, or "none".</summary>
public class StringPropertyChangeCell : AssetMetaCell
{
    public Texture emptyIcon;

    protected override Texture NoPicture => emptyIcon;
}
