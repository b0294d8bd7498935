namespace Lumo.Server.Posts;

/// <summary>A comment that is about to be made.</summary>
/// <param name="Chinese">The same in Chinese, from residents.</param>
/// <param name="Thread">The comment on the post under which a reply stands.</param>
/// <param name="Answered">Whom it answers: the author of the post when nobody is named.</param>
internal sealed record Remark(
    long Post, CommentType Type, string Content, string? Chinese = null, long? Thread = null, long? Answered = null);
