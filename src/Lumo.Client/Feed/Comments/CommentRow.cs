using Lumo.App.Data;

namespace Lumo.App;

/// <summary>Told of the comment that was tapped.</summary>
public delegate void CommentAction(CommentDataSingleInstanced comment);

/// <summary>A row of a list of comments.</summary>
public abstract class CommentRow(CommentDataSingleInstanced comment, CommentAction? tapped)
{
    public CommentDataSingleInstanced comment { get; } = comment;

    public CommentAction? Tapped { get; } = tapped;
}

/// <summary>A comment on the post.</summary>
public class CommentFeedData(CommentDataSingleInstanced comment, CommentAction? replyAction)
    : CommentRow(comment, replyAction);

/// <summary>One of the newest replies, below its comment.</summary>
public class CommentSubFeedData(CommentDataSingleInstanced comment) : CommentRow(comment, null);

/// <summary>Tells how many replies a comment has, when there are more than are shown.</summary>
public class CommentCountFeedData(CommentDataSingleInstanced comment) : CommentRow(comment, null);

/// <summary>A comment or one of its replies, in the list of all of them.</summary>
public class CommentOtherFeedData(CommentDataSingleInstanced comment, CommentAction? commentOthersCommentAction)
    : CommentRow(comment, commentOthersCommentAction);
