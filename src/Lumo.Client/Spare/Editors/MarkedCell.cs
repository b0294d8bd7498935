namespace Lumo.App.Panel;

/// <summary>A cell that marks itself at a tap, and loses its "new" for good.</summary>
public abstract class MarkedCell : Component
{
    public SceneObject pressed;
    public SceneObject? newIcon;

    /// <summary>First the owner unmarks the other cells.</summary>
    protected void Select(Action? owner)
    {
        owner?.Invoke();
        pressed.Active = true;
        if (newIcon) newIcon.Active = false;
    }
}
