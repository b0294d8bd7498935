/*
 * Looks up by tag what a way point needs to draw and to measure, and keeps it between frames.
 * Waypoint_Indicator calls Find in each view step and goes on only when it answers true, so
 * Canvas, Camera and DistanceFrom are read after that. Forget drops what was found when the tags
 * change or the way point is disabled.
 */
namespace Lumo.World;

/// <summary>
/// The canvas and the camera of a way point, found by their tags. It keeps looking for what is missing.
/// </summary>
sealed class Canvases(Waypoint_Indicator owner)
{
    Node? _from;
    bool _told;

    public Canvas? Canvas { get; private set; }

    public Camera? Camera { get; private set; }

    /// <summary>
    /// Falls back to the camera when the target tag is blank or finds nothing, so it needs a
    /// successful Find first.
    /// </summary>
    public Node DistanceFrom =>
        _from = _from.OrNull() ?? (Tagged(owner.distCalTargetTag).OrNull() ?? Camera!.Object).Node;

    public bool Find()
    {
        if (Canvas && Camera) return true;
        Canvas = Tagged(owner.canvas_tag_name).OrNull()?.Get<Canvas>();
        Camera = Tagged(owner.camera_tag_name).OrNull()?.Get<Camera>();
        var found = Canvas && Camera;
        // Logged once for a run of failures; the next success clears _told.
        if (!found && !_told) EngineLog.Error(Fault(), owner);
        _told = !found;
        return found;
    }

    public void Forget() => (Canvas, Camera, _from) = (null, null, null);

    /// <summary>For whoever has placed the way point.</summary>
    string Fault()
    {
        var (canvas, camera) = (owner.canvas_tag_name, owner.camera_tag_name);
        var place = $"See waypoint_indicator on Game Object: \"{owner.Name}\"";
        if (camera.Trim() == "") return "Camera tag name field is blank! " + place;
        if (canvas.Trim() == "") return "Canvas tag name field is blank! " + place;
        if (canvas == camera)
            return "Tag Name Conflict! You cannot name your Canvas and your Camera with the same tag name.";
        return $"You tagged a {(Canvas ? "Camera" : "Canvas")} \"{(Canvas ? camera : canvas)}\" in your scene, "
            + "but I can't find it! " + place;
    }

    static SceneObject? Tagged(string tag) => tag.Trim() == "" ? null : SceneObject.FindTag(tag).OrNull();
}
