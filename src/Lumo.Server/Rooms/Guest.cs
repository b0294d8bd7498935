using System.Globalization;
using Lumo.Protocol.Rooms;
using Lumo.Server.People;

namespace Lumo.Server.Rooms;

/// <summary>Somebody who can be in a room, behind a connection or not.</summary>
internal sealed class Guest(Line line, string user, Action<Told> tell)
{
    public Line Line => line;

    public string User => user;

    public long Account { get; } = long.Parse(user, CultureInfo.InvariantCulture);

    /// <summary>Not a resident.</summary>
    public bool IsPerson => Account >= Accounts.FirstId;

    public LiveRoom? Room { get; set; }

    /// <summary>Who neither hears this one's voice nor reads their words: one of the two has blocked the other.</summary>
    public HashSet<long> Apart { get; set; } = [];

    /// <summary>Counts up in each room, and is never given twice.</summary>
    public int Number { get; set; }

    public string Nick { get; set; } = "";

    public PropertyTable Properties { get; set; } = new();

    public Member Record => new() { Number = Number, User = User, Nick = Nick, Properties = { Properties.Entries } };

    public void Tell(Told told) => tell(told);
}
