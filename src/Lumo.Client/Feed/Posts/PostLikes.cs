using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>Likes posts and takes it back. The shared record takes the confirmed result to every view.</summary>
static class PostLikes
{
    public const float Pause = 0.02f;

    /// <summary>Only a refused like is told.</summary>
    public static async Task Set(PostDataSingleInstanced post, bool liked)
    {
        var count = liked ? post.starCount + 1 : Math.Max(post.starCount - 1, 0);
        WwwForm form = new() { { "streamId", post.id } };
        var result = await (liked ? HttpManager.Instance.Like(form) : HttpManager.Instance.CancelLike(form)).About(post.id);
        if (result is { Ok: true, data: true })
            PostDataManager.Instance.UpdateData(new() { id = post.id, isStar = liked ? 1 : 0, starCount = count });
        else if (liked) UIDialogManager.Instance.Toast(result.error);
    }
}
