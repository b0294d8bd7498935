using Lumo.Server.Data;
using Lumo.Server.Http;

namespace Lumo.Server.Posts;

/// <summary>The feeds and single posts.</summary>
internal sealed class FeedRoutes(Backend backend) : IArea
{
    const string NotMuted = "NOT EXISTS (SELECT 1 FROM post_mute WHERE account = ?1 AND post = p.id)";
    const string Followed = "p.account IN (SELECT target FROM follow WHERE account = ?1)";
    const string NewestFirst = "p.id < ?2 ORDER BY p.id DESC LIMIT ?3";
    const int MostByIds = 100, MostSeen = 10_000;

    /// <summary>A like is worth a quarter of an hour, so that good posts stay in front for some days.</summary>
    const string BestFirst = "p.created + min(p.star_count, 600) * 900000 DESC, p.id DESC";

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

    List<Post> OfFollowed(Call call) =>
        Page(call, $"{Followed} AND {NewestFirst}", call.Before(), backend.Options.FeedBatch);

    List<Post> ByIds(Call call) =>
        backend.Db.Read(sql => call.Ids("idList", MostByIds).SelectMany(id => One(sql, call, id)).ToList());

    Post Single(Call call) =>
        backend.Db.Read(sql => One(sql, call, call.Id("streamId"))).FirstOrDefault() ?? throw new Refusal("postGone");

    List<Post> Page(Call call, string rest, params object[] values) =>
        backend.Db.Read(sql => backend.Posts.Read(sql, call.Asker, rest, values));

    List<Post> One(Sql sql, Call call, long id) => backend.Posts.Read(sql, call.Asker, "p.id = ?2", id);

    /// <summary>
    /// Within a round no post is recommended twice. A new one begins each day, and after the last post.
    /// </summary>
    string Round(Sql sql, long account) =>
        $"{backend.Today}-{sql.Number("SELECT number FROM feed_round WHERE account = ?1", account)}";

    object? TellRound(Call call)
    {
        call.SetHeader("stream-version", backend.Db.Read(sql => Round(sql, call.Caller?.Id ?? 0)));
        return null;
    }

    List<Post> Recommend(Call call) => backend.Db.Write(sql =>
    {
        var round = Round(sql, call.Me);
        var batch = backend.Posts.Read(sql, call.Asker, $"""
            {NotMuted} AND NOT EXISTS (SELECT 1 FROM post_seen WHERE account = ?1 AND post = p.id AND round = ?2)
            ORDER BY EXISTS (SELECT 1 FROM post_seen WHERE account = ?1 AND post = p.id AND seen), {BestFirst} LIMIT ?3
            """, round, backend.Options.FeedBatch);
        foreach (var post in batch)
        {
            sql.Run(
                "INSERT INTO post_seen (account, post, round) VALUES (?1, ?2, ?3) ON CONFLICT DO UPDATE SET round = ?3",
                call.Me, post.Id, round);
        }

        if (batch.Count == 0)
        {
            sql.Run("""
                INSERT INTO feed_round (account, number) VALUES (?1, 1) ON CONFLICT DO UPDATE SET number = number + 1
                """, call.Me);
        }
        return batch;
    });

    void MarkSeen(Call call) => backend.Db.Write(sql =>
    {
        foreach (var id in call.Ids("streamIdList", MostSeen))
        {
            sql.Run("""
                INSERT INTO post_seen (account, post, seen) SELECT ?1, id, 1 FROM post WHERE id = ?2
                ON CONFLICT DO UPDATE SET seen = 1
                """, call.Me, id);
        }
    });
}
