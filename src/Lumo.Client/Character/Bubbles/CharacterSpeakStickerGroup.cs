namespace Lumo.Character;

/// <summary>
/// The speech bubbles over one head, oldest on top. Where columns of several people overlap, the one with the newest
/// line lies in front and the others are dimmed.
/// </summary>
public class CharacterSpeakStickerGroup : OverheadMark
{
    const float Usual = 0.9f, Dimmed = 0.5f;

    /// <summary>Farther away nothing can be heard.</summary>
    public float sightDistance = 30;

    public int capacity = 6;

    /// <summary>How much smaller than the column the area is in which it meets others.</summary>
    public int topOffset = 20, bottomOffset = 25, leftOffset = 15, rightOffset = 15;

    public AreaCollider edge;

    readonly List<CharacterSpeakSticker> _speakers = [];
    readonly List<CharacterSpeakStickerGroup> _triggerGroups = [];

    internal bool IsOwn => UserId == CharacterManager.OwnId;

    protected override bool IsWords => true;

    protected override int Height => Marks.GetBaseHeight(UserId) + Marks.GetArrowHeight(UserId)
        + Marks.GetNameHeight(UserId) + Marks.GetMasterHeight(UserId) + Marks.GetActionHeight(UserId);

    internal override bool IsInView => base.IsInView && _speakers.Count > 0 && Distance < sightDistance;

    /// <summary>Where columns of others overlap this one: whether one of them has a newer line, and an older one.</summary>
    (bool Newer, bool Older) Around
    {
        get
        {
            var around = (Newer: false, Older: false);
            if (_speakers is not [.., var own]) return around;
            foreach (var other in _triggerGroups)
            {
                if (!other || !other.IsInView || other._speakers is not [.., var line]) continue;
                around.Newer |= line.Age < own.Age;
                around.Older |= line.Age > own.Age;
            }

            return around;
        }
    }

    /// <param name="character">Who speaks.</param>
    /// <param name="speaker">A free bubble.</param>
    /// <param name="value">What is said.</param>
    /// <param name="chatPointID">The circle in which it is said; 0 for none.</param>
    /// <param name="shown">The user can hear it.</param>
    public void Speak(
        LumoCharaCon character, CharacterSpeakSticker speaker, string value, ulong chatPointID, bool shown)
    {
        Follow(character);
        StopTyping();
        if (_speakers.Count >= capacity) _speakers[0].ShutUp(now: true);
        Take(speaker);
        speaker.Speak(value, chatPointID, shown);
        Ui.Rebuild(Rect);
    }

    /// <param name="character">Who is typing.</param>
    /// <param name="free">Asked for a free bubble when there is none yet.</param>
    /// <param name="value">Begins or stops.</param>
    public void PrepareSpeak(LumoCharaCon character, Func<CharacterSpeakSticker> free, bool value)
    {
        Follow(character);
        if (_speakers.Count == 0 && value) Take(free());
        if (_speakers is [.., var newest]) newest.PrepareSpeak(value);
        Ui.Rebuild(Rect);
    }

    public void StopTyping()
    {
        if (_speakers is [.., var newest]) newest.PrepareSpeak(false);
    }

    protected override float AlphaAt(float distance)
    {
        var around = Around;
        foreach (var speaker in _speakers) speaker.Covers = around is { Newer: false, Older: true };
        return distance >= sightDistance ? 0 : around.Newer ? Dimmed : Usual;
    }

    protected override void OnView()
    {
        base.OnView();
        var size = Rect.Area.Size;
        edge.Size = Vector2.Max(size - new Vector2(leftOffset + rightOffset, topOffset + bottomOffset), Vector2.Zero);
        edge.Offset = size / 2 + new Vector2(leftOffset - rightOffset, bottomOffset - topOffset) / 2;
    }

    protected override void OnTriggerEnter(AreaCollider other)
    {
        if (other.Get<CharacterSpeakStickerGroup>().OrNull() is not { } column || _triggerGroups.Contains(column))
            return;
        _triggerGroups.Add(column);
    }

    protected override void OnTriggerExit(AreaCollider other) =>
        _triggerGroups.RemoveAll(column => !column || column.Object == other.Object);

    protected override void OnDestroyed()
    {
        foreach (var speaker in _speakers) speaker.ShutUpCallback -= Forget;
    }

    void Take(CharacterSpeakSticker speaker)
    {
        speaker.Node.SetParent(Node, keepWorld: false);
        speaker.Node.MoveLast();
        speaker.Object.Active = true;
        speaker.SetMode(light: UserId == CharacterManager.OwnId);
        speaker.ShutUpCallback += Forget;
        _speakers.Add(speaker);
        Node.MoveLast();
    }

    void Forget(CharacterSpeakSticker speaker) => _speakers.Remove(speaker);
}
