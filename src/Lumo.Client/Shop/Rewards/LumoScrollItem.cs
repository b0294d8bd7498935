namespace Lumo.App.UI;

/// <summary>A line of a <see cref="LumoScrollView"/>. Its template lies in "UIItems", named after its class.</summary>
public class LumoScrollItem : Component
{
    /// <param name="onItemRemove">To be called when the line wants to leave.</param>
    public virtual void SetData(
        LumoScrollItemDataBase data, WebTextureLoader textureLoader, Action<LumoScrollItem>? onItemRemove)
    {
    }

    public virtual void Disable(bool immediate)
    {
    }

    public virtual void Remove()
    {
    }

    public virtual LumoScrollItemDataBase? GetData() => null;

    public float GetItemHeight() => Rect.Area.Height;
}
