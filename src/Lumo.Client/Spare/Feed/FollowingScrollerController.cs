/*
 * Loads the posts page by page, lays them out as rows and plays the film of the row in the middle.
 * OnCreated hooks up the scroller and the player and asks for the first page; Load fetches, Take
 * measures and stores the posts, and Reload has the list read them through the IListSource
 * methods. Scrolling far enough asks for the page after _lastId, and a long pull at the top begins
 * again. While _loadingNew is set, no second request starts and no new film is opened. OnFrame
 * picks the middle cell, and the player's first frame moves it from load to play.
 */
using Lumo.App.Data;
using FollowingData = Lumo.App.Panel.MainPanelFeedPanel.FollowingData;

namespace Lumo.App.UI;

/// <summary>
/// The posts of the people whom the user follows, in a list that needs a scroller and nothing else of a panel. Its one
/// film player goes to the post in the middle.
/// </summary>
public class FollowingScrollerController : Component, IListSource, IBeginDrag, IDragging, IEndDrag
{
    const string PullText = "pullDownText/sceneNode/ChildAt/FindPart_Text/text";
    const float PullDistance = 300, EndPosition = 0.99f;
    const int SettledFrames = 3;

    /// <summary>What a text may exceed its lines by, and the room below it.</summary>
    const float Tolerance = 6, Gap = 30;

    public FollowingCell followingCell;
    public NoPeopleCell noPeople;

    /// <summary>As wide as the text of a cell; never drawn.</summary>
    public RichLabel getSizeText;

    public RectNode oneLineText, twoLineText;
    public SceneObject noMoreText;
    public TextGraphic pullDownText;

    readonly FeedStreamCache _cache = new();
    readonly List<FollowingData> _data = [];
    FollowingCell? _playVideoCell;
    int _lastIndex = -1, _unchangeCounter;
    long _lastId = -1;
    bool _loadingNew;

    /// <summary>Where the next page is asked for, as a share of the list.</summary>
    float _needLoadPosition;

    float _dragStart;

    ListScroller scroller => field ? field : field = Get<ListScroller>()!;

    VideoPlayer Player => field ? field : field = Get<VideoPlayer>()!;

    /// <summary>Brings the next page, or the first one.</summary>
    public Task LoadData() => Load(anew: false);

    /// <summary>Begins again with the first page.</summary>
    public Task PullDownRefresh() => Load(anew: true);

    public void OnBeginDrag(PointerEvent e) => _dragStart = e.Position.Y;

    public void OnDrag(PointerEvent e)
    {
        var pulled = _dragStart - e.Position.Y;
        if (_loadingNew || scroller.Position > 0 || pulled <= 0) return;
        // Beyond 300 the key ends in "1" and so picks another text: a pull of 250 shows the first,
        // one of 301 the second.
        ShowHint($"OnDrag/{PullText}{(pulled > PullDistance ? "1" : "")}");
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (_loadingNew) return;
        if (scroller.Position > 0 || _dragStart - e.Position.Y <= PullDistance) ShowHint(null);
        else PullDownRefresh().Forget();
    }

    /// <summary>Shows the whole text of a post.</summary>
    public void Stretch(FollowingCell cell)
    {
        // The two heights are swapped, so this must run once for a post; SetData hides the button
        // when isStretch is set.
        var post = cell.Data!;
        (post.cellSize, post.stretchCellSize) = (post.stretchCellSize, post.cellSize);
        post.isStretch = true;
        scroller.Reload(keepPosition: true);
    }

    int IListSource.Count(ListScroller list) => _data.Count;

    float IListSource.Size(ListScroller list, int index) => _data[index].cellSize;

    ListCell? IListSource.Cell(ListScroller list, int dataIndex, int cellIndex)
    {
        var post = _data[dataIndex];
        if (post.isNoPeople) return list.Take(noPeople);
        var cell = (FollowingCell)list.Take(followingCell);
        cell.SetData(post, _cache, Stretch);
        return cell;
    }

    protected override void OnCreated()
    {
        scroller.Source = this;
        scroller.Scrolled += ScrollerScrolled;
        Player.Signal += VideoEvent;
        Player.Loop = true;
        LoadData().Forget();
    }

    protected override void OnFrame()
    {
        var index = scroller.IndexAt(scroller.Position + scroller.ViewSize / 2);
        if (scroller.CellAt(index) is not FollowingCell cell) return;
        _unchangeCounter++;
        // The same cell can come back with another row, so the index is compared too. A change
        // sets the count to 0, and playback waits for the fourth frame after it.
        if (cell != _playVideoCell || index != _lastIndex)
        {
            _playVideoCell.OrNull()?.SetVideoState(PlayvideoState.noPlay);
            (_playVideoCell, _lastIndex, _unchangeCounter) = (cell, index, 0);
        }

        if (_unchangeCounter <= SettledFrames || cell.VideoState != PlayvideoState.noPlay || _loadingNew) return;
        if (HttpManager.Instance.IsConnectNet()) Play(cell);
    }

    protected override void OnDisabled()
    {
        Player.Close();
        _cache.CleanCache();
    }

    void Play(FollowingCell cell)
    {
        Player.Close();
        // Set for pictures as well: having left noPlay, the cell does not make OnFrame call Play
        // again in the next frame.
        cell.SetVideoState(PlayvideoState.load);
        if (!cell.IsFilm) return;
        cell.videoDisplay.Player = Player;
        Player.Open(cell.Data!.stream, play: true);
    }

    void VideoEvent(VideoSignal signal, string error)
    {
        if (signal == VideoSignal.FirstFrame) _playVideoCell.OrNull()?.SetVideoState(PlayvideoState.play);
    }

    void ScrollerScrolled(float position)
    {
        var share = scroller.NormalizedPosition;
        noMoreText.Active = share >= EndPosition && _data is [{ isNoPeople: false }, ..];
        if (share >= _needLoadPosition && !_loadingNew) LoadData().Forget();
    }

    async Task Load(bool anew)
    {
        if (_loadingNew) return;
        _loadingNew = true;
        if (anew) ShowHint($"OnEndDrag/{PullText}");
        // An empty id asks for the first page, the last post's id for the one after it.
        var result = await HttpManager.Instance.GetFeedFollowingCount(anew || _lastId < 0 ? "" : $"{_lastId}");
        // The component can be destroyed during the wait.
        if (!Alive) return;
        _loadingNew = false;
        ShowHint(null);
        Take(result.Read<List<FollowingData>>().data ?? [], anew);
    }

    /// <summary>What was there stays when nothing comes.</summary>
    void Take(List<FollowingData> posts, bool anew)
    {
        // The placeholder counts as data too, so a second empty answer ends here and adds no
        // other.
        if (posts.Count == 0 && _data.Count > 0) return;
        if (anew || _data is [{ isNoPeople: true }]) _data.Clear();
        foreach (var post in posts) Measure(post);
        _data.AddRange(posts);
        if (posts.Count == 0) _data.Add(new() { isNoPeople = true, cellSize = scroller.ViewSize });
        else (_lastId, _needLoadPosition) = (posts[^1].id, 0.7f);
        if (anew) Player.Close();
        // Makes OnFrame treat the middle row as new and count its frames afresh, since Reload can
        // give the cell another post.
        _playVideoCell = null;
        scroller.Reload(keepPosition: !anew);
    }

    void Measure(FollowingData post)
    {
        // The author's values replace the post's own, with null turned into empty text.
        if (post.user is { } author)
            (post.userId, post.name, post.avatar) = (author.id, author.name ?? "", author.avatar ?? "");
        var (cell, one, two) = (followingCell.Rect.Area.Height, oneLineText.Area.Height, twoLineText.Area.Height);
        var whole = getSizeText.Measure(post.word, getSizeText.Rect.Area.Width).Y;
        // With a cell of 200, one line of 40 and two of 80, a text of 120 exceeds 86 and gets type
        // 3: the row is 240 high, and 280 with the whole text. Without text it is 200 - 40 - 30 =
        // 130.
        post.wordType = post.word == "" ? 0 : whole <= one + Tolerance ? 1 : whole <= two + Tolerance ? 2 : 3;
        post.cellSize = post.wordType switch { 0 => cell - one - Gap, 1 => cell, _ => cell + two - one };
        post.stretchCellSize = cell + whole - one;
    }

    void ShowHint(string? text)
    {
        pullDownText.Object.Active = text != null;
        if (text != null) pullDownText.Text = Locale.GetText($"FollowingScrollerController/{text}");
    }
}
