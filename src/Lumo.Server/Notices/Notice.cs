namespace Lumo.Server.Notices;

/// <summary>What somebody did, as the one who is told reads it.</summary>
/// <param name="SourceType">
/// Of a comment: 1 on a post, 2 in a thread. Of a like: 1 of a post, 2 of a comment, 3 of a reply.
/// </param>
/// <param name="SourceId">The post, or the comment under which the thread stands.</param>
/// <param name="SubSourceId">The comment or reply.</param>
internal sealed record Notice(
    long Id, int Type, string Content, long UserId, long TriggerId, int SourceType, long SourceId, long SubSourceId,
    string Thumbnail, string CreateTime, string UpdateTime, int Deleted, object Trigger, long SubUserId = 0);
