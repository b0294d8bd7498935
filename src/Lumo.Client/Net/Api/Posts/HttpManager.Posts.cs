/*
 * Builds the requests for the feeds, for single posts, for publishing and for the reactions to a
 * post. Nearly all are one chain from Get or Post to an As call, which sets whether the caller
 * gets raw text, a number or just done or not done. GetStreamVersion is the exception: it creates,
 * fills and sends its own WebCall and turns the reply into a result itself. Like and CancelLike
 * take a form that the caller has filled, and report to the analytics through LogLike once the
 * server has accepted them.
 */
using System.Net;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;
using static Lumo.ApiRequest;

namespace Lumo;

// Feeds, single posts and publishing.
public partial class HttpManager
{
    /// <summary>The server chooses the posts: the same request gives the first page and every further one.</summary>
    public Task<ResultWithCodeAndData<string>> GetRecommendList() => Get("/stream/recommend/list").AsText();

    /// <summary>The version of the recommended feed. It goes past the pipeline: a 401 here signs nobody out.</summary>
    public async Task<ResultWithCodeAndData<string>> GetStreamVersion()
    {
        // The token header and the time limit are set by hand here, since no chain does it.
        // Without a stored token the header is sent with an empty text.
        using var request = new WebCall("HEAD", GetPathUrl("/stream/recommend/header"))
            .Limit(HttpParam.DefaultTimeOut).Header(user_token, StoredToken ?? "");
        // The default headers have to be on the request before it is sent.
        SetDefaultRequestHeader(request);
        // Status and reply headers can be read only after this await.
        await request.Send();
        DebugTool.Log(DebugTool.Format.message, nameof(GetStreamVersion), $"{request.Status}");
        // A reply to HEAD has no body, so the version is read from the "stream-version" header.
        // Only status 200 counts as an answer; every other one, 204 and 401 included, becomes a
        // failure.
        return request.Status == 200 ? Answer(request.Reply("stream-version")) : Failure<string>(request);
    }

    /// <summary>Marks recommended posts as seen: ids joined by commas.</summary>
    public Task<ResultWithCodeAndData<bool>> UploadHistoryStreamIdList(string? streamIdList) =>
        Post("/stream/history", ("streamIdList", streamIdList)).AsDone();

    /// <summary>
    /// The newest posts, asked for with both a page number and the last id seen. UnlessEmpty keeps
    /// an empty last id from being sent as if it were one.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetNewestList(string pageNo, string pageSize, string? lastId) =>
        Get("/stream/newest/list", ("pageNo", pageNo), ("pageSize", pageSize), ("lastId", UnlessEmpty(lastId)))
            .LogBody().AsListText();

    /// <summary>A page of the posts of followed users.</summary>
    public Task<ResultWithCodeAndData<string>> GetFeedFollowingCount(string? lastId) =>
        Get("/stream/following/list", ("lastId", UnlessEmpty(lastId))).AsListText();

    /// <summary>
    /// One user's posts, page by page. The overload with a single text takes post ids instead.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetPostList(
        string pageNo, string pageSize, string? lastId, string userId) =>
        Get("/stream/user/list",
            ("pageNo", pageNo), ("pageSize", pageSize), ("lastId", UnlessEmpty(lastId)), ("userId", userId)).AsText();

    /// <summary>
    /// Fetches posts whose ids are known already; the text is sent just as the caller joined it.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetPostList(string idList) =>
        Get("/stream/list", ("idList", idList)).AsText();

    /// <summary>
    /// Takes the plain numeric id; GetEncryptPost serves callers that hold only the encrypted one.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetPost(long streamId) =>
        Get("/stream/", ("streamId", streamId)).AsText();

    /// <summary>
    /// The argument is the encrypted id, a text, and travels as "encryptId" although the parameter
    /// is called streamId.
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetEncryptPost(string streamId) =>
        Get("/stream/encrypt/", ("encryptId", streamId)).AsText();

    /// <summary>Publishes a post. Its text and its stickers are URL-encoded once more inside the form.</summary>
    public Task<ResultWithCodeAndData<string>> SendStreamToServer(
        string type, string? word, string stream, string thumbnail, int visible, string? shootType,
        string? stickersContent, string? nameList, string? userIdList, string? topicList) =>
        Post("/stream/send",
            ("type", type),
            ("word", WebUtility.UrlEncode(UnlessEmpty(word))),
            ("stream", stream),
            ("thumbnail", thumbnail),
            ("visible", visible),
            ("stickersContent", WebUtility.UrlEncode(UnlessEmpty(stickersContent))),
            ("nameList", UnlessEmpty(nameList)),
            ("userIdList", UnlessEmpty(userIdList)),
            ("topicList", UnlessEmpty(topicList)),
            ("shootType", UnlessEmpty(shootType))).AsText();

    public Task<ResultWithCodeAndData<bool>> DeletePost(long streamId) =>
        Post("/stream/delete", ("streamId", streamId)).AsDone();

    /// <summary>0 everyone, 1 friends, 2 only the author.</summary>
    public Task<ResultWithCodeAndData<bool>> ChangeStreamVisible(long streamId, int visible) =>
        Post("/stream/visible/change", ("streamId", streamId), ("visible", visible)).AsDone();

    /// <summary>The form holds "streamId".</summary>
    public Task<ResultWithCodeAndData<bool>> Like(WwwForm www) =>
        Post("/stream/star", www).OnAccepted(_ => LogLike("like_likebtn")).AsDone();

    /// <summary>
    /// Takes the same kind of form as Like. The event is logged from OnAccepted, so a refused
    /// request leaves no "unlike_likebtn" in the analytics.
    /// </summary>
    public Task<ResultWithCodeAndData<bool>> CancelLike(WwwForm www) =>
        Post("/stream/star/cancel", www).OnAccepted(_ => LogLike("unlike_likebtn")).AsDone();

    /// <summary>
    /// Posts to the same path as GetShareUrl but reports only whether it was done. Use the other
    /// method when the text of the reply is needed.
    /// </summary>
    public Task<ResultWithCodeAndData<bool>> SharePost(long streamId) =>
        Post("/stream/share", ("streamId", streamId)).AsDone();

    /// <summary>
    /// The id is a text here and a number in SharePost; both go out as "streamId".
    /// </summary>
    public Task<ResultWithCodeAndData<string>> GetShareUrl(string id) =>
        Post("/stream/share", ("streamId", id)).AsText();

    /// <summary>
    /// Counts a view as such, on another path than the view to the end that AppendViewCount
    /// reports.
    /// </summary>
    public Task<ResultWithCodeAndData<bool>> AppendView(long streamId) =>
        Post("/stream/view", ("streamId", streamId)).AsDone();

    /// <summary>Counts a view to the end.</summary>
    public Task<ResultWithCodeAndData<bool>> AppendViewCount(long streamId) =>
        Post("/stream/full", ("streamId", streamId)).AsDone();

    /// <summary>
    /// Despite the method's name the path is "mute": it acts on the one post whose id is given.
    /// </summary>
    public Task<ResultWithCodeAndData<bool>> CancelInterest(long streamId) =>
        Post("/stream/mute", ("streamId", streamId)).AsDone();

    /// <summary>The address of a marked copy.</summary>
    public Task<ResultWithCodeAndData<string>> AddWaterMark(long streamId) =>
        Post("/stream/watermark/add", ("streamId", streamId)).AsText();

    /// <summary>Starts transcoding an uploaded video; the data is the job's id.</summary>
    public Task<ResultWithCodeAndData<string>> SubmitEncodeTask(
        string? remoteFileName, string? ossLocation, string? ossBucket) =>
        Post("/transcode/video/submit", ("ossInputObject", remoteFileName), ("ossLocation", UnlessEmpty(ossLocation)),
            ("ossBucket", UnlessEmpty(ossBucket))).Requires(remoteFileName).AsText();

    /// <summary>The percentage done.</summary>
    public Task<ResultWithCodeAndData<int>> CheckEncodeTaskProgress(string? taskId) =>
        Post("/transcode/video/progress", ("jobId", taskId)).Requires(taskId).Within(ProbeSeconds).AsInteger();

    /// <summary>
    /// Likes and unlikes share the FEED_STAR event, and only the key tells them apart.
    /// CurrentPanelName is passed as a method, not called here, so the panel's name is worked out
    /// only if and when the analytics ask for it.
    /// </summary>
    static void LogLike(string key) =>
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.FEED_STAR, key, CurrentPanelName);

    /// <summary>
    /// No current panel, or a panel without a display name, gives the empty text, so logging a like
    /// does not depend on an open panel.
    /// </summary>
    static string CurrentPanelName() => UIPanelManager.Instance.currentPanel.OrNull()?.GetPanelDisplayName() ?? "";
}
