using System.Text.Json.Nodes;
using Lumo.Server.Tests.World;
using Lumo.Testing;

namespace Lumo.Server.Tests;

public class MissionTests : ServerTest
{
    const int SignIn = 1, FiveLikes = 3, FollowSomebody = 6;

    TravelClock Clock { get; } = new();

    private protected override void Configure(ServerOptions options) => options.Clock = Clock;

    async Task<int> Balance(User user, string name) => (int)(await Post(user, "/user/property")).Json[name]!;

    async Task<string> Progress(User user, int mission)
    {
        var all = (await Post(user, "/mission/daily/list/progress")).Json.AsArray();
        Assert.Equal(8, all.Count);
        var one = all.First(row => (int)row!["missionId"]! == mission)!;
        return $"{one["operation"]!["setSize"]}/{one["operation"]!["finalSetSize"]} {one["status"]}";
    }

    Task<Reply> Claim(User user, int mission) => Post(user, "/mission/daily/get/v2", ("missionId", mission));

    Task<Reply> Open(User user, int day) => Post(user, "/mission/login/get/v2", ("loginRewardId", day));

    async Task<string> Present(User user)
    {
        var state = (await Post(user, "/mission/login/progress")).Json;
        return $"{state["loginRewardId"]} {state["availableStatus"]}";
    }

    /// <summary>Noon, so that nothing depends on when the tests run.</summary>
    void GoTo(int month, int day) =>
        Switches.ClockOffset += new DateTime(2031, month, day, 12, 0, 0) - Server.Backend.LocalTime;

    [Fact]
    public async Task Missions_count_what_one_does_pay_once_and_begin_anew_at_midnight()
    {
        GoTo(3, 5);
        var (user, author) = (Person(), Person());
        Assert.Equal(("1/1 1", "0/5 0"), (await Progress(user, SignIn), await Progress(user, FiveLikes)));
        (await Claim(user, FiveLikes)).Refused("Not quite");
        for (var i = 0; i < 6; i++) (await Post(user, "/stream/star", ("streamId", Publish(author)))).Ok();
        Assert.Equal("5/5 1", await Progress(user, FiveLikes));

        Assert.Equal("""{"sumCount":3,"loginRewardCount":1,"dailyMissionCount":2,"inviteMissionCount":0}""",
            (await Post(user, "/mission/notification")).Text);
        var claims = await Task.WhenAll(Enumerable.Range(0, 4).Select(_ => Claim(user, FiveLikes)));
        Assert.Equal("""{"payloadList":[{"type":"coin","data":{"amount":40}}]}""",
            Assert.Single(claims, claim => claim.Code == "0").Text);
        claims.First(claim => claim.Code != "0").Refused("had this one");
        Assert.Equal(("5/5 2", 2040), (await Progress(user, FiveLikes), await Balance(user, "coin")));

        // What was earned and not taken is paid on the next day.
        GoTo(3, 6);
        Assert.Equal(("1/1 1", "0/5 0"), (await Progress(user, SignIn), await Progress(user, FiveLikes)));
        Assert.Equal(2080, await Balance(user, "coin"));
        (await Post(user, "/user/follow/do", ("userId", author.Id))).Ok();
        Assert.Equal("1/1 1", await Progress(user, FollowSomebody));
    }

    [Fact]
    public async Task A_day_with_a_wrong_clock_costs_neither_presents_nor_missions()
    {
        GoTo(3, 5);
        var (user, author) = (Person(), Person());
        Assert.Equal("1 1", await Present(user));
        GoTo(9, 5);
        await Server.RestartAsync();
        (await Open(user, 1)).Ok();
        (await Post(user, "/user/follow/do", ("userId", author.Id))).Ok();
        (await Claim(user, FollowSomebody)).Ok();

        GoTo(3, 6);
        await Server.RestartAsync();
        Assert.EndsWith(" 1", await Present(user));
        Assert.Equal("0/1 0", await Progress(user, FollowSomebody));
    }

    [Fact]
    public async Task What_is_taken_back_and_done_again_counts_once_a_day()
    {
        GoTo(3, 5);
        var (user, author) = (Person(), Person());
        var post = Publish(author);
        for (var day = 5; day <= 6; day++)
        {
            GoTo(3, day);
            for (var i = 0; i < 3; i++)
            {
                (await Post(user, "/stream/star", ("streamId", post))).Ok();
                (await Post(user, "/stream/star/cancel", ("streamId", post))).Ok();
            }
            Assert.Equal("1/5 0", await Progress(user, FiveLikes));
        }
        (await Post(user, "/stream/star", ("streamId", Publish(author)))).Ok();
        Assert.Equal("2/5 0", await Progress(user, FiveLikes));
    }

    [Fact]
    public async Task Every_deed_counts_in_its_own_mission_once_a_day_wherever_one_travels()
    {
        Clock.Zone = TimeZoneInfo.CreateCustomTimeZone("east", TimeSpan.FromHours(12), null, null);
        GoTo(3, 5);
        Pass(TimeSpan.FromHours(-10));
        var (user, author) = (Person("Ada"), Person("Bo"));
        var client = await ScriptedClient.JoinAsync(Server.Endpoints.World, user.Token);
        await client.BeatAsync();
        var walker = new Walker(client, user, "Ada");
        (int Mission, Func<Task> Do)[] deeds =
        [
            (2, () => walker.Enter(WorldTest.Plaza)),
            (FiveLikes, async () =>
            {
                for (var i = 0; i < 5; i++) (await Post(user, "/stream/star", ("streamId", Publish(author)))).Ok();
            }),
            (4, async () => (await Post(user, "/comment/send", ("type", 1), ("streamId", Publish(author)),
                ("content", "Lovely"), ("parentCommentId", 0), ("subParentUserId", -1))).Ok()),
            (5, () => Show("SINGLE_FREE_SHOOT_PHOTO")),
            (7, () => Show("MULTI_FAST_SHOOT_PHOTO")),
        ];

        foreach (var (mission, act) in deeds[..^1]) await EarnOnce(mission, act);

        // To say that a work was made together is not enough.
        await deeds[^1].Do();
        (await Claim(user, deeds[^1].Mission)).Refused("Not quite");
        Sql("UPDATE account SET shot_with_others = ?2 WHERE id = ?1", user.Id, Server.Backend.Now);
        await EarnOnce(deeds[^1].Mission, deeds[^1].Do);

        // The fourth of March comes once more, then the fifth again: the fifth is paid for.
        Clock.Zone = TimeZoneInfo.CreateCustomTimeZone("west", TimeSpan.FromHours(-10), null, null);
        for (var day = 4; day <= 5; day++, Pass(TimeSpan.FromDays(1)))
        {
            Assert.Equal(day, Server.Backend.LocalTime.Day);
            foreach (var (mission, act) in deeds)
            {
                await act();
                (await Claim(user, mission)).Refused("had this one");
            }
        }

        foreach (var (mission, _) in deeds) Assert.EndsWith(" 0", await Progress(user, mission));
        foreach (var (mission, act) in deeds) await EarnOnce(mission, act);

        async Task EarnOnce(int mission, Func<Task> act)
        {
            (await Claim(user, mission)).Refused("Not quite");
            await act();
            await act();
            (await Claim(user, mission)).Ok();
            (await Claim(user, mission)).Refused("had this one");
        }

        async Task Show(string shootType) => (await Post(user, "/stream/send", ("type", 1), ("word", ""),
            ("stream", await Upload(user, $"stream/{Guid.NewGuid():N}.jpg")), ("thumbnail", "without thumbnail"),
            ("visible", 0), ("topicList", ""), ("shootType", shootType))).Ok();
    }

    [Fact]
    public async Task Each_day_brings_the_next_present_and_each_month_begins_with_the_first()
    {
        GoTo(2, 1);
        var user = Person();
        var list = (await Post(user, "/mission/login/list/v2", ("key", "value"))).Json["loginRewardVOList"]!.AsArray();
        Assert.Equal(Enumerable.Range(1, 28), list.Select(day => (int)day!["id"]!));
        Assert.All(list, day => Assert.NotEmpty(day!["rewardPayload"]!.AsArray()));

        Assert.Equal("1 1", await Present(user));
        (await Open(user, 2)).Refused("Not quite");
        (await Open(user, 1)).Ok();
        (await Open(user, 1)).Refused("had this one");
        (await Open(user, 2)).Refused("tomorrow");
        Assert.Equal("2 2", await Present(user));

        GoTo(2, 9);
        (await Open(user, 2)).Ok();
        GoTo(2, 10);
        var cap = (await Open(user, 3)).Json["payloadList"]![0]!;
        Assert.Equal(("asset", "cn_acc_hat_cap_post"), ((string?)cap["type"], (string?)cap["data"]!["assetName"]));

        GoTo(3, 1);
        Assert.Equal("1 1", await Present(user));
        (await Open(user, 1)).Ok();
        GoTo(3, 2);
        (await Open(user, 2)).Ok();
        GoTo(3, 3);
        list = (await Post(user, "/mission/login/list/v2", ("key", "value"))).Json["loginRewardVOList"]!.AsArray();
        Assert.Equal("""[{"type":"coin","data":{"amount":100}}]""", list[2]!["rewardPayload"]!.ToJsonString());
        Assert.Equal("""{"payloadList":[{"type":"coin","data":{"amount":100}}]}""", (await Open(user, 3)).Text);

        // Signing in was a mission on each of the five days before.
        Assert.Equal(2000 + 200 + 200 + 100 + 5 * 40, await Balance(user, "coin"));
    }

    [Fact]
    public async Task A_day_that_is_lived_twice_on_the_way_west_pays_once()
    {
        Clock.Zone = TimeZoneInfo.CreateCustomTimeZone("east", TimeSpan.FromHours(12), null, null);
        GoTo(3, 1);
        Pass(TimeSpan.FromHours(-10));
        var user = Person();
        (await Open(user, 1)).Ok();
        (await Claim(user, SignIn)).Ok();

        Clock.Zone = TimeZoneInfo.CreateCustomTimeZone("west", TimeSpan.FromHours(-10), null, null);
        Assert.Equal(28, Server.Backend.LocalTime.Day);
        (await Open(user, 1)).Refused("had this one");
        (await Open(user, 2)).Refused("tomorrow");
        (await Claim(user, SignIn)).Refused("had this one");
        Assert.Equal(("2 2", "1/1 2"), (await Present(user), await Progress(user, SignIn)));

        // The first of March comes again, and after it the second.
        Pass(TimeSpan.FromDays(1));
        (await Open(user, 2)).Refused("tomorrow");
        Pass(TimeSpan.FromDays(1));
        (await Open(user, 2)).Ok();
        (await Claim(user, SignIn)).Ok();
    }

    [Fact]
    public async Task Who_invites_people_is_paid_when_they_use_the_code()
    {
        var user = Person();
        var code = (string)(await Get(user, $"/user/?userId={user.Id}")).Json["uid"]!;
        for (var i = 0; i < 3; i++) (await Post(Person(), "/invite/code/use", ("code", code))).Ok();

        Assert.Equal((2700, 360), (await Balance(user, "coin"), await Balance(user, "diamond")));
        Assert.Equal(3, (int)(await Get(user, "/notice/count")).Json["followCount"]!);
        Assert.Equal("used your invitation code", (string?)(await Get(user, "/notice/list?type=1")).Json[0]!["content"]);
        Assert.Equal(0, (int)(await Get(user, "/notice/count")).Json["followCount"]!);
        var progress = (await Post(user, "/mission/type/list/progress", ("type", 8))).Json.AsArray();
        Assert.Equal("1/1 2, 3/3 2, 3/5 0", string.Join(", ", progress.Select(row =>
            $"{row!["operation"]!["setSize"]}/{row["operation"]!["finalSetSize"]} {row["status"]}")));
    }

    sealed class TravelClock : TimeProvider
    {
        public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Utc;

        public override TimeZoneInfo LocalTimeZone => Zone;
    }
}
