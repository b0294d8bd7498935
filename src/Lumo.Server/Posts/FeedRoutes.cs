using System.Text.Json;
using Lumo.Server.Data;
using Lumo.Server.Http;

namespace Lumo.Server.Posts;

/// <summary>The feeds and single posts.</summary>
internal sealed class FeedRoutes(Backend backend) : IArea
{
    const string NotMuted = "NOT EXISTS (SELECT 1 FROM post_mute WHERE account = ?1 AND post = p.id)";
    const string NotGiven = "p.id NOT IN (SELECT value FROM json_each(?2))";
    const string Seen = "EXISTS (SELECT 1 FROM post_seen WHERE account = ?1 AND post = p.id)";
    const string NewestFirst = "p.id < ?2 ORDER BY p.id DESC LIMIT ?3";
    const int MostByIds = 100, MostSeen = 10_000;

    /// <summary>As the index post_best has it, or all posts would be sorted.</summary>
    const string BestFirst = "ORDER BY p.created + min(p.star_count, 600) * 900000 DESC, p.id DESC LIMIT ?3";

    readonly FeedRounds _rounds = new(backend);

    public void Map(RouteTable routes)
    {
        routes.Get("/stream/newest/list", Newest);
        routes.Get("/stream/user/list", OfUser);
        routes.Get("/stream/following/list", OfFollowed);
        routes.Get("/stream/list", ByIds);
        routes.Get("/stream/", Single);

        routes.Serve("HEAD", "/stream/recommend/header", TellRound);
        routes.Get("/stream/recommend/list", Recommend);
        routes.Command("/stream/history", MarkSeen);
    }

    List<Post> Newest(Call call) => Page(call, $"{NotMuted} AND {NewestFirst}", call.Before(), call.PageSize());

    List<Post> OfUser(Call call) =>
        Page(call, $"p.account = ?4 AND {NewestFirst}", call.Before(), call.PageSize(), call.Id("userId"));

    /// <summary>
    /// The newest posts are by those whose last ones are the newest. To look for them among all posts takes long where
    /// one follows few people.
    /// </summary>
    List<Post> OfFollowed(Call call) => backend.Db.Read(sql =>
    {
        var (before, size) = (call.Before(), backend.Options.FeedBatch);
        var authors = sql.Rows($"""
            SELECT target, (SELECT p.id FROM post p WHERE p.account = target AND p.id < ?2 AND {PostReader.Visible}
                ORDER BY p.id DESC LIMIT 1) AS last
            FROM follow WHERE account = ?1 AND last IS NOT NULL ORDER BY last DESC LIMIT ?3
            """, row => row.GetInt64(0), call.Me, before, size);
        return authors
            .SelectMany(author => backend.Posts.Read(sql, call.Asker, $"p.account = ?4 AND {NewestFirst}", before, size, author))
            .OrderByDescending(post => post.Id).Take(size).ToList();
    });

    List<Post> ByIds(Call call) =>
        backend.Db.Read(sql => call.Ids("idList", MostByIds).SelectMany(id => One(sql, call, id)).ToList());

    Post Single(Call call) =>
        backend.Db.Read(sql => One(sql, call, call.Id("streamId"))).FirstOrDefault() ?? throw new Refusal("postGone");

    List<Post> Page(Call call, string rest, params object[] values) =>
        backend.Db.Read(sql => backend.Posts.Read(sql, call.Asker, rest, values));

    List<Post> One(Sql sql, Call call, long id) => backend.Posts.Read(sql, call.Asker, "p.id = ?2", id);

    object? TellRound(Call call)
    {
        call.SetHeader("stream-version", _rounds.Of(call.Caller?.Id ?? 0).Version);
        return null;
    }

    /// <summary>First what the asker has not seen yet.</summary>
    List<Post> Recommend(Call call)
    {
        var size = backend.Options.FeedBatch;
        var page = _rounds.Of(call.Me).Next(given => backend.Db.Read(sql =>
        {
            List<Post> Best(string which, int most) =>
                backend.Posts.Read(sql, call.Asker, $"{NotMuted} AND {NotGiven} AND {which} {BestFirst}", given, most);
            var fresh = Best($"NOT {Seen}", size);
            return fresh.Count < size ? [.. fresh, .. Best(Seen, size - fresh.Count)] : fresh;
        }));
        if (page.Count == 0) _rounds.End(call.Me);
        return page;
    }

    /// <summary>Clients tell everything that they have shown for days: most of it is known.</summary>
    void MarkSeen(Call call)
    {
        const string News = $"SELECT ?1, p.id FROM post p WHERE p.id IN (SELECT value FROM json_each(?2)) AND NOT {Seen}";
        var shown = JsonSerializer.Serialize(call.Ids("streamIdList", MostSeen));
        if (!backend.Db.Read(sql => sql.Any(News, call.Me, shown))) return;

        backend.Db.Write(sql => sql.Run($"INSERT OR IGNORE INTO post_seen (account, post) {News}", call.Me, shown));
    }
}
