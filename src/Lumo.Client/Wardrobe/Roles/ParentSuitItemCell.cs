namespace Lumo.App.Panel;

/// <summary>A group of pieces of a role suit.</summary>
public class ParentSuitItemCell : Component
{
    public SuitItem suitItem;
    public Node grid;

    public void SetData(List<SuitItemData> items)
    {
        foreach (var item in items) Copy(suitItem, grid).SetData(item);
    }
}
