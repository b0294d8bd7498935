using Lumo.App.Data;
using Lumo.App.Share;

namespace Lumo.App.UI;

/// <summary>
/// One post in any list of posts. It shows one after the other, and whatever happens to the shown one anywhere.
/// </summary>
public partial class PostCellView : ListCell
{
    public RichLabel userName, postText;
    public RawImageControl userAvatar, texture;
    public VideoView videoDisplay;
    public InputTextMesh linkInput;
    public Intimacy intimacyPrefab;
    public PostLikeToggle likeToogle;
    public TextGraphic commentCountText, likesCountText, shareText, visibleText;
    public Button userButton, expandButton, commentButton, shareButton;
    public Button followButton, followCancelButton, eachOtherFollowButton;
    public SceneObject spaceBox, loadingIcon, imageIcon, videoIcon, visible, missing;

    /// <summary>The post is newer than the last look at the mentions.</summary>
    public SceneObject isNewItem;

    public Image shareImage;

    /// <summary>For posts of others, and for own ones.</summary>
    public Sprite share, more;

    UIScrollViewData _scrollViewData;
    UIScrollView _scrollView;
    WebTextureLoader _texLoader;
    Intimacy? _intimacy;
    bool _canEnterUserCenter = true;

    public PostFeedData? PostFeedData { get; private set; }

    // A cell of a hidden tab is bound before it is created.
    PostMedia Media => field ??= new(texture, missing, videoDisplay, loadingIcon, imageIcon, videoIcon);

    FollowButtons Relation => field ??= new(followButton, followCancelButton, eachOtherFollowButton, "feed",
        LocaleKey.PostCellView_AtFirstFrame_AddListener_ShowDialog2Buttons, mutualQuestion: 4);

    PostDataSingleInstanced? Post => PostFeedData?.post;

    bool IsOwn => Post?.user.id == DataManager.Instance.userInfo?.id;

    /// <summary>-1 without a post.</summary>
    public long GetStreamId() => Post?.id ?? -1;

    public string GetTextureUrl() => PostMedia.CoverOf(Post) ?? "";

    /// <param name="postTopic">The topic that the list is about, else empty.</param>
    public virtual void SetData(
        UIScrollViewData entry, UIScrollView list, WebTextureLoader textureLoader, PostType postType,
        bool canEnterUserCenter, string postTopic)
    {
        if (entry.data is not PostFeedData row || entry == _scrollViewData) return;
        Unsubscribe();
        (_scrollViewData, _scrollView, _texLoader, PostFeedData) = (entry, list, textureLoader, row);
        _canEnterUserCenter = canEnterUserCenter;

        var post = row.post;
        postText.Text = post.word ?? "";
        linkInput.SetPostUserId(post.user.id, postType, postTopic);
        spaceBox.Active = !string.IsNullOrWhiteSpace(post.word);
        expandButton.Object.Active = row.collapsedSize != row.expandedSize && !row.expanded;
        (shareText.Text, shareImage.Sprite) = PostMenu.IsOnlyMore(IsOwn)
            ? (Locale.GetText(LocaleKey.PostCellView_SetData_shareText_text), more)
            : (Locale.GetText(LocaleKey.PostCellView_SetData_shareText_text1), share);

        OnPostDataChanged(post);
        OnUserDataChanged(post.user);
        Media.Show(post, textureLoader);
        LoadUserAvatar();
        post.SubscribeChangeEvent(OnPostDataChanged);
        post.user.SubscribeChangeEvent(OnUserDataChanged);
    }

    /// <summary>Loads what pictures are missing.</summary>
    public override void RefreshCellView()
    {
        if (Post == null) return;
        LoadUserAvatar();
        Media.LoadCover(_texLoader);
    }

    /// <summary>It has stayed in the middle of the list, and gets the list's player.</summary>
    public void OnCellJustCentered(VideoPlayer videoPlayer) => Media.Play(videoPlayer);

    public void OnCellChangeToNotCentered() => Media.Stop();

    /// <summary>Goes on with a film that was paused.</summary>
    public void Replay() => Media.Resume();

    public void OnExpandButtonClick()
    {
        if (PostFeedData is not { } row) return;
        row.expanded = true;
        expandButton.Object.Active = false;
        _scrollView.SetCellViewSize(_scrollView.GetScrollViewDataIndex(_scrollViewData), row.expandedSize);
    }

    protected override void OnCreated() => WireActions();

    protected override void OnDestroyed() => Unsubscribe();

    void Unsubscribe()
    {
        Post?.UnsubscribeChangeEvent(OnPostDataChanged);
        Post?.user.UnsubscribeChangeEvent(OnUserDataChanged);
    }

    void OnPostDataChanged(PostDataSingleInstanced post)
    {
        commentCountText.Text = PostText.Count(
            post.commentCount, LocaleKey.PostCellView_SetData_commentCountText_text1);
        likesCountText.Text = PostText.Count(post.starCount, LocaleKey.PostCellView_SetData_likesCountText_text1);
        likeToogle.SetLikeState(post.isStar == 1);
        visible.Active = IsOwn;
        if (IsOwn) visibleText.Text = PostText.Visibility(post.visible);
    }

    void OnUserDataChanged(UserDataSingleInstanced user)
    {
        userName.Text = user.name ?? "";
        Relation.Show(user);
        ShowFriendship(user.friendshipLevel);
    }

    void LoadUserAvatar() =>
        userAvatar.Load(_texLoader, Post!.user.avatar, UIDefaultResources.Instance.defaultProfileHead);

    /// <summary>The badge stands in the line of the name, right behind it.</summary>
    void ShowFriendship(int level)
    {
        if (level > 0 && !_intimacy)
        {
            _intimacy = Copy(intimacyPrefab, userName.Node.Parent);
            _intimacy.Init();
        }

        if (level > 0) _intimacy!.SetIntimacy(level);
        _intimacy.OrNull()?.Object.Active = level > 0;
    }
}
