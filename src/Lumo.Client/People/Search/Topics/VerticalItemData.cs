namespace Lumo.App.Topic;

/// <summary>Which history a list begins with. The numbers stand in files.</summary>
public enum DataSymbol { topic = 1, search = 2 }

/// <summary>A topic or search text, in lists and in the files of the recent ones.</summary>
public class VerticalItemData
{
    public const int Recent = 0, Typed = 1, Trending = 2, Found = 3;

    /// <summary>The server's number of the topic.</summary>
    public long uniqueId;

    /// <summary>The place among its kind; the first one stands under the title of the section.</summary>
    public long topicId;

    public long topicType;
    public string topicMsg = "";

    /// <summary>How many posts are about it.</summary>
    public float callTime;

    public DataSymbol gridDataType;
}
