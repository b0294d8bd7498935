using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Share;
using Lumo.App.UI;

namespace Lumo;

/// <summary>What can be done with a post from any page.</summary>
public class PostManagerTools : Singleton<PostManagerTools>
{
    const int Shown = 1, ForTheAuthorOnly = 2, Everybody = 0, Friends = 1, EachOther = 2;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>Does what was chosen in the share sheet of the single post.</summary>
    public Task ClickShareHandler(SinglePostDisplayBodyPanel panel, int result, PostFeedData postFeedData)
    {
        var post = postFeedData.post;
        PostMenu menu = new(post, "PostManagerTools/ClickShareHandler")
        {
            ChangeVisible = visible => ChangeVisible(post.id, visible),
            Delete = panel.DeletePost
        };
        return menu.Do(result);
    }

    public async Task ChangeVisible(long id, int visible)
    {
        var result = await HttpManager.Instance.ChangeStreamVisible(id, visible).About(id);
        if (result.Ok || result.data) PostDataManager.Instance.UpdateData(new() { id = id, visible = visible });
        else Dialogs.Toast(Locale.GetText(LocaleKey.PostManagerTools_ChangeVisible_Toast), 2);
    }

    /// <summary>The address of a copy with the server's mark; none after a failure, which the user has been told.</summary>
    public async Task<string?> AddMark(long postId)
    {
        var result = await HttpManager.Instance.AddWaterMark(postId).About(postId);
        if (result.Ok) return result.data;
        Dialogs.Toast(result.error, 2);
        return null;
    }

    /// <summary>Whether the signed-in user may see a post.</summary>
    public bool ActiveStatus(int status, int visible, long userId, int isFollowing)
    {
        var isOwn = userId == DataManager.Instance.userInfo?.id;
        return status switch
        {
            Shown => isOwn || visible == Everybody || (visible == Friends && isFollowing == EachOther),
            ForTheAuthorOnly => isOwn,
            _ => false
        };
    }
}
