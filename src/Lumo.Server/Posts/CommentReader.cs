using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Http;
using Lumo.Server.People;
using Microsoft.Data.Sqlite;

namespace Lumo.Server.Posts;

/// <summary>
/// Reads comments. People who have blocked each other do not see each other's, and nobody sees what one of them has left
/// under a post of the other, who could not delete it.
/// </summary>
internal sealed class CommentReader(Backend backend)
{
    static readonly string _query = $"""
        SELECT c.id, c.type, c.post, ifnull(c.parent, 0), ifnull(c.answered, 0), c.account, c.content, c.content_zh,
            c.star_count, (SELECT count(*) FROM comment r WHERE r.parent = c.id AND {IsShown("r")}),
            c.created,
            EXISTS (SELECT 1 FROM comment_like WHERE account = ?1 AND comment = c.id)
        FROM comment c WHERE {IsShown("c")}
        """;

    /// <param name="rest">
    /// A fixed condition on the comment c, then order and limit. In it ?1 is the asker and the values begin at ?2.
    /// </param>
    public List<Comment> Read(Sql sql, Asker asker, string rest, params ReadOnlySpan<object?> values) =>
        sql.Rows($"{_query} AND {rest}", row => ToComment(sql, asker, row), [asker.Id, .. values]);

    /// <summary>Refuses a comment that is gone, or whose post the asker may not see.</summary>
    public Comment Require(Sql sql, Asker asker, long id)
    {
        var comment = Read(sql, asker, "c.id = ?2", id).FirstOrDefault() ?? throw new Refusal("commentGone");
        PostReader.AuthorOf(sql, asker, comment.StreamId);
        return comment;
    }

    static string IsShown(string comment) => $"""
        {comment}.account NOT IN {Asker.Strangers} AND NOT EXISTS (SELECT 1 FROM post p JOIN block b
            ON b.account IN (p.account, {comment}.account) AND b.target IN (p.account, {comment}.account)
            WHERE p.id = {comment}.post)
        """;

    Comment ToComment(Sql sql, Asker asker, SqliteDataReader row)
    {
        var author = backend.Profiles.Read(sql, row.GetInt64(5), asker);
        var time = backend.TimeText(row.GetInt64(10));
        return new(
            Id: row.GetInt64(0), Type: row.GetInt32(1), StreamId: row.GetInt64(2), ParentCommentId: row.GetInt64(3),
            SubParentUserId: row.GetInt64(4), author.Id, author.Avatar, author.Name, author.Gender,
            Content: asker.Language.Choose(row.GetString(6), row[7]),
            StarCount: row.GetInt32(8), SubCommentCount: row.GetInt32(9), time, time,
            IsStar: row.GetInt32(11), author.AsPart());
    }
}
