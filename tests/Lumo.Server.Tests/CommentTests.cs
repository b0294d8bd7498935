/*
 * Exercises comments through the HTTP paths: threads and their paging, the comment a notice points
 * to, likes, refused texts and blocking. Say writes a comment or reply and returns its id, and
 * CountOf reads the total that the post shows. The expected lists are built from those ids, newest
 * first, so the order in which a test writes its comments fixes what it must read back.
 */
namespace Lumo.Server.Tests;

public class CommentTests : ServerTest
{
    /// <summary>
    /// By default a comment directly under the post. Replies pass type 2 and the id of the comment
    /// they answer.
    /// </summary>
    async Task<long> Say(User who, long post, string text, int type = 1, long parent = 0, long answered = -1) =>
        (long)(await Post(who, "/comment/send", ("type", type), ("streamId", post), ("content", text),
            ("parentCommentId", parent), ("subParentUserId", answered))).Data["id"]!;

    async Task<int> CountOf(User asker, long post) =>
        (int)(await Get(asker, $"/stream/?streamId={post}")).Data["commentCount"]!;

    [Fact]
    public async Task A_thread_is_flat_newest_first_and_deleted_as_a_whole()
    {
        var (author, ada, bo) = (Person("Author"), Person("Ada"), Person("Bo"));
        var post = Publish(author);
        var (first, second) = (await Say(ada, post, "First"), await Say(bo, post, "<b>Second</b>"));
        var replies = new List<long>();
        foreach (var text in (string[])["one", "two", "three"]) replies.Add(await Say(bo, post, text, 2, first));

        // A reply to a reply names its thread or the reply itself; both stand in the thread.
        var fourth = (await Post(author, "/comment/send", ("type", 3), ("streamId", post),
            ("content", "Reply to Bo: four"), ("parentCommentId", replies[0]), ("subParentUserId", bo.Id))).Data;
        // The reply named replies[0] as its parent but comes back under first, so threads never
        // grow deeper than one level.
        Assert.Equal((first, bo.Id, "Reply to Bo: four"), ((long)fourth["parentCommentId"]!,
            (long)fourth["subParentUserId"]!, (string?)fourth["content"]));
        replies.Add((long)fourth["id"]!);

        var list = await Get(ada, $"/comment/list?streamId={post}&pageSize=10");
        // A comment is followed by its three newest replies at most. The oldest, replies[0], is
        // left out here although subCommentCount says 4.
        Assert.Equal([second, first, replies[3], replies[2], replies[1]], list.Ids);
        Assert.Equal(("Second", 4), ((string?)list.Json[0]!["content"], (int)list.Json[1]!["subCommentCount"]!));
        // Page size 1 still brings four ids, because only comments count towards it, not the
        // replies shown with them.
        Assert.Equal([first, replies[3], replies[2], replies[1]],
            (await Get(ada, $"/comment/list?streamId={post}&pageSize=1&lastId={second}")).Ids);
        Assert.Empty((await Get(ada, $"/comment/list?streamId={post}&pageSize=1&lastId={first}")).Ids);
        Assert.Equal(replies.AsEnumerable().Reverse(), (await Get(ada, $"/comment/list?parentCommentId={first}")).Ids);

        // Two comments and four replies. Deleting the first takes its four replies along, so 6 - 5
        // = 1 remains.
        Assert.Equal(6, await CountOf(ada, post));
        (await Post(bo, "/comment/delete", ("commentId", first))).Refused("Only its author", "400");
        (await Post(ada, "/comment/delete", ("commentId", first))).Ok();
        Assert.Equal(1, await CountOf(ada, post));
        (await Post(author, "/comment/delete", ("commentId", second))).Ok();
        (await Post(author, "/comment/delete", ("commentId", second))).Ok();
        Assert.Equal(0, await CountOf(ada, post));
    }

    [Fact]
    public async Task The_comment_of_a_notice_comes_first_and_once()
    {
        var author = Person();
        var post = Publish(author);
        var comments = new List<long>();
        for (var i = 0; i < 5; i++) comments.Add(await Say(author, post, $"{i}"));

        var path = $"/comment/list?streamId={post}&pageSize=2&commentId=";
        // The named comment comes on top of the page size: 1 first, then the two newest, 4 and 3.
        Assert.Equal([comments[1], comments[4], comments[3]], (await Get(author, path + comments[1])).Ids);
        // The next page goes on below 3 and skips 1, which was shown already, so it holds 2 and 0.
        // The same commentId has to be sent again for that.
        Assert.Equal([comments[2], comments[0]], (await Get(author, $"{path}{comments[1]}&lastId={comments[3]}")).Ids);
        (await Post(author, "/comment/delete", ("commentId", comments[1]))).Ok();
        Assert.Equal("A0103", (await Get(author, path + comments[1])).Code);
    }

    [Fact]
    public async Task Likes_of_a_comment_are_counted_once_a_person()
    {
        var people = Enumerable.Range(0, 6).Select(_ => Person()).ToList();
        var comment = await Say(people[0], Publish(people[0]), "Hello");
        async Task<int> Likes() =>
            (int)(await Post(people[0], "/comment/", ("commentId", comment))).Data["starCount"]!;
        // Each of the six people sends the request twice, all twelve at the same time. The count
        // must end at 6, and after cancelling at 0 rather than below.
        Task All(string path) => Task.WhenAll(people.Concat(people).Select(async person =>
            (await Post(person, path, ("commentId", comment))).Ok()));
        await All("/comment/star");
        Assert.Equal(6, await Likes());
        await All("/comment/star/cancel");
        Assert.Equal(0, await Likes());
    }

    /// <summary>
    /// The last case is empty once its tags are taken away, as "&lt;b&gt;Second&lt;/b&gt;" is
    /// stored as "Second" above.
    /// </summary>
    [Theory]
    [InlineData("   ", "Write something")]
    [InlineData("kys", "more kindly")]
    [InlineData("<b></b>", "Write something")]
    public async Task A_bad_comment_is_refused_with_words(string text, string words)
    {
        var user = Person();
        (await Post(user, "/comment/send", ("type", 1), ("streamId", Publish(user)), ("content", text))).Refused(words);
    }

    [Fact]
    public async Task People_who_blocked_each_other_do_not_read_each_other()
    {
        var (author, ada, bo) = (Person(), Person(), Person());
        var post = Publish(author);
        var comment = await Say(ada, post, "Hello");
        await Say(ada, post, "again", 2, comment);
        (await Post(ada, "/user/block", ("blockUserId", bo.Id))).Ok();
        // Ada did the blocking, yet Bo is the one who sees nothing: a block works in both
        // directions. The author is not part of it and still reads both.
        Assert.Empty((await Get(bo, $"/comment/list?streamId={post}")).Ids);
        Assert.Equal("A0103", (await Post(bo, "/comment/star", ("commentId", comment))).Code);
        Assert.Equal(2, (await Get(author, $"/comment/list?streamId={post}")).Ids.Length);

        // Nobody leaves words under a post that its author can neither see nor delete.
        var cy = Person();
        await Say(author, post, "What?", 2, comment);
        var welcome = await Say(author, post, "Welcome");
        await Say(ada, post, "Thanks", 2, welcome);
        (await Post(ada, "/user/block", ("blockUserId", author.Id))).Ok();
        // Cy has blocked nobody, but Ada's comment is hidden with its whole thread, the author's
        // "What?" included. Her "Thanks" is gone from the count under the welcome too.
        var seen = Assert.Single((await Get(cy, $"/comment/list?streamId={post}")).Json.AsArray())!;
        Assert.Equal((welcome, 0), ((long)seen["id"]!, (int)seen["subCommentCount"]!));
        Assert.Equal("A0103", (await Post(cy, "/comment/star", ("commentId", comment))).Code);
        (await Post(ada, "/user/block/cancel", ("blockUserId", author.Id))).Ok();
        // Cancelling the block brings back all five: Hello, again, What?, Welcome and Thanks. They
        // were hidden, not deleted.
        Assert.Equal(5, (await Get(author, $"/comment/list?streamId={post}")).Ids.Length);
    }
}
