/*
 * Shows a single post with its text, media, counts and buttons. SetData fetches it by id and ends
 * in one of the states that ShowOnly switches between: the post, an error or a retry. Show creates
 * _postFeedData, on which Post, IsOwn and the button handlers depend, and subscribes to the shared
 * post and its author. Later changes then arrive through ChangePostStatus and the follow buttons,
 * until OnDestroyed ends both subscriptions.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Share;
using Lumo.App.UI;
using Lumo.App.User;
using static Lumo.App.Share.AboutSharePop;

namespace Lumo;

/// <summary>
/// A post with everything that can be done with it. What happens to it anywhere shows here at once.
/// </summary>
public class SinglePostDisplayBodyPanel : Component
{
    public RichLabel userName, postText, sizeText;
    public RawImageControl userIcon, texture;
    public VideoView videoDisplay;
    public VideoPlayer videoPlayer;
    public PostLikeToggle likeToggle;
    public TextGraphic likeNum, commentNum, shareText, visibleText;
    public Button iconBtn, commentBtn, shareBtn, expandBtn, followBtn, followCancelBtn, mutualButton;
    public SceneObject nullWordSpaceBox, visible, loadingIcon, imgIcon, videoIcon, missing;
    public SceneObject normalStatus, errorStatus, loadObj;
    public RetryPanel retryPanel;

    /// <summary>As high as the text, or as much of it as shows.</summary>
    public LayoutItem worldTextPanel;

    public RectNode collapsedSizeText, baseCell;
    public PostEntranceType entranceType;
    public Image shareImg;

    /// <summary>For posts of others, and for own ones.</summary>
    public Sprite share, more;

    readonly WebTextureLoader _texLoader = new(8);
    PostMedia _media;
    FollowButtons _follow;
    PostFeedData? _postFeedData;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    static UIPanelManager Panels => UIPanelManager.Instance;

    /// <summary>
    /// Throws before Show has set _postFeedData, so it is only for code that runs once a post is
    /// shown.
    /// </summary>
    PostDataSingleInstanced Post => _postFeedData!.post;

    /// <summary>
    /// False when there is no current user, since an id never equals null.
    /// </summary>
    bool IsOwn => Post.user.id == DataManager.Instance.userInfo?.id;

    public async Task SetData(string id)
    {
        ShowOnly(loadObj);
        // An id that is not a number can never succeed, so this ends in the error state without a
        // retry.
        if (!long.TryParse(id, out var postId))
        {
            ShowOnly(errorStatus);
            return;
        }

        var answer = await PostData.Fetch(postId);
        if (!Alive) return;
        // Three outcomes: a post that may be seen is shown; an answer without such a post, or
        // Gone, is final and shows the error; any other failure may pass, so it offers a retry
        // with the same id.
        if (MayBeSeen(answer.data) && answer.data!.ToShared() is { } shared) Show(shared);
        else if (answer.Ok || answer.code == LumoNetCode.Gone) ShowOnly(errorStatus);
        else
        {
            ShowOnly(retryPanel.Object);
            retryPanel.Init(retry: () => SetData(id).Forget());
        }
    }

    /// <summary>The question has been answered with yes.</summary>
    public async Task DeletePost()
    {
        var result = await Dialogs.WhileLoading(HttpManager.Instance.DeletePost(Post.id).About(Post.id));
        // Success alone is not enough, the data must be true as well. Otherwise the post stays on
        // show and the user reads the error.
        if (result is not { Ok: true, data: true })
        {
            Dialogs.Toast(result.error, 2);
            return;
        }

        Dialogs.Toast(Locale.GetText(LocaleKey.SinglePostDisplayBodyPanel_DeletePost_Toast), 2);
        GonePosts.Note(Post.id);
    }

    protected override void OnCreated()
    {
        _media = new PostMedia(texture, missing, videoDisplay, loadingIcon, imgIcon, videoIcon);
        _follow = new FollowButtons(followBtn, followCancelBtn, mutualButton, "feed",
            LocaleKey.SinglePostDisplayBodyPanel_FollowCancelBtnListener_ShowDialog2Buttons);
        iconBtn.Clicked.Add(OpenAuthor);
        commentBtn.Clicked.Add(() =>
            Panels.PushPanel(ScreenName.CommentPanel, new CommentPanel.CommentInfo { streamId = Post.id }));
        shareBtn.Clicked.Add(Share);
        expandBtn.Clicked.Add(ExpandBtnListener);
        likeToggle.AskFirst(PostLikes.Pause, liked => PostLikes.Set(Post, liked), () => Post.isStar == 1);
        // The view is reported when the picture arrives, not when the page opens. Show sets
        // _postFeedData before it starts the media, so Post is available by then.
        texture.Arrived += () => HttpManager.Instance.AppendView(Post.id).Forget();
    }

    /// <summary>Back from another page. A question that is still open there no longer has its page.</summary>
    protected override void OnEnabled()
    {
        Dialogs.CloseDialog();
        _media.Resume();
    }

    protected override void OnDestroyed()
    {
        // Null when no post was ever shown, for example after a failed fetch; then there is
        // nothing to unsubscribe.
        _postFeedData?.post.UnsubscribeChangeEvent(ChangePostStatus);
        _postFeedData?.post.user.UnsubscribeChangeEvent(_follow.Show);
        _texLoader.CleanCache();
    }

    /// <summary>
    /// A post that is missing or has no author counts as not to be seen. For the rest, status,
    /// visibility, author and whether the author is followed decide.
    /// </summary>
    static bool MayBeSeen(PostData? post) => post?.user != null && PostManagerTools.Instance.ActiveStatus(
        post.status, post.visible, post.user.id, post.user.isFollowing);

    void ShowOnly(SceneObject state)
    {
        // Runs through all four states, so the one shown before is switched off in the same pass.
        // A new state has to be added to this list, or it would stay visible beside the others.
        foreach (var one in (ReadOnlySpan<SceneObject>)[loadObj, errorStatus, normalStatus, retryPanel.Object])
            one.Active = state == one;
    }

    void Show(PostDataSingleInstanced post)
    {
        // Both heights are worked out once here; ShowText then only chooses between them.
        var (collapsed, expanded) = new PostSizes(sizeText, collapsedSizeText, baseCell).Of(post.word);
        // Has to come before ShowText and ChangePostStatus, which read it directly or through
        // IsOwn.
        _postFeedData = new()
        {
            post = post,
            entranceType = entranceType,
            collapsedSize = collapsed,
            expandedSize = expanded
        };
        ShowOnly(normalStatus);
        ShowText();
        userName.Text = post.user.name ?? "";
        userIcon.Load(_texLoader, post.user.avatar, UIDefaultResources.Instance.defaultProfileHead);
        (shareText.Text, shareImg.Sprite) = PostMenu.IsOnlyMore(IsOwn)
            ? (Locale.GetText(LocaleKey.SinglePostDisplayBodyPanel_SetPostInfo_shareText_text), more)
            : (Locale.GetText(LocaleKey.SinglePostDisplayBodyPanel_SetPostInfo_shareText_text1), share);
        post.SubscribeChangeEvent(ChangePostStatus);
        post.user.SubscribeChangeEvent(_follow.Show);
        // The handlers are called once by hand to fill in the present state, so the first display
        // and later changes take the same path.
        ChangePostStatus(post);
        _follow.Show(post.user);
        _media.Show(post, _texLoader);
        _media.Play(videoPlayer);
    }

    void ShowText()
    {
        var row = _postFeedData!;
        var hasText = !string.IsNullOrEmpty(row.post.word);
        nullWordSpaceBox.Active = worldTextPanel.Object.Active = hasText;
        postText.Text = row.post.word ?? "";
        postText.Get<InputTextMesh>()!.SetPostUserId(row.post.user.id, PostType.Post, "");
        // The stored sizes cover the whole row, so the height of baseCell is taken off to leave
        // that of the text. With a collapsed size of 300 and a base of 180, the text gets 120.
        worldTextPanel.Height = (row.expanded ? row.expandedSize : row.collapsedSize) - baseCell.Area.Height;
        // Equal sizes mean that the collapsed form already shows the whole text, so there is
        // nothing to expand. Once expanded, the button goes as well.
        expandBtn.Object.Active = !row.expanded && row.collapsedSize != row.expandedSize;
    }

    void ExpandBtnListener()
    {
        // Kept in the row's data, from which ShowText takes the height; nothing in this class
        // collapses the text again.
        _postFeedData!.expanded = true;
        ShowText();
    }

    void ChangePostStatus(PostDataSingleInstanced post)
    {
        // A post can go while it is on show. The media is stopped before its view is hidden, and
        // the counts are left alone.
        if (post.IsGone())
        {
            _media.Stop();
            ShowOnly(errorStatus);
            return;
        }

        likeToggle.SetLikeState(post.isStar == 1);
        likeNum.Text = PostText.Count(post.starCount, LocaleKey.SinglePostDisplayBodyPanel_SetPostInfo_likeNum_text);
        commentNum.Text =
            PostText.Count(post.commentCount, LocaleKey.SinglePostDisplayBodyPanel_SetPostInfo_commentNum_text);
        // Only the author is told who may see the post.
        visible.Active = IsOwn;
        visibleText.Text = PostText.Visibility(post.visible);
    }

    void OpenAuthor() => UserCenterPanel.Visit(Post.user.id);

    void Share()
    {
        // Saving and the platforms are offered for every post. Own posts add permission and
        // delete, those of others add report.
        var offered = Flag(SharePopType.save) | Platforms
            | (IsOwn ? Flag(SharePopType.permission) | Flag(SharePopType.delete) : Flag(SharePopType.report));
        // The dialog takes its title text from the button, which Show has set according to whose
        // post it is.
        Dialogs.ShowShareDialog(offered, shareText.Text,
            chosen => PostManagerTools.Instance.ClickShareHandler(this, chosen, _postFeedData!).Forget());
    }
}
