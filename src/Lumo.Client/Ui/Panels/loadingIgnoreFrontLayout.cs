namespace Lumo.App.Panel;

/// <summary>
/// Lets a cover inside a <see cref="FrontLayout"/> reach back over the insets to the edges of the screen.
/// </summary>
public class loadingIgnoreFrontLayout : Component
{
    public bool ignoreTop = true;
    public bool ignoreBottom = true;
    public FrontLayout? frontLayout;
    public float top, bottom;

    protected override void OnCreated()
    {
        if (ignoreTop) top = UIPanelManager.statusBarHeight;
        if (ignoreBottom) bottom = UIPanelManager.bottomBarHeight;
        Rect.SetTop(-top);
        Rect.SetBottom(-bottom);
    }
}
