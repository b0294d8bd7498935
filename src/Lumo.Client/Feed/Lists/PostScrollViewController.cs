using Lumo.App.Panel;

namespace Lumo.App.UI;

/// <summary>
/// Fills a list with posts, and lends its one film player to the post that stays in the middle.
/// </summary>
public class PostScrollViewController : ListController
{
    /// <summary>A film has been watched to its end when less than this is left, in milliseconds.</summary>
    const double EndOfFilm = 100;

    public PostCellView postCellViewPrefab;

    /// <summary>The topic that the list is about.</summary>
    public string postTopic = "";

    /// <summary>In the middle of the list. It holds the player once it has stayed there.</summary>
    PostCellView? _currentCell;

    /// <summary>Tells whether the cell in the middle has changed its post.</summary>
    long _centredPost;

    /// <summary>Nothing is left to report of the film in the middle.</summary>
    bool _isFullPlay = true;

    PicturesAhead _ahead;

    /// <summary>How long a post has to stay in the middle, in real seconds.</summary>
    protected virtual double SettleSeconds => 0.3;

    VideoPlayer mediaPlayer => field ? field : field = Get<VideoPlayer>()!;

    bool IsCovered => InParents<BasePanel>(inactive: true).OrNull()?.Object.Active == false;

    public override void Init(UIScrollView scrollView)
    {
        base.Init(scrollView);
        _ahead = new PicturesAhead(Pictures);
        scrollView.onScrollCenterCellChanged = OnScrollCenterCellChanged;

        // New rows end the film in the middle, also when they bring the same post again.
        scrollView.onAfterRefresh = scrollView.onRefreshedAndEmptyData = Clean;
    }

    public override ListCell? GetCellForData(object? data) => data is PostFeedData ? postCellViewPrefab : null;

    public override void SetDataForCell(ListCell cell, UIScrollViewData data)
    {
        if (cell is PostCellView post)
            post.SetData(data, List, Pictures, PostType.Post, canEnterUserCenter: true, postTopic);
    }

    public virtual void OnScrollCenterCellChanged(ListCell cell)
    {
        _ahead.Around(List.dataList, cell.DataIndex);
        var post = cell as PostCellView;
        if (post == _currentCell && post.OrNull()?.GetStreamId() == _centredPost) return;
        Clean();
        _currentCell = post;
        if (!post) return;
        _centredPost = post.GetStreamId();
        WaitForCellUnchanged(post).Forget();
    }

    /// <summary>Goes on with the film in the middle, or begins it.</summary>
    public void RePlayVideo()
    {
        if (!_currentCell) return;
        if (mediaPlayer.Path == "") WaitForCellUnchanged(_currentCell).Forget();
        else _currentCell.Replay();
    }

    /// <summary>Ends the film and forgets the post in the middle.</summary>
    public void Clean()
    {
        _currentCell.OrNull()?.OnCellChangeToNotCentered();
        _currentCell = null;
    }

    protected override void OnCreated() =>
        MessageManager.Instance.SubscribeMessage(MessageManager.MSG_REQUEST_FREE_MEMORY, FreeMemoryHandler);

    protected override void OnEnabled()
    {
        List.RefreshActiveCellViews();
        RePlayVideo();
    }

    /// <summary>Behind another page the film waits, behind another tab it ends.</summary>
    protected override void OnDisabled()
    {
        if (!IsCovered) _currentCell.OrNull()?.OnCellChangeToNotCentered();
    }

    protected override void OnFrame()
    {
        if (_isFullPlay || !mediaPlayer.Playing || mediaPlayer.Length - mediaPlayer.Position >= EndOfFilm) return;
        _isFullPlay = true;
        HttpManager.Instance.AppendViewCount(_centredPost).Forget();
    }

    protected override void OnLate()
    {
        base.OnLate();
        if (List.dataList.Exists(IsOver)) DropOver();
    }

    protected override void OnDestroyed()
    {
        MessageManager.Instance.UnsubscribeMessage(MessageManager.MSG_REQUEST_FREE_MEMORY, FreeMemoryHandler);
        base.OnDestroyed();
    }

    /// <summary>The post is gone or not wanted, or its author got blocked, here or on another page.</summary>
    static bool IsOver(UIScrollViewData row) => row.data is PostFeedData { post: var post } shown
        && (post.IsGone() || post.user.userBlockStatus > 0 || (post.isMuted == 1 && shown.IsInPublicFeed));

    void DropOver()
    {
        Clean();
        foreach (var row in List.dataList.FindAll(IsOver)) Get<PostDataSource>()!.RemovePost(row);
    }

    async Task WaitForCellUnchanged(PostCellView targetCell)
    {
        var post = _centredPost;
        await Wait.Seconds(SettleSeconds, real: true);
        if (!Running || targetCell != _currentCell || post != _centredPost) return;
        targetCell.OnCellJustCentered(mediaPlayer);
        targetCell.PlayView();
        _isFullPlay = false;
    }

    void FreeMemoryHandler(string message, object? sender, object? data) => Pictures.CleanCache();
}
