using System.Text.Json.Nodes;

namespace Lumo.Server.Tests;

public class NoticeTests : ServerTest
{
    static readonly string[] Counts =
        ["followCount", "starCount", "commentCount", "atCount", "friendApplyCount", "officialNoticeCount"];

    async Task<List<int>> Fresh(User user, string number = "")
    {
        var counts = (await Send("GET", "api", "/notice/count", user, null, ("lumo-request", number))).Json;
        return [.. Counts.Select(name => (int)counts[name]!)];
    }

    async Task<JsonNode[]> List(User user, int type) =>
        [.. (await Get(user, $"/notice/list?type={type}")).Json.AsArray()!];

    static string Show(JsonNode notice)
    {
        string[] fields = ["sourceType", "sourceId", "subSourceId", "deleted", "content"];
        return string.Join(' ', fields.Select(name => notice[name]));
    }

    async Task<long> Say(User who, long post, string text, int type = 1, long parent = 0) =>
        (long)(await Post(who, "/comment/send", ("type", type), ("streamId", post), ("content", text),
            ("parentCommentId", parent), ("subParentUserId", -1))).Data["id"]!;

    [Fact]
    public async Task What_others_do_is_told_once_and_not_what_one_does_oneself()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        Assert.Equal([0, 0, 0, 0, 0, 8], await Fresh(ada));
        var post = Publish(ada);
        Sql("UPDATE post SET stream = 'https://img.lumo.test/p.jpg' WHERE id = ?1", post);
        foreach (var who in (User[])[ada, bo]) (await Post(who, "/stream/star", ("streamId", post))).Ok();
        (await Post(bo, "/user/follow/do", ("userId", ada.Id))).Ok();
        (await Post(bo, "/friend/apply", ("targetUserId", ada.Id))).Ok();
        var comment = await Say(bo, post, "a < b");
        var reply = await Say(ada, post, "Really", 2, comment);
        (await Post(ada, "/comment/star", ("commentId", comment))).Ok();
        (await Post(bo, "/comment/star", ("commentId", reply))).Ok();

        var both = await Task.WhenAll(Fresh(ada), Fresh(ada));
        Assert.Equal([1, 2, 1, 0, 1, 0], both[0].Zip(both[1], (one, other) => one + other));
        Assert.Equal([0, 0, 0, 0, 0, 0], await Fresh(ada));

        Assert.Equal("started following you", (string?)(await List(ada, 1))[0]["content"]);
        var likes = await List(ada, 2);
        Assert.Equal([$"3 {comment} {reply} 0 liked your reply: Really", $"1 {post} 0 0 liked your post"],
            likes.Select(Show));
        Assert.Equal(("https://img.lumo.test/p.jpg", "Bo"),
            ((string?)likes[1]["thumbnail"], (string?)likes[1]["trigger"]!["name"]));
        Assert.Equal([$"1 {post} {comment} 0 a < b"], (await List(ada, 3)).Select(Show));
        Assert.Equal([$"2 {comment} {reply} 0 Really"], (await List(bo, 3)).Select(Show));
        Assert.Equal([$"2 {post} {comment} 0 liked your comment: a  b"], (await List(bo, 2)).Select(Show));

        // Taken back with what it was about, and marked when that is gone.
        (await Post(bo, "/stream/star/cancel", ("streamId", post))).Ok();
        (await Post(bo, "/user/follow/cancel", ("userId", ada.Id))).Ok();
        Assert.Empty(await List(ada, 1));
        Assert.Single(await List(ada, 2));
        (await Post(ada, "/stream/delete", ("streamId", post))).Ok();
        Assert.Equal([1], (await List(bo, 3)).Select(notice => (int)notice["deleted"]!));
        Assert.Equal("", (string?)(await List(bo, 2))[0]["thumbnail"]);
        (await Post(bo, "/user/block", ("blockUserId", ada.Id))).Ok();
        Assert.Empty(await List(bo, 3));
    }

    [Fact]
    public async Task What_was_not_seen_is_told_again_after_a_lost_answer_and_a_new_sign_in()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        await Fresh(ada);
        var post = Publish(ada);
        (await Post(bo, "/stream/star", ("streamId", post))).Ok();
        (await Post(bo, "/friend/apply", ("targetUserId", ada.Id))).Ok();
        Switches.Add(new("/notice/count", Outcome.Lose) { Times = 1 });
        await Assert.ThrowsAsync<HttpRequestException>(() => Fresh(ada, "1"));
        for (var tries = 0; tries < 2; tries++) Assert.Equal([0, 1, 0, 0, 1, 0], await Fresh(ada, "1"));
        await Server.RestartAsync();
        Assert.Equal([0, 1, 0, 0, 1, 0], await Fresh(ada, "1"));
        Assert.Equal([0, 0, 0, 0, 0, 0], await Fresh(ada, "2"));

        // Another device, or the same one after a sign-out, knows of nothing.
        SignInAgain();
        Assert.Equal([0, 1, 0, 0, 1, 8], await Fresh(ada));

        // A list whose answer was lost has not been seen.
        Switches.Add(new("/notice/list", Outcome.Lose) { Times = 1 });
        await Assert.ThrowsAsync<HttpRequestException>(() => List(ada, 2));
        await Get(ada, "/notice/official/list");
        while (Seen(ada) > 0) await Task.Delay(20, TestContext.Current.CancellationToken);
        SignInAgain();
        Assert.Equal([0, 1, 0, 0, 1, 0], await Fresh(ada));
        await List(ada, 2);
        (await Post(ada, "/friend/applies")).Ok();
        SignInAgain();
        Assert.Equal([0, 0, 0, 0, 0, 0], await Fresh(ada));

        long Seen(User user) => Server.Backend.Db.Read(sql =>
            sql.Number("SELECT seen FROM notice_mark WHERE account = ?1 AND kind = 2", user.Id));

        void SignInAgain() => ada = new(ada.Id, Switches.SignIn("13800000001").Token);
    }

    [Fact]
    public async Task What_is_taken_back_unseen_is_not_counted_any_more()
    {
        var (ada, bo, cy) = (Person("Ada"), Person("Bo"), Person("Cy"));
        await Fresh(ada);
        var post = Publish(ada);
        foreach (var who in (User[])[bo, cy]) (await Post(who, "/stream/star", ("streamId", post))).Ok();
        (await Post(bo, "/user/follow/do", ("userId", ada.Id))).Ok();
        (await Post(bo, "/friend/apply", ("targetUserId", ada.Id))).Ok();
        Assert.Equal([1, 2, 0, 0, 1, 0], await Fresh(ada));

        (await Post(bo, "/stream/star/cancel", ("streamId", post))).Ok();
        (await Post(bo, "/friend/apply/cancel", ("targetUserId", ada.Id))).Ok();
        Assert.Equal([0, -1, 0, 0, -1, 0], await Fresh(ada));
        (await Post(cy, "/user/block", ("blockUserId", ada.Id))).Ok();
        (await Post(bo, "/user/follow/cancel", ("userId", ada.Id))).Ok();

        // The client counts nothing of a list that was looked at.
        Assert.Empty(await List(ada, 1));
        Assert.Equal([0, -1, 0, 0, 0, 0], await Fresh(ada));

        // Nor is what the client has never heard of.
        (await Post(bo, "/stream/star", ("streamId", post))).Ok();
        Assert.Equal(1, (await Fresh(ada, "1"))[1]);
        (await Post(bo, "/stream/star/cancel", ("streamId", post))).Ok();
        await Server.RestartAsync();
        foreach (var number in (string[])["1", "2"]) Assert.Equal(0, (await Fresh(ada, number))[1]);
    }

    [Fact]
    public async Task Who_does_a_thing_again_and_again_is_told_of_once_a_day()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        await Fresh(ada);
        for (var times = 0; times < 3; times++)
        {
            (await Post(bo, "/user/follow/do", ("userId", ada.Id))).Ok();
            (await Post(bo, "/friend/apply", ("targetUserId", ada.Id))).Ok();
            Assert.Equal(times == 0 ? [1, 0, 0, 0, 1, 0] : [0, 0, 0, 0, 0, 0], await Fresh(ada));
            Assert.Single(await List(ada, 1));
            (await Post(ada, "/friend/applies")).Ok();
            (await Post(bo, "/user/follow/cancel", ("userId", ada.Id))).Ok();
            (await Post(bo, "/friend/apply/cancel", ("targetUserId", ada.Id))).Ok();
            Assert.Empty(await List(ada, 1));
        }

        Pass(TimeSpan.FromDays(1.1));
        (await Post(bo, "/user/follow/do", ("userId", ada.Id))).Ok();
        (await Post(bo, "/friend/apply", ("targetUserId", ada.Id))).Ok();
        Assert.Equal([1, 0, 0, 0, 1, 0], await Fresh(ada));
    }

    [Fact]
    public async Task The_service_speaks_in_notices_and_banners()
    {
        var user = Person();
        var notices = (await Get(user, "/notice/official/list?pageSize=6")).Json.AsArray();
        Assert.Equal([8, 7, 6, 5, 4, 3], notices.Select(notice => (int)notice!["id"]!));
        Assert.Equal(
            ["kuvo://panel://LoginInvitePanel", "kuvo://panel://TeamInvitePopupPanel",
                "kuvo://panel://ProduceMainPanel", "", "kuvo://panel://RoleSuitMallPanel",
                "kuvo://webview://https://www.lumo.test/gacha/rules/1"],
            notices.Select(notice => (string?)notice!["link"]));
        Assert.Equal(1, Assert.Single((await Get(user, "/notice/official/list?pageSize=4&lastId=2")).Ids));

        // Who has collected a whole outfit is told once where to wear it.
        await Fresh(user);
        var suit = Server.Backend.Showcase.Suits.Values.First();
        Server.Backend.Db.Write(sql => Server.Backend.Showcase.Pieces(suit).ToList().ForEach(
            piece => Server.Backend.Belongings.Grant(sql, user.Id, piece.Id, "test")));
        Assert.Equal(1, (await Fresh(user))[^1]);
        Assert.Equal(0, (await Fresh(user))[^1]);
        var newest = (await Get(user, "/notice/official/list?pageSize=1")).Json[0]!;
        Assert.Equal("kuvo://panel://RoleSuitPanel", (string?)newest["link"]);

        var page = (await Post(user, "/banner/list", ("pageSize", 10))).Json;
        Assert.Equal(("0", "noMore"), ((string?)page["code"], (string?)page["lastId"]));
        Assert.Equal([(2, "My first photo"), (4, "74"), (1, "kuvo://webview://https://www.lumo.test/about/residents")],
            page["data"]!.AsArray().Select(banner => ((int)banner!["goToType"]!, (string)banner["gotoUrl"]!)));
        Assert.Empty((await Post(user, "/banner/list", ("lastId", 3))).Json["data"]!.AsArray());
    }

    [Fact]
    public async Task Who_comes_back_after_a_week_finds_news()
    {
        var user = Person();
        await Get(user, "/notice/count");
        Pass(TimeSpan.FromDays(7));
        await Server.RestartAsync();
        Assert.Equal(2, (int)(await Get(user, "/notice/count")).Json["officialNoticeCount"]!);
        var news = (await Get(user, "/notice/official/list?pageSize=2")).Ids;
        Assert.Equal([102, 101], news);
    }
}
