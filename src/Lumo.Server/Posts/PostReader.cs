using Lumo.Server.Data;
using Lumo.Server.People;

namespace Lumo.Server.Posts;

/// <summary>A post as one asker sees it. The author's flat fields are what the following feed reads.</summary>
internal sealed record Post(
    long Id, string Word, int Type, string Stream, string Thumbnail, int ViewCount, int StarCount, int CommentCount, int ShareCount,
    string CreateTime, string UpdateTime, int IsStar, int Visible, int Status, object User,
    long UserId, string Avatar, string Name, int Gender, int IsFollowing);

/// <summary>Reads posts under the one rule of who may see what.</summary>
internal sealed class PostReader(Backend backend)
{
    const string Visible = """
        SELECT p.id, p.word, p.type, p.stream, p.thumbnail, p.view_count, p.star_count, p.comment_count, p.share_count, p.created, p.updated,
            EXISTS (SELECT 1 FROM post_like WHERE account = ?1 AND post = p.id), p.visible, p.status, p.account
        FROM post p
        WHERE CASE WHEN p.account = ?1 THEN p.status IN (1, 2) ELSE
            p.status = 1
            AND (p.visible = 0 OR p.visible = 1
                AND EXISTS (SELECT 1 FROM follow WHERE account = ?1 AND target = p.account)
                AND EXISTS (SELECT 1 FROM follow WHERE account = p.account AND target = ?1))
            AND NOT EXISTS (SELECT 1 FROM block WHERE account = ?1 AND target = p.account)
            AND NOT EXISTS (SELECT 1 FROM block WHERE account = p.account AND target = ?1)
            AND (SELECT deactivated IS NULL FROM account WHERE id = p.account) END
        """;

    /// <param name="rest">A fixed condition on the post p, then order and limit. In it ?1 is the asker and the values begin at ?2.</param>
    public List<Post> Read(Sql sql, Asker asker, string rest, params ReadOnlySpan<object?> values)
    {
        var authors = new Dictionary<long, Person>();
        return sql.Rows($"{Visible} AND {rest}", row =>
        {
            var id = row.GetInt64(14);
            if (!authors.TryGetValue(id, out var author)) authors[id] = author = backend.Profiles.Read(sql, id, asker);

            return new Post(row.GetInt64(0), row.GetString(1), row.GetInt32(2), row.GetString(3), row.GetString(4), row.GetInt32(5), row.GetInt32(6),
                row.GetInt32(7), row.GetInt32(8), backend.TimeText(row.GetInt64(9)), backend.TimeText(row.GetInt64(10)), row.GetInt32(11),
                row.GetInt32(12), row.GetInt32(13), author.AsPart(), id, author.Avatar, author.Name, author.Gender, author.IsFollowing);
        }, [asker.Id, .. values]);
    }
}
