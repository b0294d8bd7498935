using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.People;
using Microsoft.Data.Sqlite;

namespace Lumo.Server.World;

/// <summary>
/// Keeps on the disk who is where, so that people find their places again when the program has ended meanwhile.
/// </summary>
internal sealed class Whereabouts(Backend backend) : IArea, IAsyncDisposable
{
    static readonly TimeSpan Interval = TimeSpan.FromSeconds(5);

    readonly Lock _saving = new();
    ITimer? _timer;

    public void Map(RouteTable routes) =>
        _timer = backend.Options.Clock.CreateTimer(_ => backend.World.Post(Save), null, Interval, Interval);

    /// <summary>The world has ended, and everybody stands still.</summary>
    public async ValueTask DisposeAsync()
    {
        if (_timer != null) await _timer.DisposeAsync();
        Write(People());
    }

    public void Enter(Sql sql, long account, WorldRoom room, Pose pose) => sql.Run("""
        INSERT OR REPLACE INTO whereabouts (account, room, map, channel, x, y, z, turn, seen)
        VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9)
        """, account, (long)room.Id, room.Map.Id, room.Channel,
        pose.Position.X, pose.Position.Y, pose.Position.Z, pose.Angle.Y, backend.Now);

    public void Forget(long account)
    {
        if (account < Accounts.FirstId) return;
        backend.Db.Write(sql => sql.Run("DELETE FROM whereabouts WHERE account = ?1", account));
    }

    /// <summary>Puts somebody back whose place outlasted the program.</summary>
    public void Restore(Visitor visitor)
    {
        var since = backend.Now - backend.Options.PlaceHoldSeconds * 1000L;
        var left = backend.Db.Read(sql => sql.Row(
            "SELECT map, channel, x, y, z, turn FROM whereabouts WHERE account = ?1 AND seen BETWEEN ?2 AND ?3",
            row => new
            {
                Map = backend.Atlas.Find((ulong)row.GetInt64(0)),
                Channel = row.GetInt64(1),
                Pose = new Pose(new(row.GetFloat(2), row.GetFloat(3), row.GetFloat(4)), new(0, row.GetFloat(5), 0)),
            }, visitor.Id, since, backend.Now));
        if (left?.Map == null || !backend.Area<Maps>().IsOpen(left.Map)) return;

        var travel = backend.Area<Travel>();
        var room = travel.FindRoom(left.Map, left.Channel, visitor.Id);
        backend.Db.Write(sql => Enter(sql, visitor.Id, room, left.Pose));
        travel.Admit(visitor, room, left.Pose);
    }

    void Save()
    {
        var people = People();
        if (people.Count > 0) Task.Run(() => Write(people));
    }

    List<(Member Member, Pose Pose, long Seen)> People() =>
    [
        .. from room in backend.Area<Travel>().Rooms
        from member in room.Members
        where member.Id >= Accounts.FirstId
        select (member, member.Pose, member.Visitor.LostAt ?? backend.Now),
    ];

    void Write(List<(Member Member, Pose Pose, long Seen)> people)
    {
        lock (_saving)
        {
            try
            {
                backend.Db.Write(sql => people.ForEach(person => sql.Run("""
                    UPDATE whereabouts SET x = ?3, y = ?4, z = ?5, turn = ?6, seen = ?7 WHERE account = ?1 AND room = ?2
                    """, person.Member.Id, (long)person.Member.Room.Id, person.Pose.Position.X, person.Pose.Position.Y,
                    person.Pose.Position.Z, person.Pose.Angle.Y, person.Seen)));
            }
            catch (Exception failure) when (failure is SqliteException or ObjectDisposedException)
            {
                backend.Log.Write($"World: places were not kept: {failure.Message}");
            }
        }
    }
}
