/*
 * Checks how names and topics get from the picker pages into a caption, from there into links, and
 * out of a published post to the pages the links open. Some tests drive the program by scripts,
 * the theories call the text methods directly. Publish joins the two: it marks names, then topics,
 * and sends the text with both lists. TapLink then looks for a link of one kind in the post on the
 * current page.
 */
using System.Text;
using Lumo.App;
using Lumo.App.Tool;
using Lumo.App.Topic;
using Lumo.App.UI;
using Lumo.App.User;
using Lumo.Server.Notices;

namespace Lumo.Client.Tests;

public class MentionTests : PeopleTest
{
    static LocalDataTools Texts => LocalDataTools.Instance;

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void Naming_people_and_a_topic_in_a_post(string language)
    {
        foreach (var friend in (long[])[Mika, Noa, Leo])
        {
            Insert("INSERT INTO follow (account, target, at) VALUES (?1, ?2, 0)", Me, friend);
            Insert("INSERT INTO follow (account, target, at) VALUES (?1, ?2, 0)", friend, Me);
        }

        Open(language);
        // Cells 1 and 3 get picked and 1 is tapped again, which leaves one pick. Were the entry
        // given here kept beside it, Assert.Single would find two.
        Dictionary<string, long> people = new() { ["Somebody"] = 1 };
        var caption = "";
        Panels.PushPanel(ScreenName.RemindPanel, new RemindInfo
        {
            dic = people,
            confirmAction = () => caption += FoundUserTool.Instance.AppendRemindUser(people),
        });
        Play($"""
            wait RemindUserCell[3]
            wait 1
            picture mention-{language}
            tap RemindUserCell[1]
            tap RemindUserCell[3]
            wait 0.3
            picture mention-picked-{language}
            tap RemindUserCell[1]
            tap makesureButton
            """);
        Reach(ScreenName.MainPanel);
        var (name, person) = Assert.Single(people);
        Assert.Equal($"@{name} ", caption);

        List<VerticalItemData> topics = [];
        Texts.SaveLocalTopics("harbour,a very long topic that hardly fits on one chip,snow,cold jokes,late");
        Panels.PushPanel(ScreenName.TopicPanel, new TopicInfo
        {
            topics = topics,
            addTopics2Input = () => caption += Texts.AppendTopicsInfo(topics),
        });
        // Each ctrl+a selects the last try, so that the next typing replaces it. Only "sm" is
        // confirmed, so the caption gains "#sm " and nothing else.
        Play($"""
            wait TopicCell[3]
            wait 1
            picture topic-{language}
            type 😀
            wait text "{(language == "en" ? "Topics can't have punctuation or emoji" : "话题不能包含标点和表情")}"
            key ctrl+a
            type no such
            wait noTopic
            wait 0.5
            picture topic-none-{language}
            key ctrl+a
            type sm
            wait createTopic
            wait 1
            picture topic-typed-{language}
            key enter
            """);
        Reach(ScreenName.MainPanel);
        Assert.Equal($"@{name} #sm ", caption);

        Publish(caption);
        Play($"tap information\nwait PostCellView\nwait 1\npicture mentioned-{language}");
        TapLink("userId");
        Reach(ScreenName.UserCenterPanel);
        // Publish put only a number into the link, and the name into a list. That the right page
        // opens shows that the name has been resolved to the person picked.
        Assert.Equal(person, ((UserCenterPanel)Panels.currentPanel!).page.Source.UserId);
        Play("tap exitButton");
        Reach(ScreenName.MainPanel);
        TapLink("topic");
        Reach(ScreenName.TopicPostPanel);
        Play($"wait TopicPostPanel/PostCellView\nwait 1\npicture mentioned-topic-{language}");

        // On the topic's own page its name leads nowhere.
        TapLink("topic");
        // Leaves time for a request that the tap might cause, before the count is compared with
        // zero.
        Advance(0.5);
        Assert.Equal(0, Asked("/stream/topic/newest/list"));
        Play("tap newestTgl\nwait newestPostScv/PostCellView\ntap exitBtn");
        Reach(ScreenName.MainPanel);
    }

    [Fact]
    public void A_topic_of_several_words_is_found_and_published_whole()
    {
        Open();
        List<VerticalItemData> topics = [];
        Panels.PushPanel(ScreenName.TopicPanel, new TopicInfo { topics = topics, addTopics2Input = () => { } });
        Play("tap createTopicIpf\ntype \"worn t\"\nwait text \"Worn today\"\nwait 0.5\npicture topic-words\ntap newTopicScv/TopicCell");
        Reach(ScreenName.MainPanel);
        Publish(Texts.AppendTopicsInfo(topics));
        // A plain space ends a topic, as "hi #abc ok" shows below, so the text stored by the
        // server is split again to see that "Worn today" was not cut at its space.
        var word = Server.Backend.Db.Read(sql => sql.Text("SELECT word FROM post ORDER BY id DESC LIMIT 1"))!;
        Assert.Equal(["Worn today"], Texts.TopicsIn(word));
    }

    [Fact]
    public void Posts_in_mentions_and_topics_lead_to_their_authors()
    {
        Tell(NoticeType.Mention, Ida, Publish(Ida, "Look!"));
        Open();
        var topic = Server.Backend.Db.Read(sql => sql.Text("SELECT text FROM topic ORDER BY id LIMIT 1"));
        foreach (var (page, data) in new[] { (ScreenName.NoticeRemindPanel, null), (ScreenName.TopicPostPanel, topic) })
        {
            Panels.PushPanel(page, data);
            Play($"tap {page}/userButton");
            Reach(ScreenName.UserCenterPanel);
            Play("tap UserCenterPanel/exitButton");
            Reach(page);
        }

        // A report ends where it began.
        Play("tap TopicPostPanel/shareButton\ntap bottomBtns6\ntap ButtonPanel/Button[2]");
        // The loop leaves both its pages open with the topic page on top, so the report has to
        // return there and not to the main page.
        Reach(ScreenName.UserReportPanel);
        Play("tap opinionInput\ntype \"Please have a look\"\ntap sendOpinionButton");
        Reach(ScreenName.TopicPostPanel);
    }

    [Theory]
    [InlineData("hi @ann and @bob", "hi [0|@ann ]and [1|@bob ]", "ann,bob,")]
    [InlineData("say @bo!", "say [0|@bo]!", "bo,")]
    [InlineData("@ hi @", "@ hi @", "")]
    [InlineData("@ann @ann@joanna", "[0|@ann ][1|@ann][2|@joanna ]", "ann,joanna,")]
    [InlineData("你好＠小满 ＠", "你好[0|@小满 ]@", "小满,")]
    [InlineData("@joanna @ann", "[0|@joanna ][1|@ann ]", "joanna,")]
    public void Mentions_become_links(string text, string links, string names)
    {
        StringBuilder nameList = new();
        var marked = FoundUserTool.Instance.FilterContent(text, nameList);
        Assert.Equal((Unfold(links, "userId=at:𧘇"), names), (marked, $"{nameList}"));

        // With known ids, ann's link carries her 5 and goes to idList. Only unknown names are
        // numbered, so bob gets 0 although he comes second. This overload adds no space at the end
        // and no comma after a name.
        var known = FoundUserTool.Instance.FilterContent("hi @ann and @bob", new Dictionary<string, long> { ["ann"] = 5 });
        Assert.Equal((Unfold("hi [5|@ann ]and ", "userId=") + Unfold("[0|@bob]", "userId=at:𧘇"), "5", "bob"),
            (known.content, known.idList, known.nameList));
    }

    /// <summary>
    /// Here the left half is the topic itself. A space that ends a topic is drawn into the link and
    /// also stays behind it, and the end of the text counts as such a space; "#" or "！" ends a
    /// topic without one. The list of topics has no spaces. A lone "#" and the colour of the link
    /// markup stay text.
    /// </summary>
    [Theory]
    [InlineData("hi #abc ok", "hi [abc |#abc ] ok", "abc")]
    [InlineData("#ab#cd", "[ab|#ab][cd |#cd ] ", "ab,cd")]
    [InlineData("#FF4B31 # #海港！", "#FF4B31 # [海港|#海港]！", "海港")]
    [InlineData("＃海港！", "[海港|#海港]！", "海港")]
    public void Topics_become_links(string text, string links, string topics)
    {
        StringBuilder found = new();
        Assert.Equal((Unfold(links, "topic="), topics), (Texts.SetTopics2Link(text, found), $"{found}"));
    }

    [Fact]
    public void What_can_be_no_topic_stays_text()
    {
        // Fifty letters sit at the limit: at the end of the text, where a space joins them, they
        // stay plain, while a comma after them still lets them become a link.
        var longest = $"#{new string('a', 50)}";
        Assert.Equal($"{longest} ", Texts.SetTopics2Link(longest, new()));
        Assert.StartsWith("<link", Texts.SetTopics2Link($"{longest},", new()));
        Assert.Equal([false, true, false, true, true, true], new[] { "a", "a b", "海港", "a<b", "", "🎈" }
            .Select(text => Texts.JudgeSpecialChar(text, convertSpace: true)));
        Assert.Equal("1 < 2 <noparse><b></noparse>", Texts.AddNoParse2Word("1 < 2 <b>"));
        // The flag tells whether the beginning or the end is kept. The widths agree with 10 for a
        // letter or the ellipsis and 20 for a Chinese character: "ab…" fills 30, "…港" takes 30 of
        // 35, and "海港" needs exactly 40 and stays whole.
        Assert.Equal(("abc…", "…def", "ab…", "…港", "海港"), (Texts.GetFakeByReal("abcdef", true, 3),
            Texts.GetFakeByReal("abcdef", false, 3), Texts.GetStrByWidth(10, 30, "abcd", true),
            Texts.GetStrByWidth(10, 35, "在海港", false), Texts.GetStrByWidth(10, 40, "海港", true)));
    }

    static string Unfold(string links, string key) => System.Text.RegularExpressions.Regex.Replace(
        links, @"\[(.*?)\|(.*?)\]", $"<link=\"{key}$1\"><color=#FF4B31>$2</color></link>");

    /// <summary>As the publishing screen does.</summary>
    void Publish(string caption)
    {
        var picture = Path.Combine(Folders.Data, "shot.png");
        File.WriteAllBytes(picture, Texture.White.ToPng());
        var address = Finish(PictureUpload.Store(AliyunOSSUpload.aliyun_AssetPath, picture))![0];
        var (names, topics) = (new StringBuilder(), new StringBuilder());
        // The topic step reads text that already holds name links, whose markup contains #FF4B31.
        // It must step over that colour, as the third topic case demands.
        var word = Texts.SetTopics2Link(FoundUserTool.Instance.FilterContent(caption, names), topics);
        Assert.True(Finish(HttpManager.Instance.SendStreamToServer(
            "1", word, address, "", 0, null, null, $"{names}", null, $"{topics}")).Ok);
    }

    void TapLink(string kind)
    {
        Play("wait 1\nwait PostCellView");
        var label = Panels.currentPanel!.InChildren<PostCellView>()!.postText;
        for (var y = 0; y < Screen.Height; y += 8)
        {
            for (var x = 0; x < Screen.Width; x += 8)
            {
                // A point without a link fails the pattern, be the answer null or negative, so
                // link is assigned on the lines below.
                if (label.LinkAt(new(x, y)) is not (>= 0 and var link)) continue;
                if (!label.Info.Links[link].Id.StartsWith(kind)) continue;
                // The scan meets a link at its edge, so the tap goes a little further, to land
                // inside it.
                Play($"tap {x + 8} {y + 4}");
                return;
            }
        }

        Assert.Fail($"There is no link to a {kind}.");
    }
}
