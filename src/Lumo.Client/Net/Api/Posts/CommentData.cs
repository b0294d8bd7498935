using Lumo.App.Data;

namespace Lumo.App;

public class CommentData
{
    public long id;

    /// <summary>1 on a post, 2 a reply to a comment, 3 a reply to a reply.</summary>
    public int type;

    public long streamId, parentCommentId, subParentUserId, userId;
    public string? avatar, name;
    public int gender;
    public string? content;
    public int starCount, subCommentCount;
    public string? createTime, updateTime;
    public int isStar;
    public UserDataForUpdate? user;
    public int subParentUser;
}
