using static Lumo.UIScrollViewLoadDataResultState;

namespace Lumo.Client.Tests;

/// <summary>The list of a real screen, whose source answers when and what the test says.</summary>
public class ScrollViewTests : ClientTest
{
    readonly List<string> _heard = [];
    readonly UIScrollView _list;
    readonly HandSource _source;
    readonly BasicVerticalRefreshStatus _head;
    readonly BasicVerticalLoadMoreStatus _foot;

    public ScrollViewTests()
    {
        LoadDemo();
        var root = Show("UIPanels/UserBlackListPanel");
        DestroyAll(root.InChildren<BlackListDataSource>()!, root.InChildren<BlackListScrollerController>()!);
        var original = root.InChildren<UIScrollView>()!;
        var (owner, head, foot) = (original.Object, original.refreshStatus, original.loadMoreStatus);
        DestroyAll(original);

        owner.Active = false;
        (_source, _, _list) = (owner.Add<HandSource>(), owner.Add<PlainController>(), owner.Add<UIScrollView>());
        (_head, _foot) = ((BasicVerticalRefreshStatus)head!, (BasicVerticalLoadMoreStatus)foot!);
        ((InternetErrorRefresh)_head).retryPanel = null;
        (_list.refreshStatus, _list.loadMoreStatus) = (_head, _foot);
        (_list.autoStartLoadData, _list.enablePulldownRefresh) = (false, true);
        _list.onAfterRefresh = () => _heard.Add("refreshed");
        _list.onRefreshedAndEmptyData = () => _heard.Add("empty");
        _list.onErrorRefresh = () => _heard.Add("refresh failed");
        _list.onAfterLoadMore = () => _heard.Add("more");
        _list.onErrorLoadMore = () => _heard.Add("more failed");
        _list.onLoadMoreReachedEnd = () => _heard.Add("end");
        owner.Active = true;
        Frames(2);
    }

    ListScroller Scroller => _list.scroller;

    [Theory]
    [InlineData("rows", 30, "refreshed")]
    [InlineData("nothing", 0, "empty")]
    [InlineData("failed", 50, "refresh failed")]
    [InlineData("thrown", 50, "refresh failed")]
    [InlineData("null", 50, "refresh failed")]
    [InlineData("canceled", 50, "")]
    public void Every_end_of_a_refresh_frees_the_list_and_closes_its_header(string end, int count, string heard)
    {
        Fill(50);
        AllowLogged("broken source");

        _list.LoadLatestData();
        _list.LoadMoreData();
        Assert.Equal((true, 120, "refresh"), (_head.Object.Active, Scroller.Padding.Top, _source.Asked));
        if (end == "thrown") _source.Answer.SetException(new IOException("broken source"));
        else _source.Answer.SetResult(end switch
        {
            "rows" => Page(30),
            "nothing" => new(Success),
            "failed" => new(Failed),
            "canceled" => new(Canceled),
            _ => null!,
        });
        Advance(2.6);

        Assert.Equal((count, heard), (_list.GetDatalistCount(), string.Join(", ", _heard)));
        Assert.Equal((false, false, 0), (_list.loading, _head.Object.Active, Scroller.Padding.Top));
    }

    [Theory]
    [InlineData(250, false)]
    [InlineData(500, true)]
    public void Only_a_long_pull_refreshes(int distance, bool refreshes)
    {
        Fill(50);

        Play($"drag 540 1400 by 0 -{distance}");
        Advance(0.5);

        Assert.Equal((refreshes, refreshes), (_list.loading, _head.Object.Active));
        if (refreshes) Assert.Equal(Edge(_head.Rect, top: false), Edge(Scroller.CellAt(0)!.Rect, top: true), 1f);
    }

    [Fact]
    public void A_failed_page_is_retried_from_the_footer_and_the_end_is_asked_for_once()
    {
        Fill(50);
        Scroller.Position = Scroller.ScrollSize;
        Frames(2);
        Answer(new(Failed));
        Assert.Equal(Edge(Scroller.CellAt(49)!.Rect, top: false), Edge(_foot.Rect, top: true), 1f);

        Play("tap loadMoreStatus/retryButton");
        var position = Scroller.Position;
        Answer(Page(10));
        Assert.Equal((60, position), (_list.GetDatalistCount(), Scroller.Position));

        Scroller.Position = Scroller.ScrollSize;
        Frames(2);
        Answer(Page(0));
        Play("drag 540 600 by 0 300");

        Assert.Equal(["more failed", "more", "end"], _heard);
        Assert.Equal((false, true, "That's all"), (_list.loading, _foot.Object.Active, _foot.statusText.Text));
    }

    [Fact]
    public void A_short_list_fetches_pages_until_the_end_without_being_touched()
    {
        Fill(2);
        Assert.Equal("more", _source.Asked);
        Answer(Page(2));
        Answer(Page(0));

        Assert.Equal(["more", "end"], _heard);
        Assert.Equal((4, false, false), (_list.GetDatalistCount(), _list.loading, _foot.Object.Active));
    }

    [Fact]
    public void A_page_is_asked_for_early_and_waits_for_the_fling_to_end()
    {
        (_list.enableScrollDownAutoLoading, _list.autoLoadingDeltaPosition) = (true, 25);
        Fill(50);
        Scroller.Position = Scroller.ScrollSize * 0.49f;
        Frames(2);
        Assert.False(_list.loading);

        Scroller.Speed = 1000;
        Advance(0.3);
        Answer(Page(10));
        Assert.Equal(50, _list.GetDatalistCount());
        Advance(3);

        Assert.Equal(60, _list.GetDatalistCount());
    }

    [Fact]
    public void A_fling_of_middling_speed_is_doubled()
    {
        Fill(50);
        (Scroller.Position, Scroller.Speed) = (100, 3555.2f);

        _list.OnEndDrag(new PointerEvent());

        Assert.Equal(7110.4f, Scroller.Speed, 1f);
    }

    [Fact]
    public void Rows_above_the_screen_change_their_size_without_moving_what_is_seen()
    {
        Fill(200);
        Scroller.Position = 5000;
        Frames();
        var before = Edge(Scroller.CellAt(55)!.Rect, top: true);

        _list.SetCellViewSize(3, 399.9f);
        _list.RefreshInPlace();
        Frames();

        Assert.Equal(399, _list.GetUIScrollViewDataAtIndex(3).cellSize);
        Assert.Equal(before, Edge(Scroller.CellAt(55)!.Rect, top: true), 0.1f);
    }

    [Theory]
    [InlineData(3, 0)]
    [InlineData(0, 40)]
    [InlineData(0, 0)]
    [InlineData(3, 40)]
    public void The_line_being_read_stays_where_rows_come_and_go_above_it(int added, int removed)
    {
        Fill(200);
        Scroller.Position = 5030;
        Frames();
        var read = _list.GetUIScrollViewDataAtIndex(50);
        var before = Edge(Scroller.CellAt(50)!.Rect, top: true);

        for (var i = 0; i < added; i++) _list.AddOrInsertScrollViewData(new(-i, 200), 0);
        for (var i = 0; i < removed; i++) _list.RemoveScrollViewData(5);
        _list.RefreshInPlace();
        Frames();

        Assert.Equal(before, Edge(Scroller.CellAt(_list.GetScrollViewDataIndex(read))!.Rect, top: true), 0.1f);
    }

    [Theory]
    [InlineData("refreshing")]
    [InlineData("its header is open")]
    [InlineData("loading more")]
    [InlineData("switched off")]
    [InlineData("free")]
    public void The_latest_wish_is_loaded_whatever_the_list_is_doing(string doing)
    {
        Fill(50);
        if (doing == "loading more") _list.LoadMoreData();
        else if (doing is "refreshing" or "its header is open") _list.LoadLatestData();
        if (doing == "its header is open") Answer(Page(50));
        _list.Object.Active = doing != "switched off";

        _list.ReloadWhenFree();
        _list.ReloadWhenFree();
        if (!_source.Answer.Task.IsCompleted) Answer(new(Canceled));
        _list.Object.Active = true;
        Frames(2);
        Assert.Equal(("refresh", true), (_source.Asked, _list.loading));
        Answer(Page(30));
        Advance(1.2);

        Assert.Equal((30, false), (_list.GetDatalistCount(), _list.loading));
        Assert.DoesNotContain("more", _heard);
    }

    [Fact]
    public void A_cover_made_before_its_list_goes_when_the_answer_is_empty()
    {
        var cover = new SceneObject("cover").Add<CommonBlank>();
        cover.scrollView = _list;
        cover.Init();
        _list.onRefreshedAndEmptyData = () => _heard.Add("empty");

        _list.LoadLatestData();
        Assert.True(cover.Object.Active);
        Answer(Page(0));

        Assert.Equal((false, "empty"), (cover.Object.Active, Assert.Single(_heard)));
    }

    [Fact]
    public void A_callback_that_throws_stops_nothing_and_the_centre_is_told_once()
    {
        List<int> centres = [];
        _list.onBeforeRefresh = () => throw new InvalidOperationException("bad callback");
        _list.onScrollCenterCellChanged = cell => centres.Add(cell.DataIndex);
        Fill(200);
        centres.Clear();

        Scroller.Position = 5050 - Scroller.ViewSize / 2;
        Frames(5);

        Assert.Equal([50], centres);
        ExpectLogged("Invoking onBeforeRefresh Error");
        ExpectLogged("bad callback");
    }

    [Fact]
    public void A_silent_refresh_keeps_the_place_and_a_destroyed_list_hears_nothing()
    {
        Fill(50);
        Scroller.Position = 700;
        _list.RefreshDataSource();
        Answer(Page(80));
        Assert.Equal((80, 700f, false), (_list.GetDatalistCount(), Scroller.Position, _head.Object.Active));

        _list.LoadLatestData();
        EngineObject.DestroyNow(_list.Object);
        Answer(Page(5));
        Advance(3);

        Assert.Empty(_heard);
    }

    /// <summary>Those that come are new entries, also for what stood there before.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(1, 0)]
    public void A_press_goes_through_while_rows_come_unless_another_one_slips_under_the_finger(int added, int clicks)
    {
        var finger = new Vector2(540, 900);
        Fill(50);
        _list.RefreshDataSource();

        Input.Feed(TouchPhase.Began, finger);
        Frames();
        Answer(Page(50, first: -added));
        Input.Feed(TouchPhase.Ended, finger);
        Frames();

        Assert.Equal(clicks, Enumerable.Range(0, 50).Sum(index => Scroller.CellAt(index) is Row row ? row.Clicks : 0));
    }

    static void DestroyAll(params Component[] components) => Array.ForEach(components, EngineObject.DestroyNow);

    static UIScrollViewLoadDataResult Page(int count, int first = 0) =>
        new(Success, [.. Enumerable.Range(first, count).Select(number => new UIScrollViewData(number, 100))]);

    float Edge(RectNode rect, bool top)
    {
        var local = new Vector3(0, rect.Area.Y + (top ? rect.Area.Height : 0), 0);
        return _list.Node.PointToLocal(rect.PointToWorld(local)).Y;
    }

    void Answer(UIScrollViewLoadDataResult result)
    {
        _source.Answer.SetResult(result);
        Frames(3);
    }

    void Fill(int count)
    {
        _list.LoadLatestData();
        Answer(Page(count));
        Advance(1.2);
        _heard.Clear();
    }

    sealed class HandSource : UIScrollViewDataSourceBase
    {
        public TaskCompletionSource<UIScrollViewLoadDataResult> Answer { get; private set; } = new();

        public string Asked { get; private set; } = "";

        public override Task<UIScrollViewLoadDataResult> RefreshData() => Ask("refresh");

        public override Task<UIScrollViewLoadDataResult> LoadMoreData() => Ask("more");

        Task<UIScrollViewLoadDataResult> Ask(string what)
        {
            (Asked, Answer) = (what, new());
            return Answer.Task;
        }
    }

    sealed class Row : ListCell, IPointerClick
    {
        public int Clicks { get; private set; }

        public void OnPointerClick(PointerEvent e) => Clicks++;
    }

    sealed class PlainController : UIScrollViewControllerBase
    {
        readonly ListCell _template = SceneObject.NewTemplate("Row", rect: true).Add<Row>();

        public override void Init(UIScrollView scrollView) => _template.Add<Image>().TakesPointers = true;

        public override ListCell GetCellForData(object? data) => _template;

        public override void SetDataForCell(ListCell cell, UIScrollViewData data)
        {
        }
    }
}
