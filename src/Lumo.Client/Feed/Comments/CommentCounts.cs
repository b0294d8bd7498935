using Lumo.App.Data;

namespace Lumo.App;

/// <summary>
/// Keeps the numbers in the shared records right: a post counts comments and replies, a comment its replies.
/// </summary>
static class CommentCounts
{
    /// <summary>One whose first answer was lost may have come with a page, and is counted then.</summary>
    public static void Sent(CommentData comment)
    {
        if (CommentDataManager.Instance.GetData(comment.id) == null) Add(comment.streamId, comment.parentCommentId, 1);
    }

    /// <summary>The replies of a comment go with it.</summary>
    public static void Removed(CommentDataSingleInstanced comment) =>
        Add(comment.streamId, comment.parentCommentId, -1 - Math.Max(comment.subCommentCount, 0));

    /// <summary>
    /// Others write at the same time: a post has at least the comments that are shown below it. When these are all, it has
    /// no others for this user, who does not see those of blocked people.
    /// </summary>
    public static void Shown(long postId, IEnumerable<CommentDataSingleInstanced> comments, bool all)
    {
        var shown = comments.Sum(comment => 1 + Math.Max(comment.subCommentCount, 0));
        if (PostDataManager.Instance.GetData(postId) is { commentCount: >= 0 and var known } && (known < shown || all))
            PostDataManager.Instance.UpdateData(new() { id = postId, commentCount = shown });
    }

    static void Add(long postId, long parentId, int change)
    {
        if (PostDataManager.Instance.GetData(postId) is { commentCount: >= 0 and var comments })
            PostDataManager.Instance.UpdateData(new() { id = postId, commentCount = Math.Max(comments + change, 0) });
        if (CommentDataManager.Instance.GetData(parentId) is { subCommentCount: >= 0 and var replies })
            CommentDataManager.Instance.UpdateData(
                new CommentDataForUpdate { id = parentId, subCommentCount = Math.Max(replies + change, 0) });
    }
}
