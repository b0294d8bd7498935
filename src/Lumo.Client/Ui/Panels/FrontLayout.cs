namespace Lumo.App.Panel;

/// <summary>An area of a panel that keeps clear of the status bar and the bottom edge.</summary>
public class FrontLayout : Component
{
    public bool controlTop = true;
    public bool controlBottom = true;

    public float GetTopOffset() => UIPanelManager.statusBarHeight;

    public float GetBottomOffset() => UIPanelManager.bottomBarHeight;

    internal void Apply()
    {
        if (Node is not RectNode rect) return;
        if (controlTop) rect.SetTop(GetTopOffset());
        if (controlBottom) rect.SetBottom(GetBottomOffset());
    }
}
