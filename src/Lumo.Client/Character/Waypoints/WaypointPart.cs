namespace Lumo.World;

/// <summary>One part of a mark on the screen, in the frame that moves with it.</summary>
abstract class WaypointPart(Waypoint_Indicator owner, RectNode frame)
{
    protected Waypoint_Indicator Owner => owner;

    /// <summary>In every frame.</summary>
    public abstract void Show();

    protected RectNode New(string ending)
    {
        var made = new SceneObject(frame.Name + ending, frame).Rect;
        made.Object.Layer = frame.Object.Layer;
        return made;
    }

    protected RectNode CopyOf(SceneObject template, string ending)
    {
        var made = EngineObject.Copy(template, frame).Rect;
        (made.Name, made.Object.Layer) = (frame.Name + ending, frame.Object.Layer);
        return made;
    }
}
