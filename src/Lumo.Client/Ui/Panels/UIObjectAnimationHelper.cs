namespace Lumo.App.Panel;

/// <summary>
/// Slides pieces of a screen out to one side and back. A piece that was not prepared neither moves nor calls back.
/// </summary>
public class UIObjectAnimationHelper
{
    public const int Left = 0, Right = 1, Bottom = 2, Top = 3;

    const float Duration = 0.3f;

    readonly Dictionary<SceneObject, Vector2> _originalPositions = [];

    /// <summary>Takes the present place as the piece's home, unless it has one.</summary>
    public void PrepareForUIAnimation(SceneObject obj)
    {
        if (obj.Node is RectNode rect) _originalPositions.TryAdd(obj, rect.AnchoredPosition);
        else EngineLog.Info($"{obj.Name} should not be used in PrepareForAnimation because it's not a UI object");
    }

    public void PlayEnterAnimation(SceneObject obj, int side, Action? completeCallback = null)
    {
        if (Outside(obj, side) is not { } outside) return;
        obj.Rect.AnchoredPosition = outside;
        Slide(obj, _originalPositions[obj], completeCallback);
    }

    public void PlayExitAnimation(SceneObject obj, int side, Action? completeCallback = null)
    {
        if (Outside(obj, side) is not { } outside) return;
        Ui.DropClicks();
        Slide(obj, outside, completeCallback);
    }

    static void Slide(SceneObject obj, Vector2 to, Action? done)
    {
        var slide = obj.Rect.MoveTo(to, Duration);
        if (done != null) slide.OnDone(done);
    }

    Vector2? Outside(SceneObject obj, int side)
    {
        if (obj == null || !_originalPositions.TryGetValue(obj, out var home)) return null;

        // A sheet as high as its content has no size before its first layout.
        Ui.Rebuild(obj.Rect);
        var size = obj.Rect.Area.Size;
        return side switch
        {
            Left => home with { X = -size.X },
            Right => home with { X = size.X },
            Bottom => home with { Y = -size.Y },
            Top => home with { Y = size.Y },
            _ => null
        };
    }
}
