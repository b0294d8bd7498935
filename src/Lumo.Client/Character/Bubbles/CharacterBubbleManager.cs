using Com.Orvin.Protobuf.Im;

namespace Lumo.Character;

/// <summary>
/// What hovers over the heads: names, marks and speech. They stand on each other in a fixed order, so each asks here for
/// the heights of those below it.
/// </summary>
public class CharacterBubbleManager : Singleton<CharacterBubbleManager>
{
    const int Base = 20, Arrow = 28, ArrowInPlaceOfName = 46, Name = 84, Master = 58, ActionIcon = 123;

    readonly MarkTable<CharacterNameSticker> _names = new();
    readonly MarkTable<CharacterReadySticker> _ready = new();
    readonly MarkTable<MasterClientSticker> _masters = new();
    readonly MarkTable<CharacterPublishSticker> _publishing = new();
    readonly MarkTable<CharacterSpeakStickerGroup> _columns = new();
    readonly List<CharacterSpeakSticker> _speakers = [];
    readonly HashSet<long> _actionIcons = [], _voices = [];
    MarkRoom? _room;

    /// <summary>Whose head carries the arrow of the selected person; 0 for nobody.</summary>
    public long arrowID { get; set; }

    /// <summary>The circle in which the own user sits; 0 for none. What is said there can then be read.</summary>
    public ulong ChatPointID
    {
        get;
        set
        {
            field = value;
            foreach (var speaker in _speakers.Where(speaker => speaker && speaker.ChatPointID == value)) speaker.Show();
        }
    }

    /// <summary>The own face on the screen, from its middle; empty while it is not seen.</summary>
    public RectF OwnFace => _room.OrNull()?.SeenFace ?? default;

    Node Root
    {
        get
        {
            if (field) return field;
            field = SceneObject.Find("TrackRoot")!.Node;
            _room = field.Object.Add<MarkRoom>();
            return field;
        }
    }

    /// <summary>At every sign-in.</summary>
    public void Init()
    {
        var server = LumoNetworkManager.Instance;
        server.RegisterNoticeObserver(
            LumoNotification.SPEAK, nameof(ReceiveSpeakResponse), this, typeof(ImMsgPushReq));
        server.RegisterNoticeObserver(
            LumoNotification.PREPARESPEAK, nameof(ReceivePrepareSpeakResponse), this, typeof(ImMsgInputStatusPushReq));
    }

    public void ReceiveSpeakResponse(ImMsgPushReq push) => Speak((long)push.SenderId, push.Content, push.GroupId);

    public void ReceivePrepareSpeakResponse(ImMsgInputStatusPushReq push) =>
        PrepareSpeak((long)push.SenderId, push.Status == ImMsgInputStatus.BeginInput);

    public int GetBaseHeight(long userId) => Base;

    public int GetArrowHeight(long userId) => userId == arrowID ? Arrow : 0;

    public int GetNameHeight(long userId) =>
        _names[userId].OrNull() is { } name ? Name + name.Lifted : userId == arrowID ? ArrowInPlaceOfName : 0;

    public int GetMasterHeight(long userId) => _masters[userId] ? Master : 0;

    public int GetActionHeight(long userId) => _actionIcons.Contains(userId) ? ActionIcon : 0;

    /// <summary>For a user without an avatar nothing happens; so below.</summary>
    public void ShowName(long userId, string value)
    {
        if (AvatarOf(userId).OrNull() is not { } avatar) return;
        var name = _names.Get(userId, Root);
        name.SetName(avatar, value);
        if (_ready[userId]) _ready.Get(userId, name.Node);
    }

    /// <summary>Brings the badge beside a name up to date, if the name is shown.</summary>
    public void ShowFriendship(long userId) => _names[userId].OrNull()?.ShowFriendship();

    public void ClearName(long userId)
    {
        // Who is ready stays so without a name.
        if (_names[userId] && _ready[userId]) _ready.Get(userId, Root);
        _names.Remove(userId);
    }

    public void ClearAllName() => _names.Clear();

    /// <summary>The name of whoever can be heard speaking says so.</summary>
    public void ShowVoice(long userId, bool speaks)
    {
        if (speaks) _voices.Add(userId);
        else _voices.Remove(userId);
    }

    public bool IsSpeaking(long userId) => _voices.Contains(userId);

    public void CanShowAllName(bool state) => _names.Show(state);

    /// <summary>The user must have a name.</summary>
    public void Ready(long userId)
    {
        if (AvatarOf(userId) && _names[userId].OrNull() is { } name) _ready.Get(userId, name.Node);
    }

    public void CancelReady(long userId) => _ready.Remove(userId);

    public void AllCancelReady() => _ready.Clear();

    /// <summary>There is one host.</summary>
    public void MasterClientMark(long userId)
    {
        if (AvatarOf(userId).OrNull() is not { } avatar) return;
        if (!_masters[userId]) _masters.Clear();
        _masters.Get(userId, Root).MasterClientMark(avatar);
    }

    public void ClearMasterClientMark() => _masters.Clear();

    public void CanShowMasterClientMark(bool state) => _masters.Show(state);

    /// <summary>The user must have a name. Hidden until <see cref="CanShowPublishAllMark"/>.</summary>
    public void Publish(long userId)
    {
        if (AvatarOf(userId).OrNull() is not { } avatar || !_names[userId]) return;
        var mark = _publishing.Get(userId, Root);
        mark.CharacterPublishMark(avatar);
        mark.Object.Active = false;
    }

    public void ClearPublish(long userId) => _publishing.Remove(userId);

    public void AllClearPublish() => _publishing.Clear();

    public void CanShowPublishAllMark(bool state) => _publishing.Show(state);

    /// <param name="userId">Who speaks.</param>
    /// <param name="value">What is said.</param>
    /// <param name="speakerChatPointID">The circle in which it is said; 0 for everybody.</param>
    public void Speak(long userId, string value, ulong speakerChatPointID = 0)
    {
        if (AvatarOf(userId).OrNull() is not { } avatar) return;
        var isHeard = speakerChatPointID == 0 || speakerChatPointID == ChatPointID;
        _columns.Get(userId, Root).Speak(avatar, FreeSpeaker(), value, speakerChatPointID, isHeard);
    }

    public void PrepareSpeak(long userId, bool value)
    {
        if (AvatarOf(userId).OrNull() is { } avatar)
            _columns.Get(userId, Root).PrepareSpeak(avatar, FreeSpeaker, value);
    }

    /// <summary>Who has stopped typing while the link was lost is not heard of any more.</summary>
    public void AllStopTyping()
    {
        foreach (var column in _columns.All) column.StopTyping();
    }

    public void AllShutUp()
    {
        _columns.Clear();
        foreach (var speaker in _speakers) EngineObject.Destroy(speaker.OrNull()?.Object);
        _speakers.Clear();
    }

    /// <summary>What the user has said, and is about to say, goes at once.</summary>
    public void ShutUp(long userId) => _columns.Remove(userId);

    /// <summary>Keeps room for an icon over the head.</summary>
    public void AddActionIcon(long userId) => _actionIcons.Add(userId);

    public void RemoveActionIcon(long userId) => _actionIcons.Remove(userId);

    public void ClearAll()
    {
        ClearAllName();
        AllCancelReady();
        ClearMasterClientMark();
        AllShutUp();
        AllClearPublish();
    }

    public void ClearAll(long userId)
    {
        ClearName(userId);
        CancelReady(userId);
        ClearPublish(userId);
        _masters.Remove(userId);
        _columns.Remove(userId);
        _actionIcons.Remove(userId);
    }

    /// <summary>What <see cref="MarkRoom"/> keeps apart, as far as it can be seen now.</summary>
    internal void FindInView(
        List<CharacterNameSticker> names, List<CharacterSpeakStickerGroup> speech, List<MasterClientSticker> hosts,
        List<CharacterPublishSticker> publishing)
    {
        _names.FindInView(names);
        _columns.FindInView(speech);
        _masters.FindInView(hosts);
        _publishing.FindInView(publishing);
    }

    internal bool IsReady(long userId) => _ready[userId];

    static LumoCharaCon? AvatarOf(long userId) => CharacterManager.Instance.GetController(userId).OrNull();

    CharacterSpeakSticker FreeSpeaker()
    {
        _speakers.RemoveAll(speaker => !speaker);
        if (_speakers.Find(speaker => !speaker.Object.Active).OrNull() is { } free) return free;
        var template = Assets.Load<SceneObject>("Sticker/" + nameof(CharacterSpeakSticker))!;
        var made = EngineObject.Copy(template, Root).Get<CharacterSpeakSticker>()!;
        _speakers.Add(made);
        return made;
    }
}
