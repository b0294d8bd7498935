/*
 * Builds the requests that list, read, send, delete and star comments. Each method is one chain:
 * Get or Post takes the path and the name-value pairs, modifiers follow, and the closing As call
 * decides the type of the data in the result. Top-level comments and replies come from the same
 * path, and a parentCommentId is what asks for replies. Only SendComment looks at the raw reply on
 * its way through, handing it to LogComment for the analytics.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.NativeServices;
using static Lumo.ApiRequest;

namespace Lumo;

// Comments and their replies.
public partial class HttpManager
{
    /// <summary>The first page has the last id "-1". A comment id of 0 or more puts that comment on it.</summary>
    public Task<ResultWithCodeAndData<string>> GetCommentList(
        string lastId, string streamId, string pageNo, string pageSize, long commentId) =>
        Get("/comment/list",
            ("lastId", lastId == "-1" ? null : lastId), ("commentId", AtLeast(0, commentId)), ("streamId", streamId),
            ("pageSize", pageSize)).ToastRefusal().AsText();

    /// <summary>
    /// The replies to one comment. Paging goes by lastId: a negative one asks for the first page,
    /// while 0 or more is sent as it is.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetSubCommentList(
        string parentCommentId, string streamId, string pageNo, string pageSize, long commentId, long lastId) =>
        Get("/comment/list", ("parentCommentId", parentCommentId), ("lastId", AtLeast(0, lastId)),
            ("commentId", AtLeast(0, commentId))).ToastRefusal().AsText();

    public Task<ResultWithCodeAndData<string>> GetComment(long commentId) =>
        Post("/comment/", ("commentId", commentId)).AsText();

    /// <summary>Type "1" comments on the post, "2" answers a comment, "3" answers a reply.</summary>
    public Task<ResultWithCodeAndData<CommentData>> SendComment(
        string type, string streamId, string content, string? parentCommentId, string? subParentUserId,
        string? temp = null) =>
        Post("/comment/send", ("type", type), ("streamId", streamId), ("content", content),
            ("parentCommentId", type == "1" ? null : parentCommentId),
            ("subParentUserId", type == "1" ? null : subParentUserId))
            .Once().OnReply(LogComment).AsRecord<CommentData>();

    /// <summary>
    /// Requires is given the same id that goes into the form, because the parameter may be null and
    /// the request means nothing without it.
    /// </summary>
    public Task<ResultWithCodeAndData<bool>> DeleteComment(string? commentId) =>
        Post("/comment/delete", ("commentId", commentId)).Requires(commentId).AsDone();

    public Task<ResultWithCodeAndData<bool>> LikeComment(string? commentId) =>
        Post("/comment/star", ("commentId", commentId)).Requires(commentId).AsDone();

    public Task<ResultWithCodeAndData<bool>> CancelLikeComment(string? commentId) =>
        Post("/comment/star/cancel", ("commentId", commentId)).Requires(commentId).AsDone();

    /// <summary>
    /// SendComment passes this to OnReply. The HTTP status alone picks the outcome: 200 logs
    /// "success_comment", anything else, such as 500, logs "fail_comment". A code inside the body
    /// plays no part.
    /// </summary>
    static void LogComment(WebCall reply)
    {
        var outcome = reply.Status == 200 ? "success_comment" : "fail_comment";
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.FEED_COMMENT_COUNT, outcome, () => "");
    }
}
