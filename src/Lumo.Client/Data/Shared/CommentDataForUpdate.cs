namespace Lumo.App.Data;

/// <summary>Part of a comment. -1 and a missing or empty text mean "not given".</summary>
public class CommentDataForUpdate
{
    public long id = -1;
    public int type = -1;
    public long streamId = -1, parentCommentId = -1, subParentUserId = -1, userId = -1;
    public string? avatar, name;
    public int gender = -1;
    public string? content;
    public int starCount = -1, subCommentCount = -1;
    public string? createTime, updateTime;
    public int isStar = -1;
}
