namespace Lumo.App.Panel;

/// <summary>A region of the avatar in the menu of all regions; a tap leads to it.</summary>
public abstract class RegionCell : EditorCell
{
    public Image icon;
    public RichLabel DisplayText;

    protected sealed override RectNode Picture => icon.Rect;

    protected sealed override TextGraphic Caption => DisplayText;

    /// <summary>The screen that shows this region.</summary>
    protected abstract string Screen { get; }

    /// <summary>The editor with the region's sliders.</summary>
    protected string cellName { get; private set; } = "";

    /// <summary>Gives the cells below a node their regions, from top to bottom.</summary>
    /// <param name="icons">For the first cells; the others keep theirs.</param>
    public static void Fill(Node menu, string[] regions, Sprite[] icons)
    {
        var cells = new List<RegionCell>();
        menu.Object.AllInChildren(cells);
        for (var i = 0; i < cells.Count; i++) cells[i].InitData(regions[i], icons.ElementAtOrDefault(i));
    }

    /// <param name="name">The region's editor.</param>
    /// <param name="sprite">None keeps the icon.</param>
    public void InitData(string name, Sprite? sprite)
    {
        cellName = name;
        if (sprite) icon.Sprite = sprite;
    }

    protected override void OnCreated() => Get<Button>()!.Clicked.Add(
        () => UIPanelManager.Instance.PushPanel(Screen, new PanelData { panelName = cellName }));
}
