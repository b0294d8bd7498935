/*
 * Connects the cell's buttons to what the user can do with the shown post. The requests are static
 * and work on a post or id taken at the tap. Their success is written to the shared record in
 * PostDataManager, not to the cell, which listens for changes of its post. A list under
 * PostScrollViewController drops rows by that record too.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Share;
using Lumo.App.User;
using static Lumo.App.Share.AboutSharePop;

namespace Lumo.App.UI;

// By the time the server answers, the cell may show another post: whatever waits takes the post first.
public partial class PostCellView
{
    const string MenuTexts = "PostCellView/Share/ShowShareDialog";

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>Reports that the shown post was seen.</summary>
    public void PlayView() => HttpManager.Instance.AppendView(GetStreamId()).Forget();

    public void OnCommentClick()
    {
        if (Post == null) return;
        isNewItem.Active = false;
        UIPanelManager.Instance.PushPanel(ScreenName.CommentPanel, new CommentPanel.CommentInfo { streamId = Post.id });
    }

    /// <summary>Offers what can be done with this post in this list.</summary>
    public void Share()
    {
        if (PostFeedData is not { } row) return;
        // Own posts get save, platforms, permission and delete. A stranger's post gets save,
        // platforms and report, and also notInterest in the recommended or newest list, but not in
        // the following list.
        var offered = Flag(SharePopType.save) | Platforms;
        offered |= IsOwn ? Flag(SharePopType.permission) | Flag(SharePopType.delete) : Flag(SharePopType.report);
        if (!IsOwn && row.IsInPublicFeed) offered |= Flag(SharePopType.notInterest);

        // The actions hold on to this row, so a choice made after the cell was bound anew still
        // concerns the post whose menu was opened.
        PostMenu menu = new(row.post, MenuTexts)
        {
            ChangeVisible = visible => ChangeVisible(row.post, visible),
            Delete = () => DeletePost(row.post.id),
            Mute = () => Mute(row.post.id)
        };
        Dialogs.ShowShareDialog(offered, shareText.Text, chosen => menu.Do(chosen).Forget());
    }

    static async Task ChangeVisible(PostDataSingleInstanced post, int visible)
    {
        var result = await HttpManager.Instance.ChangeStreamVisible(post.id, visible).About(post.id);
        // An answer that is Ok but carries false counts as refused, and the record keeps its old
        // visibility.
        if (result is { Ok: true, data: true })
            PostDataManager.Instance.UpdateData(new() { id = post.id, visible = visible });
        else Dialogs.Toast(result.error, 2);
    }

    /// <summary>
    /// Runs when the cell is created, before it is known which posts it will show, so the handlers
    /// look up Post when they are called.
    /// </summary>
    void WireActions()
    {
        userButton.Clicked.Add(OpenAuthor);
        commentButton.Clicked.Add(OnCommentClick);
        shareButton.Clicked.Add(Share);
        expandButton.Clicked.Add(OnExpandButtonClick);
        // The last function is asked again after the pause and after the answer, so a reused heart
        // shows the state of the post then in the cell.
        likeToogle.AskFirst(PostLikes.Pause, liked => PostLikes.Set(Post!, liked), () => Post?.isStar == 1);
        texture.Arrived += PlayView;
    }

    void OpenAuthor()
    {
        if (_canEnterUserCenter && Post != null) UserCenterPanel.Open(Post.user.id);
    }

    static async Task DeletePost(long post)
    {
        var result = await Dialogs.WhileLoading(HttpManager.Instance.DeletePost(post).About(post));
        if (result is not { Ok: true, data: true })
        {
            Dialogs.Toast(result.error, 2);
            return;
        }

        Dialogs.Toast(Locale.GetText(LocaleKey.PostCellView_DeletePost_Toast), 2);
        // Sets the shared status to gone; PostScrollViewController finds that in its next OnLate
        // and removes the row.
        GonePosts.Note(post);
    }

    static async Task Mute(long post)
    {
        var result = await HttpManager.Instance.CancelInterest(post).About(post);
        // The mark removes the row only from the recommended and newest lists, since IsOver also
        // tests IsInPublicFeed.
        if (result is { Ok: true, data: true }) PostDataManager.Instance.UpdateData(new() { id = post, isMuted = 1 });
        else Dialogs.Toast(result.error);
    }
}
