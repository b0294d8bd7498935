namespace Lumo.Character;

/// <summary>
/// Keeps names readable where people stand close together. A name gives way to what others say, to the name of who
/// stands nearer, and to whoever hides the person below it. It comes back when there is room again.
/// </summary>
// After the marks, which have found their places by then.
[Order(1)]
public class NameRoom : Component
{
    /// <summary>Metres by which somebody must be nearer to take the room of a name that shows.</summary>
    const float HeadStart = 0.5f;

    /// <summary>Virtual pixels that names may overlap, and that must be free around one that comes back.</summary>
    const float Overlap = 6, Gap = 8;

    /// <summary>Metres of a person behind which nobody is seen: half the width of the head, and down from the crown.</summary>
    const float HalfWidth = 0.2f, Length = 1.2f;

    /// <summary>Nearer than this to the camera somebody is not drawn.</summary>
    const float Nearest = 0.6f;

    static readonly Comparison<CharacterNameSticker> _byDistance = (a, b) => Rank(a).CompareTo(Rank(b));

    readonly List<CharacterNameSticker> _names = [];
    readonly List<CharacterSpeakStickerGroup> _speech = [];

    static CharacterBubbleManager Marks => CharacterBubbleManager.Instance;

    protected override void OnView()
    {
        Marks.FindInView(_names, _speech);
        if (_names.Count == 0 || Camera.Main.OrNull() is not { } camera) return;
        _names.Sort(_byDistance);
        var metre = Rect.Area.Height / (2 * MathF.Tan(float.DegreesToRadians(camera.Fov) / 2));
        var head = CharacterManager.Instance.GetController().OrNull()?.HeadTopPoint.OrNull();
        var own = head == null ? default : camera.ToViewport(head.Position);
        var ownCrown = (own.AsVector2() - new Vector2(0.5f)) * Rect.Area.Size;
        for (var i = 0; i < _names.Count; i++)
        {
            var name = _names[i];
            name.Shows = name.MustShow || !IsOwnerHidden(name) && !IsTaken(i)
                && !Hides(ownCrown, own.Z, name, metre) && !IsBehindSomebody(name, metre);
        }
    }

    /// <summary>The selected person comes first.</summary>
    static float Rank(CharacterNameSticker name) =>
        name.MustShow ? 0 : name.Distance - (name.Shows ? HeadStart : 0);

    /// <summary>Whoever stands right before the camera is not drawn.</summary>
    static bool IsOwnerHidden(CharacterNameSticker name) =>
        name.M_Character.OrNull()?.assetController.OrNull()?.IsHiddenByCamera == true;

    static bool Hides(Vector2 crown, float distance, CharacterNameSticker name, float metre)
    {
        if (distance < Nearest || distance > name.Distance - HeadStart) return false;
        var (offset, scale) = (name.Crown - crown, metre / distance);
        return MathF.Abs(offset.X) < HalfWidth * scale && offset.Y < 0 && offset.Y > -Length * scale;
    }

    bool IsBehindSomebody(CharacterNameSticker name, float metre)
    {
        foreach (var other in _names)
        {
            if (Hides(other.Crown, other.Distance, name, metre)) return true;
        }

        return false;
    }

    /// <summary>Names before this one in the list have been decided.</summary>
    bool IsTaken(int index)
    {
        var name = _names[index];
        var gap = name.Shows ? -Overlap : Gap;
        for (var i = 0; i < index; i++)
        {
            if (_names[i].Shows && Meet(name, _names[i], gap)) return true;
        }

        foreach (var column in _speech)
        {
            if (column.M_Character != name.M_Character && Meet(name, column, gap)) return true;
        }

        return false;
    }

    static bool Meet(OverheadMark one, OverheadMark other, float gap)
    {
        var (a, b) = (one.Node.LocalPosition.AsVector2(), other.Node.LocalPosition.AsVector2());
        var (aSize, bSize) = (one.Rect.Area.Size, other.Rect.Area.Size);
        return a.X < b.X + bSize.X + gap && b.X < a.X + aSize.X + gap
            && a.Y < b.Y + bSize.Y + gap && b.Y < a.Y + aSize.Y + gap;
    }
}
