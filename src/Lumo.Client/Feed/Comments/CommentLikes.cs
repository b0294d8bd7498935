using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Likes comments and takes it back. The shared record takes the confirmed result to every view.</summary>
static class CommentLikes
{
    public const float Pause = 0.2f;

    /// <summary>Only a refused like is told.</summary>
    /// <returns>Whether there still is such a comment.</returns>
    public static async Task<bool> Set(CommentDataSingleInstanced comment, bool liked)
    {
        var count = liked ? comment.starCount + 1 : Math.Max(comment.starCount - 1, 0);
        var (http, id) = (HttpManager.Instance, $"{comment.id}");
        var result = await (liked ? http.LikeComment(id) : http.CancelLikeComment(id));
        if (result is { Ok: true, data: true })
            CommentDataManager.Instance.UpdateData(
                new CommentDataForUpdate { id = comment.id, isStar = liked ? 1 : 0, starCount = count });
        else if (liked) UIDialogManager.Instance.Toast(result.error, 2);
        return result.code != LumoNetCode.Gone;
    }
}
