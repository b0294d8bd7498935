namespace Lumo.App.Topic;

/// <summary>For the screen where a topic is picked.</summary>
public class TopicInfo
{
    /// <summary>Called when one has been added.</summary>
    public required Action addTopics2Input;

    /// <summary>Those that were picked.</summary>
    public required List<VerticalItemData> topics;
}
