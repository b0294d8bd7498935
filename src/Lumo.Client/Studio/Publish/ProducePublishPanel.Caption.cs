using System.Text;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Tool;
using Lumo.App.Topic;
using Lumo.NativeServices;

namespace Lumo;

// What is written about a work, and the people and topics in it.
public partial class ProducePublishPanel
{
    const char StickerMark = '‡', ListMark = ',', FirstIdeograph = '\u2E80';

    readonly Dictionary<string, long> _userDic = [];
    readonly List<VerticalItemData> _topics = [];

    /// <summary>Those of the take, else those that are on the stage now.</summary>
    string StickerTexts =>
        _work?.stickerText is { Length: > 0 } texts ? texts : StickersControl.Instance.GetText();

    void PickPeople() => Panels.PushPanel(ScreenName.RemindPanel, new RemindInfo
    {
        dic = _userDic,
        confirmAction = () => InsertLinks(FoundUserTool.Instance.AppendRemindUser(_userDic))
    });

    void PickTopic()
    {
        _topics.Clear();
        Panels.PushPanel(ScreenName.TopicPanel, new TopicInfo
        {
            topics = _topics,
            addTopics2Input = () => InsertLinks(LocalDataTools.Instance.AppendTopicsInfo(_topics))
        });
    }

    /// <summary>
    /// With a blank between them and the word before, in a script that sets words apart. One that was cut off would
    /// name somebody or something else.
    /// </summary>
    void InsertLinks(string? links)
    {
        if (string.IsNullOrEmpty(links)) return;
        var start = Math.Min(messageInput.SelectionAnchor, messageInput.SelectionFocus);
        var before = start > 0 ? messageInput.Text[start - 1] : ' ';
        if (!char.IsWhiteSpace(before) && before < FirstIdeograph) links = $" {links}";
        var caption = messageInput.Text;
        messageInput.Insert(links);
        if (messageInput.Text.AsSpan(start).StartsWith(links.TrimEnd())) return;
        messageInput.Text = caption;
        Say("ProducePublishPanel/Template/full");
    }

    async Task<ResultWithCodeAndData<string>> PublishToServer(string asset, string thumbnails)
    {
        var (nameList, topicList) = (new StringBuilder(), new StringBuilder());
        var word = FoundUserTool.Instance.FilterContent(messageInput.Text, nameList);
        word = LocalDataTools.Instance.SetTopics2Link(word, topicList);
        var reply = await HttpManager.Instance.SendStreamToServer(
            type: $"{(int)_work!.publishType}", word, stream: asset, thumbnail: thumbnails, _visible,
            shootType: $"{ProduceStatusController.Instance.ShootType}", stickersContent: StickerTexts.TrimEnd(StickerMark),
            nameList: $"{nameList}", userIdList: null, topicList: $"{topicList}");
        if (reply.Ok && topicList.Length > 0) Remember(reply.data, $"{topicList}").Forget();
        return reply;
    }

    /// <param name="post">Its number. What it is about is asked for, since a topic can have several words.</param>
    /// <param name="topicList">The topics as they were found here.</param>
    static async Task Remember(string? post, string topicList)
    {
        if (long.TryParse(post, out var id) && (await HttpManager.Instance.GetPost(id)).Read<PostData>().data?.word is { } word)
            topicList = string.Join(ListMark, LocalDataTools.Instance.TopicsIn(word));

        LocalDataTools.Instance.SaveLocalTopics(topicList);
        foreach (var topic in topicList.Split(ListMark, StringSplitOptions.RemoveEmptyEntries))
            LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.PRODUCE_TOPIC_HAS, "topic_name", () => topic);
    }
}
