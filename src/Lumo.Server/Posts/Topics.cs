using Lumo.Server.Data;
using Lumo.Server.Http;

namespace Lumo.Server.Posts;

/// <summary>What posts are about. A topic is spelled as it was first written, and known by any spelling.</summary>
internal static class Topics
{
    /// <param name="chinese">The name in Chinese, of topics that have two.</param>
    public static void Attach(Sql sql, long post, string text, string? chinese = null)
    {
        var topic = Find(sql, text);
        if (topic == 0)
        {
            topic = sql.Insert("INSERT INTO topic (text, text_zh) VALUES (?1, ?2)", text, chinese);
            foreach (var name in (string?[])[text, chinese])
            {
                if (name == null) continue;
                sql.Run("INSERT OR IGNORE INTO topic_name (name_key, topic) VALUES (?1, ?2)",
                    UserText.Key(name), topic);
            }
        }

        sql.Run("INSERT OR IGNORE INTO post_topic (topic, post) VALUES (?1, ?2)", topic, post);
    }

    /// <summary>The post is about nothing any more.</summary>
    public static void Detach(Sql sql, long post)
    {
        sql.Run("""
            UPDATE topic SET uses = uses - (SELECT status = 1 AND visible = 0 FROM post WHERE id = ?1)
            WHERE id IN (SELECT topic FROM post_topic WHERE post = ?1)
            """, post);
        sql.Run("DELETE FROM post_topic WHERE post = ?1", post);
    }

    /// <summary>0 when nobody has written about it.</summary>
    public static long Find(Sql sql, string text) =>
        sql.Number("SELECT topic FROM topic_name WHERE name_key = ?1", UserText.Key(text));
}
