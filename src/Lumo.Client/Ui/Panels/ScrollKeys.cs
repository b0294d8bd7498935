namespace Lumo.App.Panel;

/// <summary>The keys that scroll. They move the largest list of what lies on top.</summary>
static class ScrollKeys
{
    const float UnitsPerNotch = 240, PageShare = 0.9f, ArrowNotches = 0.5f, ToTheEnd = 1e6f;

    static readonly Key[] Keys = [Key.Up, Key.Down, Key.PageUp, Key.PageDown, Key.Home, Key.End];

    public static void Read()
    {
        foreach (var key in Keys)
        {
            if (Input.KeyDown(key)) Scroll(key);
        }
    }

    static void Scroll(Key key)
    {
        // Over the stage the arrows walk.
        var panel = UIPanelManager.Instance.currentPanel;
        if (panel == null || (key is Key.Up or Key.Down && !panel.managedAnimation)) return;

        Component top = panel;
        if (UIPopupPanelManager.Instance.Top.OrNull() is { } popup) top = popup;
        if (UIDialogManager.Instance.Front.OrNull() is { } dialog) top = dialog;
        List<ScrollArea> lists = [];
        top.AllInChildren(lists);
        var list = lists.Where(list => list.Vertical && list.Content.Area.Height > list.Viewport.Area.Height)
            .MaxBy(list => list.Viewport.Area.Size.LengthSquared());
        list.OrNull()?.OnWheel(new(0, Notches(key, list!)));
    }

    static float Notches(Key key, ScrollArea list)
    {
        var page = PageShare * list.Viewport.Area.Height / UnitsPerNotch;
        return key switch
        {
            Key.Up => ArrowNotches,
            Key.Down => -ArrowNotches,
            Key.PageUp => page,
            Key.PageDown => -page,
            Key.Home => ToTheEnd,
            _ => -ToTheEnd
        };
    }
}
