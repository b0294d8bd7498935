namespace Lumo.App.Tool;

/// <summary>
/// An unseen layer behind a panel's content. A tap on empty space closes it and calls back; a drag leaves it.
/// </summary>
public class FullScreenControl : SingletonMono<FullScreenControl>, IPointerDown, IPointerUp
{
    /// <summary>The one that is laid out now.</summary>
    public static FullScreenControl? currentScreenButton;

    public bool isDown;
    public Action? ScreenCallback;

    Vector2 _position;

    /// <summary>Lays one behind all children of the parent; none without a parent.</summary>
    public static FullScreenControl? Create(Node? parent, Action? callback)
    {
        if (!parent) return null;
        currentScreenButton = Copy(Assets.Load<FullScreenControl>("FullScreen/FullScreenControl")!, parent);
        currentScreenButton.Node.MoveFirst();
        currentScreenButton.Init(callback);
        return currentScreenButton;
    }

    public void Init(Action? callback) => ScreenCallback = callback;

    public void DestroySelf()
    {
        // A newer catcher may have been laid out meanwhile.
        if (currentScreenButton == this) currentScreenButton = null;
        Destroy(Object);
    }

    public void OnPointerDown(PointerEvent e) => (isDown, _position) = (true, e.Position);

    public void OnPointerUp(PointerEvent e)
    {
        isDown = false;
        if (!Maths.Near(new Vector3(e.Position, 0), new Vector3(_position, 0))) return;
        Close();
    }

    public void Close()
    {
        DestroySelf();
        ScreenCallback?.Invoke();
    }
}
