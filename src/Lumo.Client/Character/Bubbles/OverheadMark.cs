using Lumo.App.Data;

namespace Lumo.Character;

/// <summary>
/// Something of the interface that hovers over the head of an avatar, at its own height in the stack of marks there.
/// It goes when the avatar goes.
/// </summary>
public abstract class OverheadMark : Component
{
    /// <summary>Metres from the middle of a head to its side.</summary>
    const float HalfHead = 0.2f;

    /// <summary>Virtual pixels by which a head is off the screen when its words have faded; else a scrap of them stays.</summary>
    const float FadeLength = 60;

    /// <summary>Virtual pixels between words and the edge of the screen.</summary>
    const float Edge = 16;

    /// <summary>Virtual pixels that the buttons on both sides take of the screen on which a group makes ready.</summary>
    const float SideButtons = 184;

    /// <summary>Seconds to move up or down.</summary>
    const float LiftTime = 0.35f;

    UiGroup _group;
    bool _follows;
    float _lifted;

    /// <summary>Whom it follows.</summary>
    public LumoCharaCon? M_Character { get; private set; }

    /// <summary>Metres in front of the camera; 0 while it is not in view.</summary>
    internal float Distance { get; private set; }

    /// <summary>Where the head ends, in the parent.</summary>
    internal Vector2 Crown { get; private set; }

    /// <summary>Of the picture, in the parent.</summary>
    internal virtual RectF Area
    {
        get
        {
            var (place, size) = (Node.LocalPosition, Rect.Area.Size);
            return new RectF(place.X, place.Y, size.X, size.Y);
        }
    }

    /// <summary>Virtual pixels by which it moves up, off what is in its way.</summary>
    internal float Lift { get; set; }

    /// <summary>How far it has done so.</summary>
    internal int Lifted => (int)_lifted;

    internal virtual bool IsInView => Distance > 0 && Object.ActiveInScene;

    protected long UserId => M_Character.OrNull()?.UserId ?? 0;

    protected static CharacterBubbleManager Marks => CharacterBubbleManager.Instance;

    /// <summary>Virtual pixels above the crown.</summary>
    protected abstract int Height { get; }

    /// <summary>It moves aside at the edge of the screen, so that it can be read for as long as the head is seen.</summary>
    protected virtual bool IsWords => false;

    /// <summary>Virtual pixels at both sides of the screen into which no words come.</summary>
    protected virtual float Margin => IsInGroup ? SideButtons : Edge;

    /// <summary>Among the few who shoot together.</summary>
    protected static bool IsInGroup => UserRoom.IsAny && !UserRoom.IsWorld;

    /// <summary>Opacity for a head so many metres in front of the camera.</summary>
    protected virtual float AlphaAt(float distance) => 1;

    /// <summary>Its place in the parent when it has moved up so far.</summary>
    internal RectF AreaAt(float lift)
    {
        var area = Area;
        area.Y += lift - Lifted;
        return area;
    }

    protected void Follow(LumoCharaCon avatar) => (M_Character, _follows) = (avatar, true);

    // Unseen until it has found its place, or it would flash in the middle of the screen.
    protected override void OnCreated() => (_group = Get<UiGroup>().OrNull() ?? Add<UiGroup>()).Alpha = 0;

    // After the camera, so that marks and heads move as one.
    protected override void OnView()
    {
        if (!_follows) return;
        if (!M_Character)
        {
            Destroy(Object);
            return;
        }

        _lifted = Maths.Lerp(_lifted, Lift, Maths.Approach(LiftTime, Clock.Delta));
        if (M_Character.HeadTopPoint.OrNull() is not { } head || Camera.Main.OrNull() is not { } camera) return;
        var view = camera.ToViewport(head.Position);
        Distance = Math.Max(view.Z, 0);
        _group.Alpha = view.Z > 0 ? AlphaAt(view.Z) : 0;
        if (view.Z <= 0) return;
        var screen = ((RectNode)Node.Parent!).Area.Size;
        var place = Crown = (view.AsVector2() - new Vector2(0.5f)) * screen;
        var width = Rect.Area.Width * Rect.LocalScale.X;
        var side = (camera.ToViewport(head.Position + HalfHead * camera.Node.Right).X - view.X) * screen.X;
        var x = place.X;
        if (IsWords)
        {
            // They leave the screen together with the head.
            var (edge, room) = (screen.X / 2 + side, Math.Max((screen.X - width) / 2 - Margin, 0));
            var beyond = x - Math.Clamp(x, -edge, edge);
            x = Math.Clamp(x, -room, room) + beyond;
            _group.Alpha *= Math.Max(1 - Math.Abs(beyond) / FadeLength, 0);
        }

        Node.LocalPosition = new Vector3(x - width / 2, place.Y + Height + Lifted - view.Z, 0);
    }
}
