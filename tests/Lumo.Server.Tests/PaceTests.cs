using Com.Orvin.Protobuf.Im;
using Com.Orvin.Protobuf.World;
using Lumo.Server.Tests.World;

namespace Lumo.Server.Tests;

/// <summary>What a program could do to others in a second is refused with a sentence, and a person's pace is not.</summary>
public sealed class PaceTests : WorldTest
{
    [Fact]
    public async Task Nobody_talks_faster_than_others_can_read()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        for (var i = 0; i < 100; i++) ada.Send(new ImSendMsgReq { Content = $"{i}" });
        Assert.Equal("10105", await ada.Ask(new ImSendMsgReq { Content = "last" }));
        Assert.InRange(await bo.Count<ImMsgPushReq>(), 5, 20);
        await Wait(2);
        Assert.Equal("0", await ada.Ask(new ImSendMsgReq { Content = "Sorry" }));
    }

    [Fact]
    public async Task Nobody_comes_and_goes_faster_than_others_can_see()
    {
        var (ada, bo) = (await Arrive("Ada"), await Arrive("Bo"));
        for (var i = 0; i < 200; i++) ada.Send(new EnterMapReq { MapId = Plaza });
        Assert.Equal("800", await ada.Ask(new EnterMapReq { MapId = Plaza }));
        Assert.InRange(await bo.Count<PlayerListChangePushReq>(), 2, 50);
        await Wait(3);
        Assert.Equal("0", await ada.Ask(new EnterMapReq { MapId = Plaza }));
    }

    [Fact]
    public async Task Nobody_has_to_refuse_the_same_friend_all_evening()
    {
        var (ada, bo) = (await Connect("Ada"), await Connect("Bo"));
        Befriend(ada, bo);
        Task<Reply> Invite() => Post(ada.User, "/team/invite", ("targetUserId", bo.Id));
        Reply last;
        var refused = 0;
        for (; (last = await Invite()).Code == "0"; refused++)
            (await Post(bo.User, "/team/msg/result", ("msgId", 1), ("result", 2))).Ok();
        last.Refused("a moment", "1066");
        Assert.InRange(refused, 2, 8);
        await Wait(60);
        (await Invite()).Ok();
    }

    [Fact]
    public async Task Who_asks_again_and_again_stands_in_one_row()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        var post = Publish(bo);
        Reply? last = null;
        for (var i = 0; i < 40 && last?.Code != "A0100"; i++)
        {
            last = await Post(ada, "/friend/apply", ("targetUserId", bo.Id));
            await Post(ada, "/friend/apply/cancel", ("targetUserId", bo.Id));
        }

        Assert.Equal("A0100", last!.Code);
        Assert.Single((await Post(bo, "/friend/applies")).Data.AsArray());

        Task<Reply> Comment() => Post(ada, "/comment/send", ("type", 1), ("streamId", post), ("content", "Hi"));
        while ((await Comment()).Code == "0") Assert.InRange((await Get(bo, $"/stream/?streamId={post}")).Data["commentCount"]!.GetValue<int>(), 1, 50);
        await Wait(5);
        Assert.Equal("0", (await Comment()).Code);

        // A thread is counted while others wait, so nobody makes it endless.
        Sql("""
            WITH RECURSIVE number (n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM number WHERE n < 1000)
            INSERT INTO comment (post, type, account, content, created) SELECT ?1, 1, ?2, 'Hi', 0 FROM number
            """, post, ada.Id);
        await Wait(5);
        (await Comment()).Refused("as many as fit", "A0100");
    }
}
