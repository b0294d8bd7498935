using Lumo.App.Panel;

namespace Lumo.App.Topic;

/// <summary>Finds or makes a topic for a post.</summary>
public class TopicPanel : BasePanel, ILocalDataHandler
{
    public Button exitBtn;
    public TextInput createTopicIpf;
    public UIScrollView checkTopicScv, newTopicScv;

    TopicInfo? _topicInfo;

    /// <param name="data">A <see cref="TopicInfo"/>.</param>
    public override void OnLoad(object? data)
    {
        _topicInfo = data as TopicInfo;
        exitBtn.Clicked.Add(Close);
        createTopicIpf.Changed.Add(Find);
        createTopicIpf.Submitted.Add(_ => ChooseFirst().Forget());
    }

    public override void OnEnter() => WriteIn(createTopicIpf).Forget();

    /// <summary>The same row is not added twice.</summary>
    public void DataHandler(VerticalItemData data)
    {
        if (_topicInfo == null || _topicInfo.topics.Contains(data)) return;
        _topicInfo.topics.Add(data);
        _topicInfo.addTopics2Input();
        Close();
    }

    public void DeleteLocalSave() => RecentTexts.AskAndForget(
        LocaleKey.TopicPanel_DeleteLocalSave_ShowDialog2Buttons, LocalDataTools.topicSaveLatestPath, checkTopicScv).Forget();

    static string NameIn(string text) => text.Trim().TrimStart('#', '＃');

    /// <summary>The typed text, or the topic that is so called already.</summary>
    async Task ChooseFirst()
    {
        var typed = NameIn(createTopicIpf.Text);
        if (typed == "") return;
        await Wait.Until(() => !newTopicScv || !newTopicScv.loading);
        var rows = newTopicScv.OrNull()?.dataList.Select(row => row.data).OfType<VerticalItemData>();
        if (rows?.FirstOrDefault(row => row.topicMsg == typed) is { } topic && Running) DataHandler(topic);
    }

    /// <summary>What can be in no topic changes nothing, but for the sign that stands before each.</summary>
    void Find(string text)
    {
        text = NameIn(text);
        if (text != "" && LocalDataTools.Instance.JudgeSpecialChar(text, convertSpace: false))
        {
            Say("TopicPanel/Template/signs");
            return;
        }

        newTopicScv.Object.Active = text != "";
        checkTopicScv.Object.Active = text == "";
        newTopicScv.Get<TopicNewDataSource>()!.Typed = text;
        (text == "" ? checkTopicScv : newTopicScv).ReloadWhenFree();
    }
}
