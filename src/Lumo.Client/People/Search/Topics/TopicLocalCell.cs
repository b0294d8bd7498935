namespace Lumo.App.Topic;

/// <summary>The recent texts, each of which can be chosen again.</summary>
public class TopicLocalCell : TopicBasicCell
{
    public TopicLocalLayoutGroup topicLG;
    public Button deleteLocalBtn;

    protected override void OnCreated()
    {
        deleteLocalBtn.Clicked.Add(() => panel.DeleteLocalSave());
        topicLG.Chosen += text => panel.DataHandler(new() { topicMsg = text });
    }

    protected override void SetSelfInfo()
    {
        txtTitle.Text = Locale.GetText(topicData.gridDataType == DataSymbol.topic
            ? LocaleKey.TopicScrollController_topicTitle
            : LocaleKey.TopicScrollController_topTitle);
        topicLG.Show(topicData);
    }
}
