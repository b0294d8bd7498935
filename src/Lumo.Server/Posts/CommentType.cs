namespace Lumo.Server.Posts;

internal enum CommentType
{
    OnPost = 1,
    Reply,

    /// <summary>An answer to a reply; it stands in the same thread.</summary>
    ReplyToReply,
}
