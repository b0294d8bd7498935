namespace Lumo.Server.Tests;

public class SearchTests : ServerTest
{
    Task<Reply> GetInChinese(User user, string path) => Send("GET", "api", path, user, null, ("lumo-language", "zh"));

    async Task<string[]> Topics(string path) =>
        [.. (await Get(Person(), path)).Json.AsArray().Select(topic => $"{topic!["content"]} {topic["callTime"]}")];

    [Fact]
    public async Task People_are_found_by_a_part_of_the_name_that_is_shown_or_by_their_whole_number()
    {
        var (quinn, bell, hidden) = (Person("Quinn"), Person("Quinn Bell"), Person("Quinnie"));
        Person();
        (await Post(hidden, "/user/block", ("blockUserId", quinn.Id))).Ok();
        async Task<long[]> Find(string name, string rest = "") =>
            (await Get(quinn, $"/search/user?pageSize=10&name={Uri.EscapeDataString(name)}{rest}")).Ids;

        Assert.Equal([quinn.Id, bell.Id], await Find("qUINN"));
        Assert.Equal([bell.Id], await Find("quinn", $"&lastId={quinn.Id}"));

        // Who has just this name comes first, however late they came.
        var named = Person("Bell");
        Assert.Equal([named.Id, bell.Id], await Find("bell"));
        Assert.Equal([bell.Id], await Find("bell", $"&lastId={named.Id}"));
        Assert.Empty(await Find("bell", $"&lastId={bell.Id}"));
        foreach (var name in (string[])["mira v", "26001001"]) Assert.Equal(1001, Assert.Single(await Find(name)));
        foreach (var name in (string[])["2600100", "  ", "米拉"]) Assert.Empty(await Find(name));
        Assert.Equal(1001, Assert.Single((await GetInChinese(quinn, "/search/user?pageSize=10&name=米拉")).Ids));
        Assert.Equal(1001, Assert.Single((await GetInChinese(quinn, "/search/user?pageSize=10&name=＠米拉")).Ids));
        Assert.Empty((await GetInChinese(quinn, "/search/user?pageSize=10&name=mira")).Ids);
    }

    [Fact]
    public async Task Topics_are_found_by_the_name_that_is_shown_most_used_first()
    {
        Assert.Equal(16, (await Topics("/stream/topic/trending")).Length);
        Assert.StartsWith("Small wins ", (await Topics("/stream/topic/trending"))[0]);

        // One person alone makes no trend.
        var ada = Person("Ada");
        for (var i = 0; i < 99; i++)
        {
            var post = Publish(ada);
            Server.Backend.Db.Write(sql => Lumo.Server.Posts.Topics.Attach(sql, post, "Me"));
        }

        Assert.StartsWith("Small wins ", (await Topics("/stream/topic/trending"))[0]);
        Assert.Equal("Me 99", (await Topics("/stream/topic/search?content=me"))[0]);
        (await Post(ada, "/user/deactivate/submit")).Ok();
        Assert.DoesNotContain("Me 99", await Topics("/stream/topic/search?content=me"));
        Sql("DELETE FROM post WHERE account = ?1", ada.Id);
        Assert.Equal("Look up 3", (await Topics("/stream/topic/search?content=%23look%20up"))[0]);
        (string Change, int Uses)[] changes =
            [("UPDATE post SET visible = 2", 2), ("UPDATE post SET visible = 0", 3), ("DELETE FROM post", 2)];
        foreach (var (change, uses) in changes)
        {
            Sql(change + """
                 WHERE id = (SELECT min(post) FROM post_topic JOIN topic_name USING (topic) WHERE name_key = 'look up')
                """);
            Assert.Equal($"Look up {uses}", (await Topics("/stream/topic/search?content=look%20up"))[0]);
        }

        Assert.StartsWith("Bird count ", Assert.Single(await Topics("/search/topic?pageSize=20&content=bird%20C")));
        Assert.Empty(await Topics("/search/topic?pageSize=20&content=数鸟"));
        Assert.Single((await GetInChinese(Person(), "/search/topic?pageSize=20&content=＃数鸟")).Ids);
        Assert.Empty(await Topics("/search/topic?pageSize=20&content=%20"));
    }

    [Fact]
    public async Task A_topic_leads_to_its_posts_the_liked_ones_and_all()
    {
        var user = Person();
        var newest = (await Get(user, "/stream/topic/newest/list?topicContent=worn%20today&pageSize=50")).Ids;
        var liked = (await Get(user, "/stream/topic/recommend/list?topicContent=今日穿搭&pageSize=50&lastId=0")).Ids;
        Assert.Equal(newest.OrderDescending(), newest);
        Assert.Subset(newest.ToHashSet(), liked.ToHashSet());
        Assert.InRange(liked.Length, 1, newest.Length - 1);
        Assert.Equal(newest[2..], (await Get(user,
            $"/stream/topic/newest/list?topicContent=worn%20today&pageSize=50&lastId={newest[1]}")).Ids);
        Assert.Empty((await Get(user, "/stream/topic/newest/list?topicContent=nothing&pageSize=50")).Ids);
    }
}
