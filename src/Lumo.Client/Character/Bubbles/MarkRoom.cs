namespace Lumo.Character;

/// <summary>
/// Keeps names and speech readable where people stand close together. Speech moves up, off the own face and off what
/// those say who stand nearer. A name gives way to what others say, to the name of who stands nearer, to the own face,
/// and to whoever or whatever hides the person below it. It comes back when there is room again. One that has to be seen
/// moves up instead, off others of its kind and off the mark of the host; the marks of those who publish move off all of
/// these.
/// </summary>
// After the marks, which have found their places by then.
[Order(1)]
public class MarkRoom : Component
{
    /// <summary>Metres by which somebody must be nearer to take the room of a mark that rests.</summary>
    const float HeadStart = 0.5f;

    /// <summary>Virtual pixels that marks may overlap, and that must be free around one that comes back.</summary>
    const float Overlap = 6, Gap = 8;

    /// <summary>
    /// Virtual pixels to which speech may move up, if it stays on the screen. What has no room below lies over others, and
    /// dims them.
    /// </summary>
    const float HighestLift = 500;

    /// <summary>Metres of a person behind which nobody is seen: half the width of the head, and down from the crown.</summary>
    const float HalfWidth = 0.2f, Length = 1.2f;

    /// <summary>Metres of the own face, in the same way.</summary>
    const float HalfFace = 0.13f, FaceLength = 0.3f;

    /// <summary>How much somebody looks along with the camera when their face is no longer seen.</summary>
    const float FromBehind = 0.3f;

    /// <summary>Nearer than this to the camera somebody is not drawn.</summary>
    const float Nearest = 0.6f;

    static readonly Comparison<CharacterNameSticker> _byDistance = (a, b) => Rank(a).CompareTo(Rank(b));
    static readonly Comparison<CharacterSpeakStickerGroup> _speechByDistance = (a, b) => Rank(a).CompareTo(Rank(b));

    readonly List<CharacterNameSticker> _names = [];
    readonly List<CharacterSpeakStickerGroup> _speech = [];
    readonly List<MasterClientSticker> _hosts = [];
    readonly List<CharacterPublishSticker> _publishing = [];
    readonly List<OverheadMark> _placed = [];
    Vector2 _ownCrown;
    float _ownDistance, _metre;
    bool _looksHere;

    static CharacterBubbleManager Marks => CharacterBubbleManager.Instance;

    /// <summary>Empty while the own face is not in view.</summary>
    RectF Face
    {
        get
        {
            if (_ownDistance < Nearest) return default;
            var (width, height) = (2 * HalfFace * _metre / _ownDistance, FaceLength * _metre / _ownDistance);
            return new RectF(_ownCrown.X - width / 2, _ownCrown.Y - height, width, height);
        }
    }

    /// <summary>The own face while it can be seen, which no sign covers; else empty.</summary>
    internal RectF SeenFace => _looksHere ? Face : default;

    protected override void OnView()
    {
        if (Camera.Main.OrNull() is not { } camera) return;
        _metre = Rect.Area.Height / 2 * camera.Projection.M22;
        var avatar = CharacterManager.Instance.GetController().OrNull();
        var head = avatar == null ? null : avatar.HeadTopPoint.OrNull();
        var own = head == null ? default : camera.ToViewport(head.Position);
        (_ownCrown, _ownDistance) = ((own.AsVector2() - new Vector2(0.5f)) * Rect.Area.Size, own.Z);
        _looksHere = avatar != null && Vector3.Dot(avatar.Node.Forward, camera.Node.Forward) < FromBehind;

        Marks.FindInView(_names, _speech, _hosts, _publishing);
        if (_names.Count + _speech.Count == 0) return;
        _speech.Sort(_speechByDistance);
        for (var i = 0; i < _speech.Count; i++) _speech[i].Lift = _speech[i].IsOwn ? 0 : FreeLift(_speech, i, Face);
        _names.Sort(_byDistance);

        // One ray a frame is enough.
        if (_names.Count > 0) LookFor(_names[(int)(Clock.Frame % _names.Count)], camera.Node.Position);
        for (var i = 0; i < _names.Count; i++)
        {
            var name = _names[i];
            name.Lift = name.MustShow ? FreeLift(_names, i, HostMarkBeside(name)) : 0;
            name.Shows = name.MustShow || !name.IsBehindWall && !IsOwnerHidden(name) && !IsTaken(i)
                && !Hides(_ownCrown, _ownDistance, name) && !IsBehindSomebody(name);
        }

        _placed.Clear();
        foreach (var name in _names)
        {
            if (name.Shows) _placed.Add(name);
        }

        foreach (var mark in _publishing)
        {
            _placed.Add(mark);
            mark.Lift = FreeLift(_placed, _placed.Count - 1, HostMarkBeside(mark));
        }
    }

    /// <summary>The selected person comes first.</summary>
    static float Rank(CharacterNameSticker name) =>
        name.MustShow ? 0 : name.Distance - (name.Shows ? HeadStart : 0);

    /// <summary>What the user says stays where it is.</summary>
    static float Rank(CharacterSpeakStickerGroup speech) =>
        speech.IsOwn ? 0 : speech.Distance - (speech.Lift > 0 ? 0 : HeadStart);

    /// <summary>Whoever stands right before the camera is not drawn.</summary>
    static bool IsOwnerHidden(CharacterNameSticker name) =>
        name.M_Character.OrNull()?.assetController.OrNull()?.IsHiddenByCamera == true;

    static void LookFor(CharacterNameSticker name, Vector3 from)
    {
        var head = name.M_Character.OrNull()?.HeadTopPoint.OrNull();
        if (head == null) return;
        var way = head.Position - from;
        name.IsBehindWall = Phys.Ray(from, way, way.Length(), Phys.Walls, out _);
    }

    /// <summary>How far the mark has to move up. Those before it in the list have their places.</summary>
    float FreeLift<T>(List<T> marks, int index, RectF obstacle) where T : OverheadMark
    {
        var mark = marks[index];
        var (lift, gap) = (0f, mark.Lift > 0 ? Gap : -Overlap);
        for (var moved = true; moved && lift <= HighestLift;)
        {
            moved = false;
            var place = mark.AreaAt(lift);
            for (var i = -1; i < index; i++)
            {
                var taken = i < 0 ? obstacle : marks[i].AreaAt(marks[i].Lift);
                if (taken.Height <= 0 || !Meet(place, taken, gap)) continue;
                (lift, gap, moved) = (lift + taken.Y + taken.Height + Gap - place.Y, -Overlap, true);
                break;
            }
        }

        var highest = mark.AreaAt(lift);
        return lift <= HighestLift && highest.Y + highest.Height <= Rect.Area.Height / 2 ? lift : 0;
    }

    /// <summary>Empty for the host, whose marks make room for each other.</summary>
    RectF HostMarkBeside(OverheadMark mark) =>
        _hosts is [var host, ..] && host.M_Character != mark.M_Character ? host.Area : default;

    bool Hides(Vector2 crown, float distance, CharacterNameSticker name)
    {
        if (distance < Nearest || distance > name.Distance - HeadStart) return false;
        var (offset, scale) = (name.Crown - crown, _metre / distance);
        return MathF.Abs(offset.X) < HalfWidth * scale && offset.Y < 0 && offset.Y > -Length * scale;
    }

    bool IsBehindSomebody(CharacterNameSticker name)
    {
        foreach (var other in _names)
        {
            if (Hides(other.Crown, other.Distance, name)) return true;
        }

        return false;
    }

    /// <summary>Names before this one in the list have been decided.</summary>
    bool IsTaken(int index)
    {
        var name = _names[index];
        var (area, gap) = (name.Area, name.Shows ? -Overlap : Gap);
        if (name.Distance > _ownDistance && Meet(area, Face, gap)) return true;
        for (var i = 0; i < index; i++)
        {
            if (_names[i].Shows && Meet(area, _names[i].Area, gap)) return true;
        }

        foreach (var column in _speech)
        {
            if (column.M_Character != name.M_Character && Meet(area, column.Area, gap)) return true;
        }

        return false;
    }

    static bool Meet(RectF a, RectF b, float gap) => a.X < b.X + b.Width + gap && b.X < a.X + a.Width + gap
        && a.Y < b.Y + b.Height + gap && b.Y < a.Y + a.Height + gap;
}
