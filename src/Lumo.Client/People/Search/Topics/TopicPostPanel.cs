using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.App.Topic;

/// <summary>The posts about a topic: the liked ones and, in the other tab, the newest.</summary>
public class TopicPostPanel : BasePanel
{
    public Label title;
    public Button exitBtn;
    public Toggle recommendTgl, newestTgl;
    public SceneObject recommendPostsObj, newestPostsObj;
    public TopicPostDataSource recommendDataSource, newestDataSource;
    public PostScrollViewController recommendPostScvCtrl, newestPostScvCtrl;

    /// <param name="data">The topic.</param>
    public override void OnLoad(object? data)
    {
        exitBtn.Clicked.Add(Close);
        if ((data as string)?.Trim() is not { Length: > 0 } topic) throw new ArgumentException("wrong income", nameof(data));
        title.Text = $"#{topic}";
        recommendDataSource.topicPostMsg = newestDataSource.topicPostMsg = topic;
        recommendPostScvCtrl.postTopic = newestPostScvCtrl.postTopic = topic;

        // A list loads when it is first seen.
        recommendTgl.Changed.Add(on => recommendPostsObj.Active = on);
        newestTgl.Changed.Add(on => newestPostsObj.Active = on);
    }

    public override string GetPanelDisplayName() => Locale.GetText(recommendTgl.IsOn
        ? LocaleKey.TopicPostPanel_GetPanelDisplayName_displayName
        : LocaleKey.TopicPostPanel_GetPanelDisplayName_displayName1);
}
