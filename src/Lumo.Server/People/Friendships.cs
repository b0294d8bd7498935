using Lumo.Server.Data;

namespace Lumo.Server.People;

/// <summary>Who is whose friend. Levels run from 1; 0 is no friendship.</summary>
internal sealed class Friendships(Backend backend)
{
    /// <summary>The two are friends now. Raised after the commit.</summary>
    public event Action<long, long>? Began;

    /// <summary>The first account has ended its friendship with the second. Raised after the commit.</summary>
    public event Action<long, long>? Ended;

    /// <summary>The first has blocked the second, friend or not. Raised after the commit.</summary>
    public event Action<long, long>? Blocked;

    public static int Level(Sql sql, long one, long other) => (int)sql.Number(
        "SELECT level FROM friendship WHERE low = min(?1, ?2) AND high = max(?1, ?2)", one, other);

    /// <summary>One of them has blocked the other.</summary>
    public static bool AreApart(Sql sql, long one, long other) =>
        sql.Any("SELECT 1 FROM block WHERE account IN (?1, ?2) AND target IN (?1, ?2)", one, other);

    /// <summary>Everybody of whom that holds for the account.</summary>
    public static HashSet<long> ApartFrom(Sql sql, long account) => [.. sql.Rows(
        "SELECT target FROM block WHERE account = ?1 UNION SELECT account FROM block WHERE target = ?1",
        row => row.GetInt64(0), account)];

    /// <summary>The number of the request that the first has made and the second not answered; 0 without one.</summary>
    public static long OpenRequest(Sql sql, long account, long target) => sql.Number(
        "SELECT id FROM friend_request WHERE target = ?2 AND account = ?1 AND status = ?3",
        account, target, (int)RequestStatus.Open);

    public void Settle(Sql sql, long request, RequestStatus status) =>
        sql.Run("UPDATE friend_request SET status = ?2, settled = ?3 WHERE id = ?1", request, (int)status, backend.Now);

    /// <summary>Also settles what the two had asked each other. False when they are friends already.</summary>
    /// <remarks>Call <see cref="TellBegan"/> after the commit.</remarks>
    public bool Begin(Sql sql, long one, long other)
    {
        sql.Run("""
            UPDATE friend_request SET status = ?3, settled = ?4
            WHERE account IN (?1, ?2) AND target IN (?1, ?2) AND status = ?5
            """, one, other, (int)RequestStatus.Accepted, backend.Now, (int)RequestStatus.Open);
        var isNew = sql.Run("INSERT OR IGNORE INTO friendship (low, high, at) VALUES (min(?1, ?2), max(?1, ?2), ?3)",
            one, other, backend.Now) > 0;
        if (!isNew) return false;

        backend.Deeds.Note(sql, Deed.MakeFriend, one, other);
        backend.Deeds.Note(sql, Deed.MakeFriend, other, one);
        return true;
    }

    /// <summary>False when they were none.</summary>
    /// <remarks>Call <see cref="TellEnded"/> after the commit.</remarks>
    public static bool End(Sql sql, long one, long other) =>
        sql.Run("DELETE FROM friendship WHERE low = min(?1, ?2) AND high = max(?1, ?2)", one, other) > 0;

    /// <summary>None for two who are no friends.</summary>
    public Growth? Grow(Sql sql, long one, long other, int points)
    {
        var rule = backend.Rules.Friendship;
        var today = backend.Today;
        var before = sql.Row("""
            SELECT level, score, CASE day WHEN ?3 THEN day_score ELSE 0 END FROM friendship
            WHERE low = min(?1, ?2) AND high = max(?1, ?2)
            """, row => new { Level = row.GetInt32(0), Score = row.GetInt32(1), Today = row.GetInt32(2) },
            one, other, today);
        if (before == null) return null;

        var gained = Math.Clamp(points, 0, Math.Max(0, rule.PerDay - before.Today));
        var level = Math.Max(before.Level, rule.Points.Count(start => start <= before.Score + gained));
        sql.Run("""
            UPDATE friendship SET level = ?3, score = ?4, day = ?5, day_score = ?6
            WHERE low = min(?1, ?2) AND high = max(?1, ?2)
            """, one, other, level, before.Score + gained, today, before.Today + gained);
        return new(gained, level, level > before.Level);
    }

    public void TellBegan(long one, long other) => Began?.Invoke(one, other);

    public void TellEnded(long by, long other) => Ended?.Invoke(by, other);

    public void TellBlocked(long by, long other) => Blocked?.Invoke(by, other);
}
