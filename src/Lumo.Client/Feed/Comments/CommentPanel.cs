/*
 * Shows one post's comments and lets the user write new ones. OnLoad prepares the writing field,
 * hands the list its CommentInfo and reply action, starts loading the list and separately has Init
 * fetch the post for its comment count. Sending is driven by the base class, which calls HintFor,
 * Send and Show, and Lose when the server answers Gone. The shared post record ties the page to
 * changes made elsewhere: its change event updates the count, and OnEnter closes the page if the
 * post has gone.
 */
using Lumo.App.Data;
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>The comments of a post.</summary>
public class CommentPanel : CommentWriterPanel
{
    public CommentScrollerController scroller;

    CommentInfo _info;
    PostDataSingleInstanced? _tempPost;

    CommentDataSource Comments => scroller.Get<CommentDataSource>()!;

    /// <param name="data">A <see cref="CommentInfo"/>.</param>
    public override void OnLoad(object? data)
    {
        if (data is not CommentInfo info) return;
        _info = info;
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.FEED_COMMENTPANEL_OPEN, "user_id", () => $"{DataManager.Instance.userInfo?.id}");
        // InitField hides the comment count, so it has to run before Init, which may show it.
        InitField(info.streamId);
        (Comments.CommentInfo, Comments.ReplyAction) = (info, StartWriting);
        scroller.Get<UIScrollView>()!.LoadLatestData();
        Init(info.streamId).Forget();
    }

    /// <summary>That the post has gone may have been noticed in a thread.</summary>
    public override void OnEnter()
    {
        if (_tempPost?.IsGone() == true) CloseAsGone(null).Forget();
    }

    public override void OnUnload()
    {
        base.OnUnload();
        // Null when Init has found no post or is still waiting for one; in the latter case its
        // Alive check keeps it from subscribing afterwards.
        _tempPost?.UnsubscribeChangeEvent(PostChangeEvent);
    }

    public override string GetPanelDisplayName() => Locale.GetText(LocaleKey.CommentPanel_GetPanelDisplayName);

    protected override string HintFor(CommentDataSingleInstanced? answered) => answered == null
        ? Locale.GetText(LocaleKey.CommentPanel_OnLoad_AddListener)
        : Locale.GetText(
            LocaleKey.CommentPanel_CommentOnOthersComment_sendMessageInput_placeholder_FindPart_RichLabel_text,
            answered.user.name);

    protected override Task<ResultWithCodeAndData<CommentData>> Send(
        string text, CommentDataSingleInstanced? answered) => answered == null
        ? HttpManager.Instance.SendComment("1", $"{_info.streamId}", text, null, null)
        : HttpManager.Instance.SendComment("2", $"{_info.streamId}", text, $"{answered.id}", $"{answered.user.id}");

    protected override void Show(CommentData sent, CommentDataSingleInstanced? answered) => Comments.AddComment(sent, answered);

    /// <summary>Either the answered comment has gone, or the post with all of them.</summary>
    protected override async Task Lose(CommentDataSingleInstanced? answered)
    {
        // Gone alone does not tell what has gone, so the post is asked for again. Unless that
        // answer is Gone too, the answered comment is taken to be the lost one, even if this
        // request fails.
        var post = await Dialogs.WhileLoading(PostData.Fetch(_info.streamId));
        if (!Alive) return;
        if (post.code == LumoNetCode.Gone) await CloseAsGone(null);
        else if (answered != null)
        {
            // Keeps the text in the field and turns it into a comment on the post; Answer would
            // swap it for another draft.
            SayToAll(answered);
            Comments.Lose(answered);
        }
    }

    async Task Init(long streamId)
    {
        var result = await PostData.Fetch(streamId);
        if (!Alive) return;
        if (result.code == LumoNetCode.Gone)
        {
            await CloseAsGone(Locale.GetText(LocaleKey.CommentPanel_Init_Toast));
            return;
        }

        // Without an answer, what is known must do.
        _tempPost = result.data?.ToShared() ?? PostDataManager.Instance.GetData(streamId);
        if (_tempPost == null) return;
        _tempPost.SubscribeChangeEvent(PostChangeEvent);
        // Shows the count that is known already, without waiting for a change.
        PostChangeEvent(_tempPost);
    }

    void PostChangeEvent(PostDataSingleInstanced post)
    {
        // A negative count leaves the display as it was; 0 is shown.
        if (post.commentCount >= 0)
            ShowCount(Locale.GetText(LocaleKey.CommentPanel_PostChangeEvent_commentCountText_text, post.commentCount));
    }

    public class CommentInfo
    {
        /// <summary>The post.</summary>
        public long streamId;

        /// <summary>A comment to bring on the first page; -1 for none.</summary>
        public long subSourceId = -1;
    }
}
