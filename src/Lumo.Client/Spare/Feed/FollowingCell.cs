/*
 * Shows one post of the feed and lets the user open its author, like it or unfold its text. The
 * list binds a cell through SetData, which resets what an earlier post left; from then on OnFrame
 * polls the shared picture cache until the pictures have come. The controller drives the film
 * through SetVideoState, and the cell swaps the cover and the player view to match. Likes go to
 * the server first and then change the post's own data, so they outlast the binding to this cell.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.User;

namespace Lumo.App.UI;

/// <summary>A post in a <see cref="FollowingScrollerController"/>.</summary>
public class FollowingCell : ListCell
{
    const int Film = 2;

    public RawImageControl headIcon;
    public RichLabel usernameLabel, wordText;
    public Button userInfoButton, usernameText, stretchButton, likeButton, cancelLikeButton;
    public TextGraphic starCount, commentCountText;
    public RawImage streamTexture, videoThumbnail;
    public VideoView videoDisplay;
    public SceneObject spaceBox, playIcon, loadingIcon;

    FeedStreamCache? _cache;

    public MainPanelFeedPanel.FollowingData? Data { get; private set; }

    public PlayvideoState VideoState { get; private set; } = PlayvideoState.noPlay;

    public bool IsFilm => Data?.type == Film;

    /// <summary>The picture, or the cover of the film.</summary>
    RawImage Picture => IsFilm ? videoThumbnail : streamTexture;

    /// <param name="stretch">Shows the whole text.</param>
    public void SetData(MainPanelFeedPanel.FollowingData data, FeedStreamCache pictures, Action<FollowingCell> stretch)
    {
        (Data, _cache) = (data, pictures);
        (usernameLabel.Text, wordText.Text) = (data.name, data.word);
        spaceBox.Active = data.wordType > 0;
        stretchButton.Object.Active = data is { wordType: 3, isStretch: false };
        // A cell can be bound again, so the earlier handler has to go, or one tap would call
        // stretch several times.
        stretchButton.Clicked.Clear();
        stretchButton.Clicked.Add(() => stretch(this));
        // The default head doubles as the mark of a missing avatar: OnFrame asks the cache for as
        // long as it finds it here.
        headIcon.Texture = UIDefaultResources.Instance.defaultProfileHead;
        (streamTexture.Texture, videoThumbnail.Texture) = (null, null);
        streamTexture.Object.Active = !IsFilm;
        // Needs Data to be set already, since IsFilm decides whether the cover shows.
        SetVideoState(PlayvideoState.noPlay);
        ShowLikes();
    }

    public void SetVideoState(PlayvideoState state)
    {
        VideoState = state;
        var plays = state == PlayvideoState.play;
        playIcon.Active = videoDisplay.Object.Active = plays;
        videoThumbnail.Object.Active = IsFilm && !plays;
        // In the load state the player stays attached while the cover still shows, until the first
        // frame arrives.
        if (state is PlayvideoState.stop or PlayvideoState.noPlay) videoDisplay.Player = null;
    }

    protected override void OnCreated()
    {
        userInfoButton.Clicked.Add(OpenAuthor);
        usernameText.Clicked.Add(OpenAuthor);
        likeButton.Clicked.Add(Like);
        cancelLikeButton.Clicked.Add(CancelLike);

        void OpenAuthor() => UserCenterPanel.Open(Data!.userId);
    }

    /// <summary>Asks for what has not come yet.</summary>
    protected override void OnFrame()
    {
        if (Data == null || _cache == null) return;
        var unknown = UIDefaultResources.Instance.defaultProfileHead;
        if (headIcon.Texture == unknown) headIcon.Texture = Fetch(Data.avatar).OrNull() ?? unknown;
        if (Picture.Texture == null) Picture.Texture = Fetch(IsFilm ? Data.thumbnail : Data.stream);
        loadingIcon.Active = Picture.Texture == null || (IsFilm && VideoState == PlayvideoState.load);
    }

    protected override void OnDisabled() => SetVideoState(PlayvideoState.noPlay);

    Texture? Fetch(string url) => url == "" ? null : _cache!.GetTexture(url);

    Task Like() => Change(HttpManager.Instance.Like, 1, LocaleKey.FollowingCell_Like_Toast);

    Task CancelLike() => Change(HttpManager.Instance.CancelLike, 0, LocaleKey.FollowingCell_CancelLike_Toast);

    async Task Change(Func<WwwForm, Task<ResultWithCodeAndData<bool>>> request, int liked, string done)
    {
        // Held before the wait, because the cell may show another post by the time the answer
        // comes.
        var post = Data!;
        var result = await request(new WwwForm { { "streamId", post.id } });
        var isDone = result is { Ok: true, data: true };
        UIDialogManager.Instance.Toast(isDone ? Locale.GetText(done) : result.error, 3);
        if (!isDone) return;
        // Counts only a real change: liking from isStar 0 adds 1, cancelling from 1 takes 1 off,
        // and repeating either adds 0.
        post.starCount += liked - post.isStar;
        post.isStar = liked;
        if (Alive) ShowLikes();
    }

    void ShowLikes()
    {
        likeButton.Object.Active = Data!.isStar != 1;
        cancelLikeButton.Object.Active = Data.isStar == 1;
        (starCount.Text, commentCountText.Text) = ($"{Data.starCount}", $"{Data.commentCount}");
    }
}
