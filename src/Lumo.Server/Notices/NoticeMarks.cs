using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.People;
using Lumo.Server.Posts;

namespace Lumo.Server.Notices;

/// <summary>What is new of one kind: how much, and when the last came.</summary>
internal sealed record News(NoticeType Type, int Count, long Last);

/// <summary>
/// Remembers of what an account was told and what it has seen. The client adds up what it gets, so everything is counted
/// once; but a new sign-in begins with nothing, and is told again of all that was not seen.
/// </summary>
internal sealed class NoticeMarks
{
    /// <summary>A mention counts as long as the post can be seen, since only the post is listed.</summary>
    const string Fresh = $"""
        WITH mark AS (
            SELECT column1 AS kind, ifnull(CASE question WHEN ?4 THEN told_before ELSE told END, 0) AS told,
                ifnull(seen, 0) AS seen
            FROM (VALUES (1), (2), (3), (4), (5), (6), (7), (8)) LEFT JOIN notice_mark ON account = ?1 AND kind = column1)
        SELECT kind, sum(counts), max(at), seen, max(id), told FROM (
            SELECT mark.*, n.id, n.created AS at, taken_back = 0 AND actor NOT IN {Asker.Strangers}
                AND (kind <> 4 OR EXISTS (SELECT 1 FROM post p WHERE p.id = n.post AND {PostReader.Visible})) AS counts
            FROM mark JOIN notice n ON n.account = ?1 AND n.type = kind AND n.id > told
            UNION ALL
            SELECT mark.*, r.id, r.at, r.status = 1 AND r.account NOT IN {Asker.Strangers}
            FROM mark JOIN friend_request r ON kind = 5 AND r.target = ?1 AND r.id > told
            UNION ALL
            SELECT mark.*, o.id, o.published, 1 FROM mark JOIN official o ON kind = 6 AND o.id > told
            UNION ALL
            SELECT mark.*, ?3, ?2, 1 FROM mark WHERE kind = 7 AND ?2 > 0 AND ?3 > told)
        GROUP BY kind
        """;

    readonly Backend _backend;

    public NoticeMarks(Backend backend)
    {
        _backend = backend;
        backend.Sessions.Opened += static (sql, account) =>
            sql.Run("UPDATE notice_mark SET told = seen WHERE account = ?1", account);
    }

    /// <summary>
    /// All that the caller was not told of yet. Every client asks for it all the time, and mostly there is nothing. Who got no
    /// answer asks again under the same number, also after the program was ended in the middle of it.
    /// </summary>
    public List<News> Tell(Call call)
    {
        var question = call.Header(Repeats.Header);
        if (!_backend.Db.Read(sql => sql.Any(Fresh, call.Me, Completed(sql, call), Last, question))) return [];

        return _backend.Db.Write(sql =>
        {
            List<(News News, Mark Mark, long Before)> fresh = sql.Rows(Fresh, row =>
            {
                var type = (NoticeType)row.GetInt32(0);
                return (new News(type, row.GetInt32(1), row.GetInt64(2)),
                    new Mark(type, row.GetInt64(4), row.GetInt64(3)), row.GetInt64(5));
            }, call.Me, Completed(sql, call), Last, question);
            foreach (var (_, mark, before) in fresh)
            {
                Set(sql, call.Me, mark);
                if (question == "") continue;
                sql.Run("UPDATE notice_mark SET question = ?3, told_before = ?4 WHERE account = ?1 AND kind = ?2",
                    call.Me, (int)mark.Type, question, before);
            }

            return fresh.ConvertAll(kind => kind.News);
        });
    }

    /// <summary>The last notice for those who have completed a role suit.</summary>
    int Last => _backend.Announcements.Official.Where(notice => notice.ForCollectors).Max(notice => (int?)notice.Id) ?? 0;

    /// <summary>When the caller did; 0 before.</summary>
    long Completed(Sql sql, Call call) => _backend.Showcase.FirstCompletion(sql, call.Me) ?? 0;

    /// <summary>The caller gets the list of this kind, down from this notice.</summary>
    public void See(Call call, NoticeType type, long newest)
    {
        var before = _backend.Db.Read(sql => Get(sql, call.Me, type));
        if (newest <= before.Seen) return;

        Mark after = new(type, Math.Max(before.Told, newest), newest);
        _backend.Db.Write(sql => Set(sql, call.Me, after));
        call.Lost += () => _backend.Db.Write(sql =>
        {
            if (Get(sql, call.Me, type) == after) Set(sql, call.Me, before);
        });
    }

    static Mark Get(Sql sql, long account, NoticeType type) =>
        sql.Row("SELECT told, seen FROM notice_mark WHERE account = ?1 AND kind = ?2",
            row => new Mark(type, row.GetInt64(0), row.GetInt64(1)), account, (int)type) ?? new(type, 0, 0);

    static void Set(Sql sql, long account, Mark mark) =>
        sql.Run("INSERT OR REPLACE INTO notice_mark (account, kind, told, seen) VALUES (?1, ?2, ?3, ?4)",
            account, (int)mark.Type, mark.Told, mark.Seen);

    /// <summary>The last notice of a kind that the account was told of, and the last one that it has seen.</summary>
    sealed record Mark(NoticeType Type, long Told, long Seen);
}
