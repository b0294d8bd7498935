using Lumo.Server.Catalogue;
using Lumo.Server.Http;

namespace Lumo.Server.Posts;

/// <summary>Finding topics, and the posts about one. Topics of which only hidden posts speak are not named.</summary>
internal sealed class TopicRoutes(Backend backend) : IArea
{
    const int MostTopics = 20;

    // The text that is looked for is ?1.
    const string Found = "t.id IN (SELECT topic FROM topic_name WHERE instr(name_key, ?1) > 0)";

    // Of a topic with two names, only the one that is shown counts. Both stand in the catalogue, in plain letters.
    const string InEnglish = "(t.text_zh IS NULL OR instr(lower(t.text), ?1) > 0)";
    const string InChinese = "(t.text_zh IS NULL OR instr(lower(t.text_zh), ?1) > 0)";

    const string Exact = "t.id = ifnull((SELECT topic FROM topic_name WHERE name_key = ?1), 0)";

    /// <summary>The authors may have closed their accounts.</summary>
    const string HasPosts = """
        EXISTS (SELECT 1 FROM post_topic JOIN post p ON p.id = post JOIN account a ON a.id = p.account
            WHERE topic = t.id AND p.status = 1 AND p.visible = 0 AND a.deactivated IS NULL)
        """;

    /// <summary>What only one person writes about is no trend, however often they do.</summary>
    const string OfSeveral = """
        AND EXISTS (SELECT 1 FROM post_topic JOIN post p ON p.id = post WHERE topic = t.id AND p.account <>
            (SELECT account FROM post_topic JOIN post ON id = post WHERE topic = t.id LIMIT 1))

        """;

    const string About = "p.id IN (SELECT post FROM post_topic WHERE topic = ?4)";
    const string Liked = """
        p.star_count >= (SELECT avg(star_count) FROM post JOIN post_topic ON post = id WHERE topic = ?4 AND status = 1)
        """;

    public void Map(RouteTable routes)
    {
        routes.Get("/stream/topic/trending", call => List(call, OfSeveral + "ORDER BY uses DESC, t.id LIMIT ?1", MostTopics));
        routes.Get("/stream/topic/search", call =>
            Search(call, $"ORDER BY {Exact} DESC, uses DESC, t.id LIMIT ?2", MostTopics));
        routes.Get("/search/topic", call =>
            Search(call, "AND t.id > ?2 ORDER BY t.id LIMIT ?3", call.After(), call.PageSize()));
        routes.Get("/stream/topic/newest/list", call => Posts(call, About));
        routes.Get("/stream/topic/recommend/list", call => Posts(call, $"{About} AND {Liked}"));
    }

    static string Key(string topic) => UserText.Key(topic).TrimStart('#', ' ');

    object Search(Call call, string rest, params object[] values) => Key(call.Text("content")) is { Length: > 0 } text
        ? List(call, $"AND {Found} AND {(call.Language == Language.Chinese ? InChinese : InEnglish)} {rest}", [text, .. values])
        : [];

    List<Topic> List(Call call, string rest, params object[] values) => backend.Db.Read(sql => sql.Rows($"""
        SELECT t.id, t.text, t.text_zh, t.uses FROM topic t WHERE t.uses > 0 AND {HasPosts} {rest}
        """, row => new Topic(row.GetInt64(0), row.GetInt64(0), call.Language.Choose(row.GetString(1), row[2]),
            row.GetInt32(3)), values));

    List<Post> Posts(Call call, string which) => backend.Db.Read(sql => backend.Posts.Read(sql, call.Asker,
        $"{which} AND p.id < ?2 ORDER BY p.id DESC LIMIT ?3", call.Before(), call.PageSize(),
        Topics.Find(sql, Key(call.Text("topicContent")))));

    /// <param name="CallTime">How many posts are about it.</param>
    sealed record Topic(long Id, long TopicId, string Content, int CallTime);
}
