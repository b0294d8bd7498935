namespace Lumo.App.Topic;

/// <summary>A topic as the server sends it.</summary>
public class DataFromServer
{
    public long id, topicId;
    public string content = "";
    public int callTime;

    /// <param name="type">Of <see cref="VerticalItemData.topicType"/>.</param>
    /// <param name="place">Among its kind.</param>
    public VerticalItemData ToItem(int type, int place = 1) => new()
    {
        uniqueId = topicId,
        topicId = place,
        topicType = type,
        topicMsg = content,
        callTime = callTime,
    };
}
