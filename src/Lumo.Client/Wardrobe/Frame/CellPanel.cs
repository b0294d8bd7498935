namespace Lumo.App.Panel;

/// <summary>An editor with a menu of cells, of which one at a time has its slider open.</summary>
public abstract class CellPanel : EditorPanel
{
    /// <summary>In units of the list; a longer way between two reports closes the slider.</summary>
    const float ScrollTolerance = 5;

    public ScrollController scrollPanel;

    SliderChangeButton? _selected;
    Vector2 _position;

    /// <summary>Those that can be seen when the editor loads, from top to bottom.</summary>
    protected List<SliderChangeButton> Cells { get; } = [];

    /// <summary>Scrolling unmarks the selected cell even if its slider is closed already.</summary>
    protected virtual bool UnmarksWithoutSlider => false;

    /// <summary>Ways add up until they are long enough, so that slow scrolling closes the slider, too.</summary>
    protected virtual bool AddsUpScrolling => false;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        scrollPanel.Moved.Add(ScrolleOnValueChange);
        scrollPanel.Content.Object.AllInChildren(Cells);
        foreach (var cell in Cells)
        {
            cell.SetSelected(false);
            cell.onClickAction = OnClickCell;
        }
    }

    /// <summary>A cell has opened its slider.</summary>
    public void OnClickCell(SliderChangeButton cell)
    {
        _selected = cell;
        foreach (var other in Cells) other.Mark(other == cell);
    }

    void ScrolleOnValueChange(Vector2 position)
    {
        var moved = Vector2.Distance(position, _position)
            * (scrollPanel.Content.Area.Height - scrollPanel.Viewport.Area.Height);
        if (moved > ScrollTolerance || !AddsUpScrolling) _position = position;
        if (moved <= ScrollTolerance) return;
        var wasOpen = SliderControl.Close();
        if (wasOpen || UnmarksWithoutSlider) _selected.OrNull()?.Mark(false);
    }
}
