using System.Text.Json.Nodes;
using Lumo.Server.Posts;

namespace Lumo.Server.Tests;

public class PostTests : ServerTest
{
    static string Show(JsonNode post, params string[] fields) => string.Join(' ', fields.Select(name => post[name]));

    [Fact]
    public async Task The_first_day_has_a_full_feed_in_the_askers_language()
    {
        var user = Person();
        var first = await Get(user, "/stream/recommend/list");
        var second = await Get(user, "/stream/recommend/list");
        Assert.Equal(20, first.Ids.Union(second.Ids).Count());
        Assert.All(first.Json.AsArray(), post => Assert.True((int)post!["starCount"]! > 90));

        // The one with more likes than are shown in figures, a film, with a link in its text.
        var film = (await Get(user, "/stream/?streamId=17")).Data;
        Assert.Equal("2 0 1 10482 31200", Show(film, "type", "visible", "status", "starCount", "viewCount"));
        Assert.EndsWith("post_17.mp4", (string?)film["stream"]);
        Assert.EndsWith("post_17.jpg", (string?)film["thumbnail"]);

        var english = (string?)(await Get(user, "/stream/?streamId=60")).Data["word"];
        var reply = await Send("GET", "api", "/stream/?streamId=60", user, null, ("lumo-app-channel", "10000"));
        Assert.Contains("""<link="userId=1014"><color=#FF4B31>@""", english);
        Assert.Contains("""<link="topic=Bird count"><color=#FF4B31>#Bird count</color></link>""", english);
        Assert.Contains("""<link="topic=数鸟日记">""", (string?)reply.Data["word"]);
    }

    [Fact]
    public async Task A_later_start_adds_no_post_twice_and_keeps_what_people_did()
    {
        (await Post(Person(), "/stream/star", ("streamId", 5))).Ok();
        await Server.RestartAsync();
        Assert.Equal((60, 144), Server.Backend.Db.Read(sql =>
            (sql.Number("SELECT count(*) FROM post"), sql.Number("SELECT star_count FROM post WHERE id = 5"))));
    }

    [Fact]
    public async Task Every_way_to_a_post_obeys_who_may_see_it()
    {
        EmptyFeed();
        var (author, mutual, fan, blocked) = (Person(), Person(), Person(), Person());
        Follow(author, mutual);
        Follow(mutual, author);
        Follow(fan, author);
        await Post(author, "/user/block", ("blockUserId", blocked.Id));
        var (open, circle, secret, held, deleted) =
            (Publish(author), Publish(author, 1), Publish(author, 2), Publish(author, 0, 2), Publish(author, 0, 0));

        foreach (var post in (long[])[open, circle, secret, held, deleted])
        {
            Server.Backend.Db.Write(sql => Topics.Attach(sql, post, "Rain"));
        }

        (User, long[])[] views =
            [(author, [held, secret, circle, open]), (mutual, [circle, open]), (fan, [open]), (blocked, [])];
        foreach (var (asker, seen) in views)
        {
            Assert.Equal(seen, (await Get(asker, "/stream/newest/list")).Ids);
            Assert.Equal(seen, (await Get(asker, "/stream/recommend/list")).Ids);
            Assert.Equal(seen, (await Get(asker, $"/stream/user/list?userId={author.Id}")).Ids);
            Assert.Equal(seen,
                (await Get(asker, $"/stream/list?idList={deleted},{held},{secret},{circle},{open},999")).Ids);
            Assert.Equal(seen, (await Get(asker, "/stream/topic/newest/list?topicContent=rain")).Ids);
            Assert.Equal(seen, (await Get(asker, "/stream/topic/recommend/list?topicContent=rain")).Ids);
            Assert.Equal(asker == author ? [] : seen, (await Get(asker, "/stream/following/list")).Ids);
            foreach (var post in (long[])[open, circle, secret, held, deleted])
            {
                var code = seen.Contains(post) ? "0" : "A0103";
                Assert.Equal(code, (await Get(asker, $"/stream/?streamId={post}")).Code);
                Assert.Equal(code, (await Get(asker, $"/comment/list?streamId={post}")).Code);
                string[] actions = ["stream/star", "stream/star/cancel", "stream/view", "stream/full", "comment/send"];
                foreach (var action in actions)
                {
                    Assert.Equal(code, (await Post(asker, "/" + action, ("streamId", post), ("type", 1),
                        ("content", "Hello"))).Code);
                }
            }
        }
    }

    [Fact]
    public async Task Pages_neither_repeat_nor_skip_and_recommendations_come_in_rounds()
    {
        EmptyFeed();
        var user = Person();
        var posts = Enumerable.Range(0, 12).Select(_ => Publish(user)).ToList().AsEnumerable().Reverse().ToArray();
        Assert.Equal(posts[..10], (await Get(user, "/stream/newest/list?pageNo=1&pageSize=10&lastId=-1")).Ids);
        Assert.Equal(posts[10..], (await Get(user, $"/stream/newest/list?pageNo=2&pageSize=10&lastId={posts[9]}")).Ids);
        Assert.Empty((await Get(user, "/stream/newest/list?pageNo=2&pageSize=10")).Ids);

        async Task<string?> Version() =>
            (await Send("HEAD", "api", "/stream/recommend/header", user)).Header("stream-version");
        var version = await Version();
        Assert.Equal(posts[..10], (await Get(user, "/stream/recommend/list")).Ids);
        Assert.Equal(posts[10..], (await Get(user, "/stream/recommend/list")).Ids);
        Assert.Empty((await Get(user, "/stream/recommend/list")).Ids);
        Assert.NotEqual(version, await Version());
        (await Post(user, "/stream/history", ("streamIdList", $"{posts[0]},{posts[1]},-1,999"))).Ok();
        Assert.Equal(posts[2..], (await Get(user, "/stream/recommend/list")).Ids);
    }

    [Fact]
    public async Task Likes_and_views_are_counted_once_a_person_whatever_arrives_at_once()
    {
        var people = Enumerable.Range(0, 8).Select(_ => Person()).ToList();
        var post = Publish(people[0]);
        Task All(string path) => Task.WhenAll(people.Concat(people).Select(async person =>
            (await Post(person, path, ("streamId", post))).Ok()));
        async Task<string> Counts() =>
            Show((await Get(people[0], $"/stream/?streamId={post}")).Data, "starCount", "isStar", "viewCount");

        await Task.WhenAll(All("/stream/star"), All("/stream/view"), All("/stream/full"));
        Assert.Equal("8 1 8", await Counts());
        Pass(TimeSpan.FromMinutes(2));
        await Task.WhenAll(All("/stream/star/cancel"), All("/stream/view"));
        Assert.Equal("0 0 16", await Counts());
    }

    [Fact]
    public async Task Only_the_author_hides_and_deletes_a_post()
    {
        var (author, other) = (Person(), Person());
        var post = Publish(author);
        (await Post(other, "/stream/delete", ("streamId", post))).Refused("Only the owner");
        (await Post(other, "/stream/visible/change", ("streamId", post), ("visible", 2))).Refused("Only the owner");
        (await Post(author, "/stream/visible/change", ("streamId", post), ("visible", 3))).Refused("doesn't add up");
        (await Post(author, "/stream/visible/change", ("streamId", post), ("visible", 2))).Ok();
        Assert.Equal("A0103", (await Get(other, $"/stream/?streamId={post}")).Code);

        (await Post(author, "/stream/delete", ("streamId", post))).Ok();
        Assert.Equal("A0103", (await Get(author, $"/stream/?streamId={post}")).Code);
    }

    [Fact]
    public async Task A_muted_post_stays_out_of_the_feeds_but_on_its_authors_page()
    {
        var (author, user) = (Person(), Person());
        var post = Publish(author);
        (await Post(user, "/stream/mute", ("streamId", post))).Ok();
        Assert.DoesNotContain(post, (await Get(user, "/stream/newest/list")).Ids);
        Assert.Equal([post], (await Get(user, $"/stream/user/list?userId={author.Id}")).Ids);
    }
}
