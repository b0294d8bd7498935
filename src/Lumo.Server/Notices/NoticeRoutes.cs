using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.People;
using Lumo.Server.Posts;
using Microsoft.Data.Sqlite;

namespace Lumo.Server.Notices;

/// <summary>What others did, and what the service tells everybody.</summary>
internal sealed class NoticeRoutes(Backend backend) : IArea
{
    const string List = $"""
        SELECT n.id, n.type, n.actor, n.post, n.comment, n.created, p.id IS NULL, p.type, p.stream, p.thumbnail,
            c.content, c.content_zh, c.parent
        FROM notice n LEFT JOIN post p ON p.id = n.post AND {PostReader.Visible} LEFT JOIN comment c ON c.id = n.comment
        WHERE n.account = ?1 AND n.type = ?2 AND n.id < ?3 AND n.actor NOT IN {Asker.Strangers}
        ORDER BY n.id DESC LIMIT ?4
        """;

    const string Undelivered = """
        SELECT 1 FROM notice WHERE account = ?1 AND delivered = 0
        UNION ALL SELECT 1 FROM friend_request WHERE target = ?1 AND delivered = 0
        UNION ALL SELECT 1 FROM official WHERE id > ifnull((SELECT last FROM official_seen WHERE account = ?1), 0)
        """;

    public void Map(RouteTable routes)
    {
        routes.Get("/notice/count", Count);
        routes.Get("/notice/list", call => backend.Db.Read(sql => sql.Rows(List, row => ToNotice(sql, call, row),
            call.Me, (int)call.Choice<NoticeType>("type"), call.Before(), backend.Options.PageSize)));
        routes.Get("/notice/official/list", Official);
        backend.Db.Write(PublishOfficial);
    }

    /// <summary>Every client asks for it all the time, and mostly there is nothing new.</summary>
    object Count(Call call)
    {
        var isNews = backend.Db.Read(sql => sql.Any(Undelivered, call.Me));
        var (fresh, official, requests) = isNews ? backend.Db.Write(sql => Deliver(sql, call.Me)) : ([], 0, 0);
        int Of(NoticeType type) => fresh.Find(kind => kind.Type == type).Count;
        return new
        {
            followCount = Of(NoticeType.Follow),
            starCount = Of(NoticeType.Like),
            commentCount = Of(NoticeType.Comment),
            atCount = Of(NoticeType.Mention),
            officialNoticeCount = official,
            friendApplyCount = requests,
            lastTime = backend.TimeText(fresh.Select(kind => kind.Last).Append(backend.Now).Max()),
        };
    }

    /// <summary>The client adds up what it gets, so everything is handed out once.</summary>
    static (List<(NoticeType Type, int Count, long Last)> Notices, int Official, int Requests) Deliver(Sql sql, long account)
    {
        var fresh = sql.Rows($"""
            SELECT type, count(*), max(created) FROM notice
            WHERE account = ?1 AND delivered = 0 AND actor NOT IN {Asker.Strangers} GROUP BY type
            """, row => ((NoticeType)row.GetInt32(0), row.GetInt32(1), row.GetInt64(2)), account);
        sql.Run("UPDATE notice SET delivered = 1 WHERE account = ?1 AND delivered = 0", account);
        return (fresh, CountOfficial(sql, account), CountRequests(sql, account));
    }

    static int CountRequests(Sql sql, long account)
    {
        var count = sql.Number($"""
            SELECT count(*) FROM friend_request
            WHERE target = ?1 AND status = ?2 AND delivered = 0 AND account NOT IN {Asker.Strangers}
            """, account, (int)RequestStatus.Open);
        sql.Run("UPDATE friend_request SET delivered = 1 WHERE target = ?1 AND delivered = 0", account);
        return (int)count;
    }

    static int CountOfficial(Sql sql, long account)
    {
        var count = sql.Number("""
            SELECT count(*) FROM official WHERE id > ifnull((SELECT last FROM official_seen WHERE account = ?1), 0)
            """, account);
        if (count > 0) sql.Run("INSERT OR REPLACE INTO official_seen SELECT ?1, max(id) FROM official", account);
        return (int)count;
    }

    Notice ToNotice(Sql sql, Call call, SqliteDataReader row)
    {
        var type = (NoticeType)row.GetInt32(1);
        var (post, comment, thread) = (row.GetInt64(3), row.GetInt64(4), row.IsDBNull(12) ? 0 : row.GetInt64(12));
        var isGone = (post > 0 && row.GetBoolean(6)) || (comment > 0 && row.IsDBNull(10));
        var text = isGone || comment == 0 ? "" : call.Language.Choose(row.GetString(10), row[11]);
        var actor = backend.Profiles.Read(sql, row.GetInt64(2), call.Asker);
        var time = backend.TimeText(row.GetInt64(5));
        var isInThread = thread > 0;
        return new(
            Id: row.GetInt64(0), (int)type, Content: isGone ? "" : Content(call, type, comment > 0, isInThread, text),
            UserId: call.Me, TriggerId: actor.Id,
            SourceType: type switch
            {
                NoticeType.Follow => 0,
                NoticeType.Like when comment > 0 => isInThread ? 3 : 2,
                _ => isInThread ? 2 : 1,
            },
            SourceId: isInThread ? thread : post, SubSourceId: comment,
            Thumbnail: post == 0 || isGone ? "" : Cover((PostType)row.GetInt32(7), row.GetString(8), row.GetString(9)),
            time, time, Deleted: isGone ? 1 : 0, actor.AsPart());
    }

    static string Cover(PostType type, string stream, string thumbnails) =>
        type == PostType.Photo ? stream : thumbnails.Split(';')[0];

    // The client puts markup round a quoted text, which must not hold any itself.
    static string Content(Call call, NoticeType type, bool hasComment, bool isInThread, string text) => type switch
    {
        NoticeType.Follow => call.Say("noticeFollow"),
        NoticeType.Like when !hasComment => call.Say("noticePostLiked"),
        NoticeType.Like => call.Say(isInThread ? "noticeReplyLiked" : "noticeCommentLiked", UserText.Quote(text)),
        _ => text,
    };

    void PublishOfficial(Sql sql)
    {
        foreach (var notice in backend.Announcements.Official.Where(notice => !notice.ForCollectors))
        {
            sql.Run("INSERT OR IGNORE INTO official (id, published) VALUES (?1, ?2)",
                notice.Id, backend.Now - notice.Minutes * TimeSpan.MillisecondsPerMinute);
        }
    }

    object Official(Call call) => backend.Db.Read(sql => PublishedFor(sql, call.Me))
        .Where(row => row.Id < call.Before()).OrderByDescending(row => row.Id).Take(call.PageSize())
        .Join(backend.Announcements.Official, row => row.Id, notice => notice.Id, (row, notice) => new
        {
            notice.Id,
            notice.Type,
            title = notice.Title[call.Language],
            subtitle = notice.Subtitle?[call.Language] ?? "",
            img = notice.HasPicture ? backend.Picture($"notice_{notice.Id}.jpg") : "",
            link = notice.LinkOrNone,
            publishTime = backend.TimeText(row.Published),
        }).ToList();

    List<(int Id, long Published)> PublishedFor(Sql sql, long account)
    {
        var published = sql.Rows("SELECT id, published FROM official", row => (row.GetInt32(0), row.GetInt64(1)));
        if (backend.Showcase.FirstCompletion(sql, account) is { } completed)
        {
            published.AddRange(backend.Announcements.Official.Where(notice => notice.ForCollectors)
                .Select(notice => (notice.Id, completed)));
        }

        return published;
    }
}
