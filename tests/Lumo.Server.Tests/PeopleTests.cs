using Lumo.Server.Money;

namespace Lumo.Server.Tests;

public class PeopleTests : ServerTest
{
    async Task<int> Balance(User user, string name) => (int)(await Post(user, "/user/property")).Json[name]!;

    [Fact]
    public async Task A_profile_changes_field_by_field_and_not_at_all_when_one_is_refused()
    {
        var (user, other) = (Person(), Person("Ｂo"));
        var (own, foreign) = (await Upload(user, "avatar/own.jpg"), await Upload(other, "avatar/foreign.jpg"));
        (await Post(user, "/user/profile/update", ("name", " <b>Ada</b>"), ("gender", 1), ("intro", "Hello"),
            ("avatar", own))).Ok();

        (await Post(user, "/user/profile/update", ("name", "Eve"))).Refused("rename card");
        (await Post(Person(), "/user/profile/update", ("name", "bO"))).Refused("already has");
        (await Post(user, "/user/profile/update", ("gender", 2))).Refused("doesn't add up");
        (await Post(user, "/user/profile/update", ("intro", new string('a', 201)))).Refused("200 characters");
        (await Post(user, "/user/profile/update", ("name", "Ada"), ("cover", foreign))).Refused("isn't one of yours");
        (await Post(user, "/user/profile/update", ("avatar", "https://evil.example/a.jpg")))
            .Refused("isn't one of yours");

        // The way to it could be a megabyte long, and everybody would get it.
        Write("host/pictures/gem.png", Jpeg(500));
        (await Post(user, "/user/profile/update", ("cover", "https://img.lumo.test/gem.png"))).Ok();
        (await Post(user, "/user/profile/update", ("avatar", "https://img.lumo.test/a/../gem.png")))
            .Refused("isn't one of yours");

        var record = (await Post(user, "/user/profile/update", ("intro", ""))).Json;
        Assert.Equal(("Ada", 1, "", own),
            ((string?)record["name"], (int)record["gender"]!, (string?)record["intro"], (string?)record["avatar"]));
        Assert.Equal("0", (await Get(user, "/user/profile/duplicate/is/?name=ada")).Text);
        Assert.Equal("1", (await Get(other, "/user/profile/duplicate/is/?name=ada")).Text);

        Person("Ian Miles");
        (await Post(Person(), "/user/profile/update", ("name", "lan MiIes"))).Refused("already has");
        (await Post(Person(), "/user/profile/update", ("name", "Lan Miles"))).Ok();

        // Friends look for it, and would find the wrong person first.
        var number = (string)(await Get(user, $"/user/?userId={user.Id}")).Json["uid"]!;
        (await Post(Person(), "/user/profile/update", ("name", $"ID {number}"))).Refused("already has");
    }

    [Fact]
    public async Task Renaming_takes_a_card_only_when_it_works_and_then_has_to_wait()
    {
        var user = Person("Ada");
        Person("Bo");
        (await Post(user, "/user/rename", ("name", "Cy"))).Refused("rename card");
        var bought = await Task.WhenAll(Enumerable.Range(0, 8).Select(_ => Post(user, "/user/rename/card/purchase")));
        Assert.Equal((3, 5), (bought.Count(reply => reply.Code == "0"), bought.Count(reply => reply.Code == "A0407")));
        Assert.Equal(200, await Balance(user, "coin"));

        (await Post(user, "/user/rename", ("name", "Bo"))).Refused("already has");
        Assert.Equal("Hello, Cy!", (string?)(await Post(user, "/user/rename", ("name", "Cy"))).Json["data"]);
        Assert.Equal(2, (int)(await Get(user, "/user/rename/card/info")).Json["data"]!["cardCount"]!);
        Pass(TimeSpan.FromDays(5.5));
        (await Post(user, "/user/rename", ("name", "Di"))).Refused("in 2 days");
        Pass(TimeSpan.FromDays(2));
        (await Post(user, "/user/rename", ("name", "Di"))).Ok();
    }

    [Fact]
    public async Task Money_moves_in_whole_units_and_a_grant_counts_once()
    {
        var user = Person();
        Task<Reply> Convert(int from, int amount) =>
            Post(user, "/user/property/conversion", ("consumePropertyType", from), ("targetPropertyType", 1),
                ("targetPropertyAmount", amount));
        (await Convert(2, 15)).Refused("can't be converted");
        (await Convert(2, -10)).Refused("doesn't add up");
        (await Convert(3, 10)).Refused("doesn't add up");
        (await Convert(2, 3010)).Refused("diamonds", "A0411");
        (await Convert(2, 3000)).Ok();

        bool Grant() => Server.Backend.Db.Write(sql =>
            Server.Backend.Wallets.Book(sql, user.Id, Currency.Diamond, 5, "mission", "7"));
        Assert.Equal((true, false), (Grant(), Grant()));
        Assert.Equal((5000, 5), (await Balance(user, "coin"), await Balance(user, "diamond")));
    }

    [Fact]
    public async Task Blocking_ends_every_tie_and_unblocking_restores_none()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        Follow(ada, bo);
        Follow(bo, ada);
        Sql("INSERT INTO friendship (low, high, level, at) VALUES (?1, ?2, 3, 0)", ada.Id, bo.Id);
        foreach (var one in (User[])[ada, bo]) (await Post(one, "/user/online-status/modify", ("status", 1))).Ok();
        async Task<string> View(User asker, User of)
        {
            var record = (await Get(asker, $"/user/?userId={of.Id}")).Json;
            string[] fields = ["isFollowing", "followerCount", "friendshipLevel", "canInvite", "userBlockStatus", "onlineStatus"];
            return string.Join(' ', fields.Select(name => record[name]));
        }

        Assert.Equal("2 1 3 true 0 1", await View(ada, bo));
        Assert.Equal([bo.Id], (await Post(ada, "/user/online-status/friends", ("lastId", ""))).Ids);

        (await Post(ada, "/user/block", ("blockUserId", bo.Id))).Ok();
        (await Post(ada, "/user/block", ("blockUserId", bo.Id))).Ok();
        Assert.Equal(("0 0 0 false 1 1", "0 0 0 false 2 3"), (await View(ada, bo), await View(bo, ada)));
        var list = await Post(ada, "/user/block/list");
        Assert.Equal([bo.Id], list.Ids);
        Assert.Empty((await Post(ada, "/user/block/list", ("lastId", list.Json[0]!["blockId"]!))).Ids);

        (await Post(ada, "/user/block/cancel", ("blockUserId", bo.Id))).Ok();
        Assert.Equal("0 0 0 false 0 1", await View(ada, bo));
    }

    [Fact]
    public async Task Who_has_closed_their_account_is_neither_listed_nor_counted_as_a_friend()
    {
        var (ada, bo, cy) = (Person("Ada"), Person("Bo"), Person("Cy"));
        foreach (var other in (User[])[bo, cy])
        {
            Follow(ada, other);
            Follow(other, ada);
            Sql("INSERT INTO friendship (low, high, level, at) VALUES (?1, ?2, 3, 0)", ada.Id, other.Id);
        }

        Sql("UPDATE account SET deactivated = 1 WHERE id = ?1", bo.Id);
        var page = (await Get(cy, $"/user/?userId={ada.Id}")).Json;
        Assert.Equal(1, page["friendsCount"]!.GetValue<int>());
        Assert.Equal([cy.Id], (await Get(ada, $"/user/followers?userId={ada.Id}&lastId=")).Ids);
    }

    [Fact]
    public async Task A_report_is_the_callers_and_its_screenshots_are_for_operators()
    {
        var (user, accused) = (Person(), Person());
        var shot = await Upload(user, "kuvo/report/screenshot/a1b2.jpg");
        (await Post(user, "/report/", ("type", 3), ("sourceId", accused.Id), ("reporterId", accused.Id),
            ("accusedId", accused.Id), ("screenshotList", shot), ("label", "Rude+%3Cb%3Ewords"))).Ok();
        Assert.Equal("Rude words",
            Server.Backend.Db.Read(sql => sql.Text("SELECT label FROM report WHERE account = ?1", user.Id)));

        Assert.Equal(403, (await Send("GET", "img", "/kuvo/report/screenshot/a1b2.jpg", accused)).Status);
        var (id, token) = Switches.SignIn("19900000000");
        Assert.Equal(200, (await Send("GET", "img", "/kuvo/report/screenshot/a1b2.jpg", new(id, token))).Status);
    }
}
