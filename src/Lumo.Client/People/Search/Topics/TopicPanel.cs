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
    }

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

    /// <summary>What can be in no topic changes nothing.</summary>
    void Find(string text)
    {
        text = text.Trim();
        if (text != "" && LocalDataTools.Instance.JudgeSpecialChar(text, convertSpace: false)) return;
        newTopicScv.Object.Active = text != "";
        checkTopicScv.Object.Active = text == "";
        newTopicScv.Get<TopicNewDataSource>()!.Typed = text;
        (text == "" ? checkTopicScv : newTopicScv).ReloadWhenFree();
    }
}
