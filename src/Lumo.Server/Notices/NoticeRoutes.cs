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
        WHERE n.account = ?1 AND n.type = ?2 AND n.id < ?3 AND n.taken_back = 0 AND n.actor NOT IN {Asker.Strangers}
        ORDER BY n.id DESC LIMIT ?4
        """;

    readonly NoticeMarks _marks = new(backend);

    public void Map(RouteTable routes)
    {
        routes.Get("/notice/count", Count);
        routes.Get("/notice/list", Notices);
        routes.Get("/notice/official/list", Official);
        backend.Db.Write(PublishOfficial);
    }

    /// <summary>For the list of friend requests, which belongs to others.</summary>
    public void SeeRequests(Call call, long newest) => _marks.See(call, NoticeType.FriendRequest, newest);

    object Count(Call call)
    {
        var news = _marks.Tell(call);
        int Of(NoticeType type) => news.Find(kind => kind.Type == type)?.Count ?? 0;
        return new
        {
            followCount = Of(NoticeType.Follow) + Of(NoticeType.Invited),
            starCount = Of(NoticeType.Like),
            commentCount = Of(NoticeType.Comment),
            atCount = Of(NoticeType.Mention),
            officialNoticeCount = Of(NoticeType.Official) + Of(NoticeType.ForCollectors),
            friendApplyCount = Of(NoticeType.FriendRequest),
            lastTime = backend.TimeText(news.Select(kind => kind.Last).Append(backend.Now).Max()),
        };
    }

    List<Notice> Notices(Call call)
    {
        var type = call.Choice<NoticeType>("type");
        var alsoListed = type == NoticeType.Follow ? NoticeType.Invited : type;
        var size = backend.Options.PageSize;

        // One kind after the other, since both at once would be read from the first day on.
        var page = backend.Db.Read(sql => new[] { type, alsoListed }.Distinct().SelectMany(kind =>
                sql.Rows(List, row => ToNotice(sql, call, row), call.Me, (int)kind, call.Before(), size))
            .OrderByDescending(notice => notice.Id).Take(size).ToList());
        var newest = page.FirstOrDefault()?.Id ?? 0;
        _marks.See(call, type, newest);
        _marks.See(call, alsoListed, newest);
        return page;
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
                NoticeType.Follow or NoticeType.Invited => 0,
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
        NoticeType.Invited => call.Say("noticeInvited"),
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

    object Official(Call call)
    {
        var page = backend.Db.Read(sql => PublishedFor(sql, call.Me))
            .Where(row => row.Id < call.Before()).OrderByDescending(row => row.Id).Take(call.PageSize())
            .Join(backend.Announcements.Official, row => row.Id, notice => notice.Id, (row, notice) => (row.Published, notice))
            .ToList();
        foreach (var kind in page.GroupBy(row => row.notice.ForCollectors ? NoticeType.ForCollectors : NoticeType.Official))
            _marks.See(call, kind.Key, kind.Max(row => row.notice.Id));
        return page.ConvertAll(row => new
        {
            row.notice.Id,
            row.notice.Type,
            title = row.notice.Title[call.Language],
            subtitle = row.notice.Subtitle?[call.Language] ?? "",
            img = row.notice.HasPicture ? backend.Picture($"notice_{row.notice.Id}.jpg") : "",
            link = row.notice.LinkOrNone,
            publishTime = backend.TimeText(row.Published),
        });
    }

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
