using Lumo.App.Panel;
using Lumo.App.Topic;
using Lumo.NativeServices;

namespace Lumo.App.Search;

/// <summary>Finds people and topics. Before that it shows what was searched lately, and what is trending.</summary>
public class SearchPanel : SearchPage, ILocalDataHandler
{
    public UIScrollView checkTopicScv;
    public SearchOverPanel searchOverPanel;

    protected override SearchForAddFriendPanel Results => searchOverPanel;

    public void DataHandler(VerticalItemData data)
    {
        if (data.topicType == VerticalItemData.Recent)
        {
            ipfSearch.Text = data.topicMsg;
            Push2OverPanel(data.topicMsg);
            return;
        }

        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.FEED_TOPICSEARCH_CLICK, "topic", () => data.topicMsg);
        Panels.PushPanel(ScreenName.TopicPostPanel, data.topicMsg);
    }

    public void DeleteLocalSave() => RecentTexts.AskAndForget(
        LocaleKey.SearchPanel_DeleteLocalSave_ShowDialog2Buttons, LocalDataTools.searchSaveLatestPath, checkTopicScv).Forget();

    protected override void Push2OverPanel(string text)
    {
        base.Push2OverPanel(text);
        checkTopicScv.ReloadWhenFree();
    }
}
