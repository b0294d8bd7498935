namespace Lumo;

/// <summary>A handle at a corner: drags report how its parent is to be turned and sized.</summary>
public class ZoomButton : Component, IBeginDrag, IDragging
{
    const float Least = 0.46f, Most = 1.8f;

    /// <summary>That of the parent when the last drag began.</summary>
    public Vector2 parentSize;

    /// <summary>From the parent's middle to the pointer, where the ratio is 1.</summary>
    public float distance;

    public Action<float>? zoomCallBack;

    /// <summary>Gets the way from the parent's middle to the pointer.</summary>
    public Action<Vector3>? rotationCallBack;

    /// <summary>The size that the parent has already. A drag goes on from there.</summary>
    public float Ratio { private get; set; } = 1;

    RectNode Border => (RectNode)Node.Parent!;

    public void OnBeginDrag(PointerEvent e)
    {
        parentSize = Border.Area.Size;
        distance = WayTo(e.PressPosition).Length() / Ratio;
    }

    public void OnDrag(PointerEvent e)
    {
        var way = WayTo(e.Position);
        rotationCallBack?.Invoke(way);
        var ratio = way.Length() / distance;
        if (ratio is < Least or > Most) return;
        Ratio = ratio;
        zoomCallBack?.Invoke(ratio);
    }

    Vector3 WayTo(Vector2 pointer) => new Vector3(pointer, 0) - Border.Position with { Z = 0 };
}
