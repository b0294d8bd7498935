using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.People;
using Microsoft.Data.Sqlite;

namespace Lumo.Server.Posts;

/// <summary>Reads posts under the one rule of who may see what.</summary>
internal sealed class PostReader(Backend backend)
{
    /// <summary>A condition on the post p, in a statement whose ?1 is the asker.</summary>
    public const string Visible = $"""
        CASE WHEN p.account = ?1 THEN p.status IN (1, 2) ELSE
            p.status = 1
            AND (p.visible = 0 OR p.visible = 1
                AND EXISTS (SELECT 1 FROM follow WHERE account = ?1 AND target = p.account)
                AND EXISTS (SELECT 1 FROM follow WHERE account = p.account AND target = ?1))
            AND p.account NOT IN {Asker.Strangers} END
        """;

    const string Query = $"""
        SELECT p.id, p.word, p.type, p.stream, p.thumbnail, p.view_count, p.star_count, p.comment_count, p.share_count,
            p.created, p.updated,
            EXISTS (SELECT 1 FROM post_like WHERE account = ?1 AND post = p.id), p.visible, p.status, p.account,
            p.word_zh
        FROM post p WHERE {Visible}
        """;

    /// <param name="rest">
    /// A fixed condition on the post p, then order and limit. In it ?1 is the asker and the values begin at ?2.
    /// </param>
    public List<Post> Read(Sql sql, Asker asker, string rest, params ReadOnlySpan<object?> values)
    {
        var authors = new Dictionary<long, Person>();
        return sql.Rows($"{Query} AND {rest}", row =>
        {
            var id = row.GetInt64(14);
            if (!authors.TryGetValue(id, out var author)) authors[id] = author = backend.Profiles.Read(sql, id, asker);

            return ToPost(row, author, asker.Language);
        }, [asker.Id, .. values]);
    }

    public static bool IsVisible(Sql sql, long account, long post) =>
        sql.Any($"SELECT 1 FROM post p WHERE {Visible} AND p.id = ?2", account, post);

    /// <summary>The author's account; refuses a post that the asker may not see.</summary>
    public static long AuthorOf(Sql sql, Asker asker, long post)
    {
        var author = sql.Number($"SELECT p.account FROM post p WHERE {Visible} AND p.id = ?2", asker.Id, post);
        Refusal.Unless(author > 0, "postGone");
        return author;
    }

    Post ToPost(SqliteDataReader row, Person author, Language language) => new(
        Id: row.GetInt64(0),
        Word: language.Choose(row.GetString(1), row[15]), Type: row.GetInt32(2), Stream: row.GetString(3),
        Thumbnail: row.GetString(4), ViewCount: row.GetInt32(5), StarCount: row.GetInt32(6),
        CommentCount: row.GetInt32(7), ShareCount: row.GetInt32(8),
        CreateTime: backend.TimeText(row.GetInt64(9)), UpdateTime: backend.TimeText(row.GetInt64(10)),
        IsStar: row.GetInt32(11), Visible: row.GetInt32(12), Status: row.GetInt32(13),
        author.AsPart(), author.Id, author.Avatar, author.Name, author.Gender, author.IsFollowing);
}
