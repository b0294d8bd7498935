/*
 * Copies the templates into the mark's frame once, then in each Show activates the copy for on or
 * off the screen and applies the owner's ObjectLook to it. Through Controllers the owner passes
 * the pulse and the terminate icon on, after making the mark and at each change.
 */
using Lumo.Interaction;

namespace Lumo.World;

/// <summary>The copy of a template that a way point shows; it may be another one at the edge of the screen.</summary>
sealed class WaypointObject : WaypointPart
{
    readonly RectNode _over, _atEdge;

    public WaypointObject(Waypoint_Indicator owner, RectNode frame) : base(owner, frame)
    {
        var (over, edge) = (owner.onScreenGameObject, owner.offScreenGameObject);
        // MakeMark adds this part only when at least one template is set, so edge exists where
        // over does not.
        _over = Make(over.OrNull() ?? edge!);
        // One copy serves both places unless two different templates are set.
        _atEdge = over && edge && over != edge ? Make(edge) : _over;
    }

    public IEnumerable<WaypointController> Controllers =>
        new[] { _over, _atEdge }.Distinct()
            .Select(mark => mark.Get<WaypointController>().OrNull()).OfType<WaypointController>();

    public override void Show()
    {
        var (shown, other) = Owner.OnScreen ? (_over, _atEdge) : (_atEdge, _over);
        if (other != shown) other.Object.Active = false;
        shown.Object.Active = true;
        var (look, range, distance) = (Owner.ObjectLook, Owner.Range, Owner.Distance);
        if (!look.Place(shown, range, distance)) return;
        var group = shown.Get<UiGroup>()!;
        (group.Alpha, group.BlocksPointers) = (look.Alpha(range, distance), Owner.raycastTarget);
    }

    RectNode Make(SceneObject template)
    {
        var made = CopyOf(template, "-Prefab");
        if (!made.Get<UiGroup>().OrNull()) made.Object.Add<UiGroup>();
        if (made.Get<WaypointController>().OrNull() is { } controller) controller.waypoint_Indicator = Owner;
        if (made.Get<LumoSpriteController>().OrNull() is { } sign)
        {
            // Must come before Refresh, which does nothing without a controller.
            sign.interactionObjectController = Owner.InParents<InteractionObjectController>(inactive: true);
            sign.Refresh();
        }

        return made;
    }
}
