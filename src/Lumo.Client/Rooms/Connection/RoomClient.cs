using Google.Protobuf;
using Lumo.Protocol.Rooms;

namespace Lumo.App.Net.Multiplayer;

public enum RoomState { Offline, Connecting, Ready, Entering, InRoom, Leaving, Closing }

/// <summary>
/// The client of the room service. All it knows changes, and all its callbacks run, inside <see cref="Pump"/>.
/// Operations answer whether they were accepted; what comes of them is told by a callback. Main thread only, but for
/// the sounds: beside each room there is one for the voices of its members, with a line of its own.
/// </summary>
public sealed class RoomClient
{
    /// <summary>Who hears a signal, in the order of <see cref="ReceiverGroup"/>.</summary>
    static readonly To[] Receivers = [To.Others, To.All, To.Master];

    readonly Line _kind;
    RoomLine? _line;
    uint _lastCall = RoomLine.HelloId;
    uint _entering;
    How _how;
    string? _farewell;

    public RoomClient(Line kind = Line.Rooms) => (_kind, Self) = (kind, new(this));

    /// <summary>Connected, and ready to enter a room.</summary>
    public event Action? Ready;

    /// <summary>The connection has ended or never came about.</summary>
    public event Action<string>? Dropped;

    public event Action? RoomCreated, RoomEntered;
    public event Action<int, string>? CreateFailed, EnterFailed, RandomFailed;

    /// <summary>Asked for when the state is Ready, else by a lost connection.</summary>
    public event Action? RoomLeft;

    /// <summary>A member that has left is no longer among the members.</summary>
    public event Action<RoomMember>? MemberEntered, MemberLeft, MasterChanged;

    public event Action<IReadOnlyDictionary<string, object>>? RoomChanged;
    public event Action<RoomMember, IReadOnlyDictionary<string, object>>? MemberChanged;

    /// <summary>Code, text and sender of a signal.</summary>
    public event Action<int, string, RoomMember>? Received;

    /// <summary>User id, on line, and the name of the room or an empty text.</summary>
    public event Action<IReadOnlyList<(string User, bool Online, string Room)>>? UsersFound;

    /// <summary>The number of a member, and what is heard of them; on a thread of the connection, at once.</summary>
    public event Action<int, ByteString>? Spoken;

    public RoomState State { get; private set; }

    public bool IsConnected => State is not (RoomState.Offline or RoomState.Connecting or RoomState.Closing);

    public bool IsReady => State == RoomState.Ready;

    public bool IsInRoom => State == RoomState.InRoom;

    /// <summary>None outside a room.</summary>
    public RoomPlace? Room { get; private set; }

    public OwnMember Self { get; }

    /// <summary>The service's clock, the same for all members.</summary>
    public double Seconds => (_line?.Milliseconds ?? 0) / 1000d;

    /// <inheritdoc cref="Seconds"/>
    public int Milliseconds => unchecked((int)(_line?.Milliseconds ?? 0));

    /// <summary>
    /// On the service's clock, when that happened in the room of which a callback tells. All members get the same time.
    /// </summary>
    public double HeardSeconds { get; private set; }

    /// <summary>Ends with exactly one of <see cref="Ready"/> and <see cref="Dropped"/>.</summary>
    public bool Connect(RoomSettings settings)
    {
        if (State != RoomState.Offline || settings.Host == "") return false;
        _line = new(settings, _kind, sound => Spoken?.Invoke(sound.From, sound.Data));
        (_farewell, State) = (null, RoomState.Connecting);
        return true;
    }

    public void Disconnect()
    {
        if (State is RoomState.Offline or RoomState.Closing) return;
        State = RoomState.Closing;
        _line!.Close();
    }

    /// <summary>Any fitting room of this size whose listed properties have these values.</summary>
    /// <param name="limit">How many people the room holds.</param>
    /// <param name="expected">Its listed properties.</param>
    /// <param name="reserved">User ids for whom places are kept.</param>
    public bool EnterRandom(int limit, IReadOnlyDictionary<string, object> expected, IEnumerable<string>? reserved = null) =>
        Ask(new() { How = How.Random, Limit = limit, Expected = { Entries(expected) }, Reserved = { reserved ?? [] } });

    public bool Create(string name, Options options, IEnumerable<string>? reserved = null) =>
        Ask(new() { How = How.Create, Name = name, Options = options, Reserved = { reserved ?? [] } });

    /// <param name="name">Of the room.</param>
    /// <param name="options">They count only when this makes the room.</param>
    /// <param name="reserved">User ids for whom places are kept, and who may come into a hidden room.</param>
    public bool EnterOrCreate(string name, Options options, IEnumerable<string>? reserved = null) =>
        Ask(new() { How = How.JoinOrCreate, Name = name, Options = options, Reserved = { reserved ?? [] } });

    public bool Enter(string name) => Ask(new() { How = How.Join, Name = name });

    public bool Leave()
    {
        if (!IsInRoom) return false;
        State = RoomState.Leaving;
        Send(new() { Leave = true });
        return true;
    }

    /// <summary>To everybody, the sender included, also when it changes nothing.</summary>
    public void SetRoom(params IEnumerable<(string Key, object Value)> entries) =>
        ChangeRoom(new() { Entries = { entries.Select(entry => RoomValues.Entry(entry.Key, entry.Value)) } });

    /// <summary>Whether others may still come.</summary>
    public void SetOpen(bool open) => ChangeRoom(new() { SetOpen = true, Open = open });

    /// <summary>Whether strangers find the room.</summary>
    public void SetVisible(bool visible) => ChangeRoom(new() { SetVisible = true, Visible = visible });

    public void Send(int code, string text, ReceiverGroup to)
    {
        if (IsInRoom) Send(new() { Signal = new() { Code = code, Text = text, To = Receivers[(int)to] } });
    }

    /// <summary>To all others in a room for voices. From any thread.</summary>
    public void Speak(ReadOnlySpan<byte> sound)
    {
        if (IsInRoom) _line?.Send(new() { Sound = ByteString.CopyFrom(sound) });
    }

    /// <summary>Answered by <see cref="UsersFound"/>.</summary>
    public void Find(params IEnumerable<string> users)
    {
        if (IsConnected) Send(new() { Find = new() { Ids = { users } } });
    }

    /// <summary>Once a frame: everything that has happened since.</summary>
    public void Pump()
    {
        while (_line is { } line && line.TryHear(out var told))
        {
            if (told.At != 0) HeardSeconds = told.At / 1000d;
            try
            {
                Hear(told);
            }
            catch (Exception e)
            {
                EngineLog.Exception(e);
            }
        }

        if (_line?.End is { } cause) Drop(_farewell ?? cause);
    }

    public static Options OptionsFor(
        int limit, bool hidden, IReadOnlyDictionary<string, object> properties, params IEnumerable<string> listed) =>
        new() { Limit = limit, Hidden = hidden, Listed = { listed }, Properties = { Entries(properties) } };

    /// <summary>False outside a room.</summary>
    internal bool SetOwn(IEnumerable<(string Key, object Value)> entries)
    {
        if (!IsInRoom) return false;
        var change = new Change { Entries = { entries.Select(entry => RoomValues.Entry(entry.Key, entry.Value)) } };
        Send(new() { Self = change });
        return true;
    }

    static IEnumerable<Entry> Entries(IReadOnlyDictionary<string, object> table) =>
        table.Select(entry => RoomValues.Entry(entry.Key, entry.Value));

    static Dictionary<string, object> Changes(Change change)
    {
        var changes = new Dictionary<string, object>();
        RoomValues.Merge(changes, change.Entries);
        return changes;
    }

    bool Ask(Enter enter)
    {
        if (!IsReady) return false;
        State = RoomState.Entering;
        _how = enter.How;
        enter.Nick = Self.Nick;
        enter.Own.Add(Entries(Self.Prepared));
        _entering = Send(new() { Enter = enter });
        return true;
    }

    void ChangeRoom(Change change)
    {
        if (IsInRoom) Send(new() { Room = change });
    }

    uint Send(Call call)
    {
        call.Id = ++_lastCall;
        _line!.Send(call);
        return call.Id;
    }

    void Hear(Told told)
    {
        if (told.Code != RoomProtocol.Done)
        {
            Refuse(told);
            return;
        }

        switch (told.BodyCase)
        {
            case Told.BodyOneofCase.Clock when told.Answers == RoomLine.HelloId && State == RoomState.Connecting:
                State = RoomState.Ready;
                Ready?.Invoke();
                break;
            case Told.BodyOneofCase.Joined when State == RoomState.Entering:
                (Room, State) = (new(told.Joined), RoomState.InRoom);
                if (Room.Own.Number == 1) RoomCreated?.Invoke();
                RoomEntered?.Invoke();
                break;
            case Told.BodyOneofCase.Left when Room != null:
                Room = null;
                if (State != RoomState.Closing) State = RoomState.Ready;
                RoomLeft?.Invoke();
                break;
            case Told.BodyOneofCase.Found:
                UsersFound?.Invoke([.. told.Found.Users.Select(one => (one.User, one.Online, one.Room))]);
                break;
            case Told.BodyOneofCase.Closing:
                _farewell = told.Closing;
                break;
            default:
                if (IsInRoom) HearInRoom(told, Room!);
                break;
        }
    }

    void HearInRoom(Told told, RoomPlace room)
    {
        switch (told.BodyCase)
        {
            case Told.BodyOneofCase.Entered:
                var newcomer = new RoomMember(told.Entered);
                room.Add(newcomer);
                MemberEntered?.Invoke(newcomer);
                break;
            case Told.BodyOneofCase.Gone when room.Find(told.Gone) is { } leaver:
                room.Remove(leaver);
                MemberLeft?.Invoke(leaver);
                break;
            case Told.BodyOneofCase.Master when room.Find(told.Master) is { } master:
                room.MasterNumber = told.Master;
                MasterChanged?.Invoke(master);
                break;
            case Told.BodyOneofCase.Changed when told.Changed.Member == 0:
                room.Merge(told.Changed.Change);
                if (told.Changed.Change.Entries.Count > 0) RoomChanged?.Invoke(Changes(told.Changed.Change));
                break;
            case Told.BodyOneofCase.Changed when room.Find(told.Changed.Member) is { } member:
                member.Merge(told.Changed.Change.Entries);
                MemberChanged?.Invoke(member, Changes(told.Changed.Change));
                break;
            case Told.BodyOneofCase.Raised when room.Find(told.Raised.From) is { } sender:
                Received?.Invoke(told.Raised.Code, told.Raised.Text, sender);
                break;
        }
    }

    void Refuse(Told told)
    {
        EngineLog.Info($"The room service refuses: {told.Reason} ({told.Code})");
        if (told.Answers == RoomLine.HelloId) _farewell = told.Reason;
        if (told.Answers != _entering || State != RoomState.Entering) return;

        State = RoomState.Ready;
        var failed = _how switch { How.Random => RandomFailed, How.Create => CreateFailed, _ => EnterFailed };
        failed?.Invoke(told.Code, told.Reason);
    }

    void Drop(string cause)
    {
        State = RoomState.Closing;
        if (Room != null)
        {
            Room = null;
            RoomLeft?.Invoke();
        }

        (_line, State) = (null, RoomState.Offline);
        Dropped?.Invoke(cause);
    }
}
