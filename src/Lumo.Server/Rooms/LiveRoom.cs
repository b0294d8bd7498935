using Lumo.Protocol;
using Lumo.Protocol.Rooms;

namespace Lumo.Server.Rooms;

/// <summary>
/// A room while somebody is in it. All members hear everything in the same order, their own doings included.
/// </summary>
internal sealed class LiveRoom
{
    const int MostMembers = 16;

    readonly List<Guest> _members = [];
    readonly HashSet<string> _reserved = [];
    readonly PropertyTable _properties = new();
    readonly Func<long> _clock;
    readonly string[] _listed;
    int _lastNumber;

    /// <param name="name">No other room of its kind may have it.</param>
    /// <param name="options">As whoever opens it wants them.</param>
    /// <param name="clock">The service's, in milliseconds.</param>
    public LiveRoom(string name, Options options, Func<long> clock)
    {
        (Name, _clock) = (name, clock);
        Limit = Math.Clamp(options.Limit, 1, MostMembers);
        IsVisible = !options.Hidden;
        _listed = [.. options.Listed];
        _properties.Merge(options.Properties);
    }

    /// <summary>The last member has left.</summary>
    public event Action? Emptied;

    public string Name { get; }
    public int Limit { get; }
    public bool IsOpen { get; private set; } = true;
    public bool IsVisible { get; private set; }

    public Value? this[string key] => _properties[key];

    /// <summary>In the order of their numbers, so the first one is the master.</summary>
    public IReadOnlyList<Guest> Members => _members;

    /// <summary>Whether these users fit in beside those who are here or still expected.</summary>
    public bool HasPlaceFor(IEnumerable<string> users) =>
        _members.Select(member => member.User).Concat(_reserved).Concat(users).Distinct().Count() <= Limit;

    /// <summary>Whether strangers who ask for this find the room.</summary>
    public bool Matches(IEnumerable<Entry> expected) =>
        expected.All(entry => _listed.Contains(entry.Key) && Equals(_properties[entry.Key], entry.Value));

    /// <summary>The guest has still to be told of it.</summary>
    public void Enter(Guest guest, Enter entry)
    {
        var properties = new PropertyTable();
        properties.Merge(entry.Own);
        (guest.Room, guest.Number, guest.Nick, guest.Properties) = (this, ++_lastNumber, entry.Nick, properties);
        _reserved.UnionWith(entry.Reserved);
        _reserved.Remove(guest.User);
        TellAll(new Told { Entered = guest.Record });
        _members.Add(guest);
    }

    public void Leave(Guest guest)
    {
        var wasMaster = _members[0] == guest;
        _members.Remove(guest);
        guest.Room = null;
        if (_members.Count == 0)
        {
            Emptied?.Invoke();
            return;
        }

        if (wasMaster) TellAll(new Told { Master = _members[0].Number });
        TellAll(new Told { Gone = guest.Number });
    }

    /// <summary>Everybody is told, also when it changes nothing: each report counts.</summary>
    public void Change(Change change)
    {
        _properties.Merge(change.Entries);
        if (change.SetOpen) IsOpen = change.Open;
        if (change.SetVisible) IsVisible = change.Visible;
        TellAll(new Told { Changed = new() { Change = change } });
    }

    /// <inheritdoc cref="Change"/>
    public void ChangeMember(Guest member, IEnumerable<Entry> entries)
    {
        var change = new Change { Entries = { entries } };
        member.Properties.Merge(change.Entries);
        TellAll(new Told { Changed = new() { Member = member.Number, Change = change } });
    }

    public void Signal(Guest from, Signal signal)
    {
        var told = new Told { Raised = new() { From = from.Number, Code = signal.Code, Text = signal.Text } };
        switch (signal.To)
        {
            case To.All:
                TellAll(told);
                break;
            case To.Others:
                TellAll(told, except: from);
                break;
            case To.Master:
                _members[0].Tell(told);
                break;
            default:
                throw new RoomRefusal(RoomProtocol.Refused, "unknown receivers");
        }
    }

    public void Speak(Guest from, Google.Protobuf.ByteString sound) =>
        TellAll(new Told { Sound = new() { From = from.Number, Data = sound } }, except: from);

    void TellAll(Told told, Guest? except = null)
    {
        told.At = _clock();
        foreach (var member in _members)
        {
            if (member != except) member.Tell(told);
        }
    }

    public Room RecordFor(Guest guest) => new()
    {
        Name = Name, Limit = Limit, Open = IsOpen, Visible = IsVisible, Master = _members[0].Number,
        Listed = { _listed }, Properties = { _properties.Entries },
        Members = { _members.Select(member => member.Record) }, Own = guest.Number,
    };
}
