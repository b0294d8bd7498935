/*
 * Shows one comment as a thread with its replies, and sends answers to either. OnLoad stores the
 * ids and callbacks, then Load runs Init, which fetches the comment and after it the post. Only
 * when both are there does the list get its ParentComment and load; until then it has no data to
 * show and Send refuses. Sent and lost comments are also passed on to the list behind this page,
 * if there is one.
 */
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>A comment with all its replies.</summary>
public class CommentSubPanel : CommentWriterPanel
{
    public CommentSubDataSource dataSource;
    public RetryPanel retryPanel;

    long _parentCommentId = -1;
    CommentDataSingleInstanced? _comment;

    /// <param name="data">
    /// A <see cref="CommentSubInfo"/>, the list of comments behind this page or none, and a number that no longer counts.
    /// </param>
    public override void OnLoad(object? data)
    {
        // The tuple must have exactly these three type arguments; with anything else the page
        // stays without field and content.
        if (data is not ValueTuple<CommentSubInfo, CommentDataSource?, int> { Item1: var info } opening) return;
        _parentCommentId = info.streamId;
        dataSource.commentDataSource = opening.Item2;
        dataSource.CommentId = info.subSourceId;
        // A tap on the comment at the top answers the thread itself, hence null; a tap on a reply
        // passes that reply on.
        dataSource.CommentSubCommentAction = _ => StartWriting(null);
        dataSource.CommentOtherCommentAction = StartWriting;
        InitField(info.streamId);
        Load();
    }

    /// <summary>Its author may have been blocked on the page that covered this one.</summary>
    public override void OnEnter()
    {
        if (_comment?.user.userBlockStatus > 0) CloseAsGone(null).Forget();
    }

    public override void OnUnload()
    {
        base.OnUnload();
        _comment?.UnsubscribeChangeEvent(CommentChangeEvent);
    }

    protected override string HintFor(CommentDataSingleInstanced? answered)
    {
        if (answered != null)
        {
            return Locale.GetText(
                LocaleKey.CommentSubPanel_CommentOnOthersComment_sendMessageInput_placeholder_FindPart_RichLabel_text,
                answered.user.name);
        }

        // The author is unknown until Init has loaded the comment, so a general hint stands in
        // until Init calls StopAnswering.
        return _comment == null
            ? Locale.GetText(LocaleKey.CommentSubPanel_OnLoad_AddListener)
            : Locale.GetText(LocaleKey.CommentSubPanel_Init_sendMessageInput_placeholder_FindPart_RichLabel_text,
                _comment.user.name);
    }

    /// <summary>An answer to a reply begins with its hint, since all replies stand in one row.</summary>
    protected override Task<ResultWithCodeAndData<CommentData>> Send(string text, CommentDataSingleInstanced? answered)
    {
        // Without the comment there is no post id to send. The failed result makes the base class
        // show the error and keep the text.
        if (_comment == null)
            return Task.FromResult(new ResultWithCodeAndData<CommentData> { error = LumoNetError.ConnectionUnstable });

        var (post, comment) = ($"{_comment.streamId}", $"{_comment.id}");
        // Both kinds carry the id of the thread's comment; for a reply only the user id and the
        // hint in the text tell who is answered.
        return answered == null
            ? HttpManager.Instance.SendComment("2", post, text, comment, $"{_comment.user.id}")
            : HttpManager.Instance.SendComment("3", post, HintFor(answered) + text, comment, $"{answered.user.id}");
    }

    protected override void Show(CommentData sent, CommentDataSingleInstanced? answered) => dataSource.AddCell(sent, answered);

    /// <summary>Either the whole thread has gone, or the post.</summary>
    protected override async Task Lose(CommentDataSingleInstanced? answered)
    {
        // The outcome is not looked at: in both cases the thread leaves the list behind and this
        // page closes.
        await Dialogs.WhileLoading(PostData.Fetch(_comment!.streamId));
        CommentCounts.Removed(_comment);
        dataSource.commentDataSource.OrNull()?.RemoveComments(_comment);
        await CloseAsGone(null);
    }

    void Load() => Dialogs.WhileLoading(Init()).Forget();

    async Task Init()
    {
        // Load is also the retry, so the panel from a failed attempt is hidden first.
        retryPanel.Object.Active = false;
        var comment = (await HttpManager.Instance.GetComment(_parentCommentId)).Read<CommentData>();
        // The post's id is only known from the comment, so the two requests cannot run side by
        // side.
        var post = comment.data == null ? null : await PostData.Fetch(comment.data.streamId);
        if (!Alive) return;
        post?.data?.ToShared();
        _comment = post?.data == null ? null : CommentListSource.ToShared(comment.data!);
        // The post's code goes first if there is one, so a comment that was found still closes the
        // page when its post has gone.
        if ((post?.code ?? comment.code) == LumoNetCode.Gone)
        {
            CloseAsGone(post?.error ?? comment.error).Forget();
            return;
        }

        // Also reached when both requests succeed but ToShared finds no author with a valid id.
        if (_comment == null)
        {
            retryPanel.Object.Active = true;
            retryPanel.Init(retry: Load);
            return;
        }

        _comment.SubscribeChangeEvent(CommentChangeEvent);
        CommentChangeEvent(_comment);
        StopAnswering();
        // Must be set before the reload: RefreshDataAPICall returns null without it, and the first
        // row is made from it.
        dataSource.ParentComment = _comment;
        dataSource.Get<UIScrollView>()!.ReloadWhenFree();
    }

    void CommentChangeEvent(CommentDataSingleInstanced comment) => ShowCount(
        Locale.GetText(LocaleKey.CommentSubPanel_CommentChangeEvent_commentCountText_text, comment.subCommentCount));

    public class CommentSubInfo
    {
        /// <summary>The comment whose replies are shown.</summary>
        public long streamId;

        /// <summary>A reply to bring on the first page; -1 for none.</summary>
        public long subSourceId = -1;
    }
}
