namespace Lumo.Server.Posts;

/// <summary>A comment or a reply as one asker sees it.</summary>
/// <param name="ParentCommentId">The comment under which a reply stands, else 0.</param>
/// <param name="SubParentUserId">Whom a reply to a reply answers, else 0.</param>
/// <param name="User">The author, whose flat fields older screens read.</param>
internal sealed record Comment(
    long Id, int Type, long StreamId, long ParentCommentId, long SubParentUserId, long UserId, string Avatar,
    string Name, int Gender, string Content, int StarCount, int SubCommentCount, string CreateTime, string UpdateTime,
    int IsStar, object User, int SubParentUser = 0);
