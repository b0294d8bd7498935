using Lumo.Server.Data;
using Lumo.Server.Http;
using Microsoft.Data.Sqlite;

namespace Lumo.Server.People;

/// <summary>Reads people. Counts are counted, never stored, so they cannot drift.</summary>
internal sealed class Profiles(Backend backend)
{
    const string Query = $"""
        SELECT a.id, a.uid, a.role, a.name, a.gender, a.birthday, a.intro, a.email, a.area, a.avatar, a.cover,
            a.created, a.updated, a.deactivated IS NOT NULL, a.erased IS NOT NULL,
            (SELECT count(*) FROM post WHERE account = ?1 AND status = 1),
            (SELECT count(*) FROM follow WHERE target = ?1),
            (SELECT count(*) FROM follow WHERE account = ?1),
            (SELECT count(*) FROM friendship JOIN account o ON o.id = high AND o.deactivated IS NULL WHERE low = ?1)
                + (SELECT count(*) FROM friendship JOIN account o ON o.id = low AND o.deactivated IS NULL WHERE high = ?1),
            EXISTS (SELECT 1 FROM follow WHERE account = ?2 AND target = ?1)
                * (1 + EXISTS (SELECT 1 FROM follow WHERE account = ?1 AND target = ?2)),
            ifnull(f.level, 0), ifnull(f.score, 0),
            EXISTS (SELECT 1 FROM friend_request WHERE account = ?2 AND target = ?1 AND status = 1),
            ifnull(b.id, 0),
            (b.id IS NOT NULL) + 2 * EXISTS (SELECT 1 FROM block WHERE account = ?1 AND target = ?2),
            {Teams.IsTaken}
        FROM account a
        LEFT JOIN friendship f ON f.low = min(?1, ?2) AND f.high = max(?1, ?2)
        LEFT JOIN block b ON b.account = ?2 AND b.target = ?1
        WHERE a.id = ?1
        """;

    /// <summary>Also accounts that sleep or are erased; refuses an id that never was.</summary>
    public Person Read(Sql sql, long account, Asker asker)
    {
        var person = sql.Row(Query, ToPerson, account, asker.Id, backend.Now) ?? throw new Refusal("accountGone");
        if (backend.Residents.Find(account) is not { } resident) return person;

        var language = asker.Language;
        return person with
        {
            Name = resident.Name[language],
            Intro = resident.Intro[language],
            Area = resident.Area[language],
        };
    }

    /// <summary>Refuses accounts that are gone or asleep.</summary>
    public Person ReadActive(Sql sql, long account, Asker asker)
    {
        var person = Read(sql, account, asker);
        Refusal.Unless(!person.IsAsleep, person.IsErased ? "accountGone" : "accountAsleep");
        return person;
    }

    public object OwnRecord(long account) => ReadSelf(account).AsUser();

    /// <summary>What people who meet the account in a room learn of it.</summary>
    public object Card(long account) => (ReadSelf(account) with { Email = "" }).AsUser();

    Person ReadSelf(long account) => backend.Db.Read(sql => Read(sql, account, new(account, default)));

    Person ToPerson(SqliteDataReader row) => new(
        Id: row.GetInt64(0), Uid: row.GetString(1), (Role)row.GetInt32(2), Name: row.GetString(3),
        Gender: row.GetInt32(4), Birthday: row.GetString(5), Intro: row.GetString(6), Email: row.GetString(7),
        Area: row.GetString(8), Avatar: row.GetString(9), Cover: row.GetString(10),
        CreateTime: backend.TimeText(row.GetInt64(11)), UpdateTime: backend.TimeText(row.GetInt64(12)),
        IsAsleep: row.GetBoolean(13), IsErased: row.GetBoolean(14), StatusIn(row),
        StreamCount: row.GetInt32(15), FollowerCount: row.GetInt32(16), FollowingCount: row.GetInt32(17),
        FriendsCount: row.GetInt32(18), IsFollowing: row.GetInt32(19), FriendshipLevel: row.GetInt32(20),
        FriendshipScore: row.GetInt32(21), IsAsked: row.GetBoolean(22), BlockId: row.GetInt64(23),
        UserBlockStatus: row.GetInt32(24), IsInTeam: row.GetBoolean(25));

    /// <summary>Who was blocked does not see when the other comes and goes.</summary>
    OnlineStatus StatusIn(SqliteDataReader row) =>
        row.GetInt32(24) >= 2 ? OnlineStatus.Offline : backend.Presence[row.GetInt64(0)];
}
