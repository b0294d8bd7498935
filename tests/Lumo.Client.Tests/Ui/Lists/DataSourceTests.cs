using static Lumo.UIScrollViewLoadDataResultState;

namespace Lumo.Client.Tests;

public class DataSourceTests : ClientTest
{
    readonly Source _source;

    public DataSourceTests()
    {
        LoadDemo();
        _source = new SceneObject("List").Add<Source>();
    }

    [Theory]
    [InlineData("""[{"id":7},null,{"id":-1},{"id":9}]""", Success, "7 9", "3 after 9")]
    [InlineData("[]", Success, "", "3 after -1")]
    [InlineData("null", Success, null, "3 after -1")]
    [InlineData("", Failed, null, "2 after -1")]
    [InlineData(null, Failed, null, "2 after -1")]
    [InlineData("{broken", Failed, null, "3 after -1")]
    public void A_page_becomes_entries_and_moves_the_cursor(
        string? text, UIScrollViewLoadDataResultState state, string? ids, string next)
    {
        AllowLogged("Exception");
        var loading = _source.LoadMoreData();
        _source.Answer.SetResult(text);
        var result = Finish(loading);
        _source.LoadMoreData();

        Assert.Equal((state, next), (result.state, _source.Asked));
        var found = result.dataList?.Select(entry => ((Row)entry.data!).id);
        Assert.Equal(ids, found == null ? null : string.Join(' ', found));
    }

    [Fact]
    public void Cancelled_overlapping_and_throwing_loads_leave_the_paging_as_it_was()
    {
        var cancelled = _source.LoadMoreData();
        Assert.Equal(Canceled, Finish(_source.RefreshData()).state);
        _source.CancelLoad();
        _source.Answer.SetResult("""[{"id":7}]""");
        Assert.Equal(Canceled, Finish(cancelled).state);

        var thrown = _source.LoadMoreData();
        _source.Answer.SetException(new IOException());
        Assert.Throws<IOException>(() => Finish(thrown));

        Assert.False(_source.LoadMoreData().IsCompleted);
        Assert.Equal("2 after -1", _source.Asked);
    }

    public sealed class Row
    {
        public long id;
    }

    sealed class Source : JsonListDataSource<Row, Row>
    {
        public TaskCompletionSource<string?> Answer { get; private set; } = new();

        public string Asked { get; private set; } = "";

        protected override Task<string?> LoadMoreDataAPICall(int page, long lastId)
        {
            (Asked, Answer) = ($"{page} after {lastId}", new());
            return Answer.Task;
        }

        protected override UIScrollViewData? PrepareScrollViewData(Row data) => data.id < 0 ? null : new(data, 100);

        protected override void ProcessLoadMoreResultList(List<UIScrollViewData> entries) =>
            lastId = entries is [.., { data: Row last }] ? last.id : 0;
    }
}
