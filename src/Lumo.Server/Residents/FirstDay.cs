using Lumo.Server.Catalogue;
using Lumo.Server.Data;
using Lumo.Server.Posts;

namespace Lumo.Server.Residents;

/// <summary>
/// Fills the feed with what residents had posted before. A post that exists is left as it is; a new one is added.
/// </summary>
internal sealed class FirstDay(Backend backend)
{
    readonly FirstFeed _feed = backend.FirstFeed;

    public void Publish(Sql sql)
    {
        foreach (var post in _feed.Posts)
        {
            if (!sql.Any("SELECT 1 FROM post WHERE seed = ?1", post.Id)) Publish(sql, post);
        }
    }

    void Publish(Sql sql, FirstFeed.Post post)
    {
        var created = backend.Now - post.Minutes * TimeSpan.MillisecondsPerMinute;
        var picture = backend.Picture($"post_{post.Id}.jpg");
        var isVideo = post.Type == PostType.Video;
        var id = sql.Insert("""
            INSERT INTO post (seed, account, type, word, word_zh, stream, thumbnail,
                star_count, view_count, share_count, full_count, created, updated)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12, ?12)
            """, post.Id, post.Author, (int)post.Type, post.Text.En, post.Text.Zh,
            isVideo ? backend.Picture($"post_{post.Id}.mp4") : picture, isVideo ? picture : "",
            post.Likes, post.Views, post.Shares, post.Watched, created);
        foreach (var topic in _feed.TopicsOf[post.Id])
        {
            Topics.Attach(sql, id, topic.En, topic.Zh);
        }

        Discuss(sql, id, created, post.Comments);
    }

    /// <summary>Spreads a thread evenly between its post and now.</summary>
    void Discuss(Sql sql, long post, long created, FirstFeed.Comment[] comments)
    {
        var step = (backend.Now - created) / (comments.Sum(comment => comment.People.Count()) + 1);
        var time = created;
        foreach (var comment in comments)
        {
            var parent = Say(comment, CommentType.OnPost, null);
            foreach (var reply in comment.Replies ?? [])
            {
                Say(reply, CommentType.Reply, parent);
            }
        }

        long Say(FirstFeed.Comment comment, CommentType type, long? parent) => sql.Insert("""
            INSERT INTO comment (post, type, parent, account, content, content_zh, star_count, created)
            VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8)
            """, post, (int)type, parent, comment.By, comment.Text.En, comment.Text.Zh, comment.Likes, time += step);
    }
}
