using Lumo.App.Data;

namespace Lumo.App.Notice;

/// <summary>What somebody did, as the server tells it.</summary>
public class NoticeData
{
    public long id = -1;

    /// <summary>1 a follow, 2 a like, 3 a comment, 4 a mention.</summary>
    public int type;

    public string? content;
    public long userId, subUserId;

    /// <summary>Who did it.</summary>
    public int triggerId;

    /// <summary>Of a like: 1 of a post, 2 of a comment, 3 of a reply. Of a comment: 1 on a post, 2 in a thread.</summary>
    public int sourceType;

    /// <summary>The post, or the comment under which the thread stands.</summary>
    public long sourceId;

    /// <summary>The comment or reply itself.</summary>
    public long subSourceId;

    /// <summary>The picture of the post.</summary>
    public string? thumbnail;

    public string? createTime, updateTime;

    /// <summary>1 when what it is about is gone.</summary>
    public int deleted;

    public UserDataForUpdate? trigger;
}
