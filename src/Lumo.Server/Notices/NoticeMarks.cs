using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.People;
using Lumo.Server.Posts;

namespace Lumo.Server.Notices;

/// <summary>How many more there are of one kind, or fewer, and when the last came.</summary>
internal sealed record News(NoticeType Type, int Count, long Last);

/// <summary>
/// Remembers what an account has seen, and how many unseen notices its client counts. The client adds up what it gets: it
/// is told of the difference, also when something is taken back. A new sign-in begins with nothing.
/// </summary>
internal sealed class NoticeMarks
{
    /// <summary>Of one kind; clients show no larger number.</summary>
    const int MostCounted = 100;

    /// <summary>
    /// Where the client counts more or fewer than are unseen, or may do so, since its question comes again. A mention
    /// counts as long as the post can be seen, since only the post is listed.
    /// </summary>
    static readonly string Changed = $"""
        SELECT kind, seen, held, CASE kind
                WHEN 5 THEN (SELECT count(*) FROM (SELECT 1 FROM friend_request
                    WHERE target = ?1 AND id > seen AND status = 1 AND account NOT IN {Asker.Strangers} LIMIT {MostCounted}))
                WHEN 6 THEN (SELECT count(*) FROM official WHERE id > seen)
                WHEN 7 THEN ?2 > 0 AND ?3 > seen
                ELSE (SELECT count(*) FROM (SELECT 1 FROM notice n
                    WHERE account = ?1 AND type = kind AND id > seen AND taken_back = 0 AND actor NOT IN {Asker.Strangers}
                        AND (kind <> 4 OR EXISTS (SELECT 1 FROM post p WHERE p.id = n.post AND {PostReader.Visible}))
                    LIMIT {MostCounted}))
            END AS unseen
        FROM (
            SELECT column1 AS kind, ifnull(seen, 0) AS seen, question,
                ifnull(CASE question WHEN ?4 THEN held_before ELSE held END, 0) AS held
            FROM (VALUES (1), (2), (3), (4), (5), (6), (7), (8)) LEFT JOIN notice_mark ON account = ?1 AND kind = column1)
        WHERE unseen <> held OR question = ?4
        """;

    readonly Backend _backend;

    public NoticeMarks(Backend backend)
    {
        _backend = backend;
        backend.Sessions.Opened += static (sql, account) =>
            sql.Run("UPDATE notice_mark SET held = 0 WHERE account = ?1", account);
    }

    /// <summary>
    /// What has changed since the caller was told. Every client asks for it all the time, and mostly there is nothing. Who got
    /// no answer asks again under the same number, also after the program was ended in the middle of it.
    /// </summary>
    public List<News> Tell(Call call)
    {
        var question = call.Header(Repeats.Header);
        if (!_backend.Db.Read(sql => sql.Any(Changed, call.Me, Completed(sql, call), Last, question))) return [];

        return _backend.Db.Write(sql =>
        {
            var changed = sql.Rows(Changed, row =>
                (Type: (NoticeType)row.GetInt32(0), Seen: row.GetInt64(1), Held: row.GetInt32(2), Unseen: row.GetInt32(3)),
                call.Me, Completed(sql, call), Last, question);
            return changed.ConvertAll(kind =>
            {
                Set(sql, call.Me, new(kind.Type, kind.Seen, kind.Unseen));
                if (question != "")
                {
                    sql.Run("UPDATE notice_mark SET question = ?3, held_before = ?4 WHERE account = ?1 AND kind = ?2",
                        call.Me, (int)kind.Type, question, kind.Held);
                }

                return new News(kind.Type, kind.Unseen - kind.Held, sql.Number(
                    "SELECT created FROM notice WHERE account = ?1 AND type = ?2 ORDER BY id DESC LIMIT 1",
                    call.Me, (int)kind.Type));
            });
        });
    }

    /// <summary>The last notice for those who have completed a role suit.</summary>
    int Last => _backend.Announcements.Official.Where(notice => notice.ForCollectors).Max(notice => (int?)notice.Id) ?? 0;

    /// <summary>When the caller did; 0 before.</summary>
    long Completed(Sql sql, Call call) => _backend.Showcase.FirstCompletion(sql, call.Me) ?? 0;

    /// <summary>The caller gets a page of this kind. On the first one is all that is new.</summary>
    /// <param name="newest">0 on an empty page.</param>
    public void See(Call call, NoticeType type, long newest)
    {
        if (call.Before() < long.MaxValue) return;

        var before = _backend.Db.Read(sql => Get(sql, call.Me, type));
        Mark after = new(type, Math.Max(before.Seen, newest), Held: 0);
        if (after == before) return;

        _backend.Db.Write(sql => Set(sql, call.Me, after));
        call.Lost += () => _backend.Db.Write(sql =>
        {
            if (Get(sql, call.Me, type) == after) Set(sql, call.Me, before);
        });
    }

    static Mark Get(Sql sql, long account, NoticeType type) =>
        sql.Row("SELECT seen, held FROM notice_mark WHERE account = ?1 AND kind = ?2",
            row => new Mark(type, row.GetInt64(0), row.GetInt32(1)), account, (int)type) ?? new(type, 0, 0);

    static void Set(Sql sql, long account, Mark mark) =>
        sql.Run("INSERT OR REPLACE INTO notice_mark (account, kind, seen, held) VALUES (?1, ?2, ?3, ?4)",
            account, (int)mark.Type, mark.Seen, mark.Held);

    /// <summary>The last notice of a kind that the account has seen, and how many later ones its client counts.</summary>
    sealed record Mark(NoticeType Type, long Seen, int Held);
}
