/*
 * Keeps one label for the owner's words and distance. Each Show copies the style settings, sets
 * position and alignment for the screen or for the edge that the mark is at, then lets Write
 * compare the content with what it last wrote. The label sizes itself to its text.
 */
namespace Lumo.World;

/// <summary>The words of a way point and its distance.</summary>
sealed class WaypointText : WaypointPart
{
    readonly Label _label;
    /// <summary>
    /// -1 stands for no distance, here and in Write.
    /// </summary>
    int _metres = -1;
    string _words = "";

    public WaypointText(Waypoint_Indicator owner, RectNode frame) : base(owner, frame)
    {
        _label = New("-Text").Object.Add<Label>();
        var fit = _label.Add<SizeFit>();
        fit.Horizontal = fit.Vertical = Fit.Preferred;
    }

    public override void Show()
    {
        (_label.Font, _label.Size, _label.Color, _label.LineSpacing) =
            (Owner.textFont, Owner.textSize, Owner.textColor, Owner.textLineSpacing);
        _label.TakesPointers = Owner.raycastTarget;
        var (place, align) = Place();
        (_label.Node.LocalPosition, _label.Align) = (new Vector3(place, 0), align);
        Write();
    }

    (Vector2 Place, Align Align) Place()
    {
        // At an edge, edgeDetectOffset replaces one axis of the offset and points inwards: (10,
        // 20) gives Y -20 at the top and X -10 at the right.
        var (offset, inwards) = (Owner.offScreenTextOffset, Owner.edgeDetectOffset);
        // The sum relies on Align listing left, centre and right in the order of textAlignValue.
        return Owner.OnScreen
            ? (Owner.onScreenTextOffset, Align.MiddleLeft + (int)Owner.textAlign)
            : Owner.Edge.At switch
            {
                Edge.Top => (offset with { Y = -inwards.Y }, Align.MiddleCenter),
                Edge.Bottom => (offset with { Y = inwards.Y }, Align.MiddleCenter),
                Edge.Right => (offset with { X = -inwards.X }, Align.MiddleRight),
                _ => (offset with { X = inwards.X }, Align.MiddleLeft),
            };
    }

    /// <summary>The text is made anew only when something in it has changed.</summary>
    void Write()
    {
        var (hidesWords, hidesDistance) = Owner.OnScreen
            ? (Owner.onScreenSpriteHideDesc, Owner.onScreenSpriteHideDist)
            : (Owner.offScreenSpriteHideDesc, Owner.offScreenSpriteHideDist);
        var isInside = Owner.Range.Holds(Owner.Distance);
        var all = Owner.isDynamic ? Waypoint_Indicator.description : Owner.textDescription;
        var words = !isInside || hidesWords ? "" : all;
        // Cut to whole metres, so going from 12.1 to 12.9 makes no new text.
        var metres = !isInside || hidesDistance ? -1 : (int)Owner.Distance;
        if (words == _words && metres == _metres) return;
        (_words, _metres) = (words, metres);
        var distance = metres < 0 ? "" : metres + Owner.distIncrement;
        _label.Text = words == "" || distance == "" ? words + distance : $"{words}\n{distance}";
    }
}
