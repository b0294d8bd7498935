using Lumo.App.Panel;
using Lumo.App.Topic;

namespace Lumo.App.Search;

/// <summary>The people and topics that a search has found.</summary>
public class SearchOverPanel : SearchForAddFriendPanel, ILocalDataHandler
{
    public UIScrollView scvTopics;
    public Toggle tglUsers, tglTopics;

    protected override UIScrollView[] Lists => [scvUsers, scvTopics];

    /// <summary>The people come first. Hidden toggles would not switch each other off.</summary>
    public override void Open(string text)
    {
        Object.Active = true;
        tglUsers.IsOn = true;
        base.Open(text);
    }

    public void DataHandler(VerticalItemData data) => Panels.PushPanel(ScreenName.TopicPostPanel, data.topicMsg);

    public void DeleteLocalSave()
    {
    }

    /// <summary>The topics lie beneath, and are asked for again like any list that had failed when it is seen.</summary>
    protected override void OnCreated() => tglUsers.Changed.Add(on =>
    {
        scvUsers.Object.Active = on;
        if (!on && scvTopics.Covered) scvTopics.LoadLatestData();
    });
}
