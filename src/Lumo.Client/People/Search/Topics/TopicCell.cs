namespace Lumo.App.Topic;

/// <summary>A topic, or one that could be made. The first trending one stands under a title.</summary>
public class TopicCell : TopicBasicCell
{
    const float TextWidth = 650, BesideButton = 560;

    public SceneObject tsmTitle;
    public Label topicMsg, callTime;
    public Button choose, createTopic;
    public ExchangeRateConvert rateConfig;

    protected override void OnCreated()
    {
        choose.Clicked.Add(Choose);
        createTopic.Clicked.Add(Choose);
        txtTitle.Text = Locale.GetText(LocaleKey.TopicScrollController_bottomTitle);
    }

    protected override void SetSelfInfo()
    {
        var isNew = topicData.topicType == VerticalItemData.Typed;
        tsmTitle.Active = topicData is { topicType: VerticalItemData.Trending, topicId: 0 };

        // Of a text that is being typed, the end must be seen.
        topicMsg.Text = LocalDataTools.Instance.GetStrByWidth(
            topicMsg.Size, isNew ? BesideButton : TextWidth, topicData.topicMsg, cutRight: !isNew);
        callTime.Object.Active = !isNew;
        createTopic.Object.Active = isNew;
        if (isNew) return;
        var count = rateConfig.GetConfig(ExchangeRateConvert.ConvertType.Default, topicData.callTime);
        callTime.Text = Locale.GetText(LocaleKey.TopicCell_SetSelfInfo_callTime_text, count);
    }

    void Choose() => panel.DataHandler(topicData);
}
