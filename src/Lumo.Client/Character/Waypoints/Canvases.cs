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

    public Node DistanceFrom =>
        _from = _from.OrNull() ?? (Tagged(owner.distCalTargetTag).OrNull() ?? Camera!.Object).Node;

    public bool Find()
    {
        if (Canvas && Camera) return true;
        Canvas = Tagged(owner.canvas_tag_name).OrNull()?.Get<Canvas>();
        Camera = Tagged(owner.camera_tag_name).OrNull()?.Get<Camera>();
        var found = Canvas && Camera;
        if (!found && !_told) EngineLog.Warn("A way point finds its camera or its canvas by no tag.", owner);
        _told = !found;
        return found;
    }

    public void Forget() => (Canvas, Camera, _from) = (null, null, null);

    static SceneObject? Tagged(string tag) => tag.Trim() == "" ? null : SceneObject.FindTag(tag).OrNull();
}
