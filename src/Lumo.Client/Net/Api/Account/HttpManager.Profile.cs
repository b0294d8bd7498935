using Lumo.App.Data;
using Lumo.App.Tool;
using static Lumo.ApiRequest;

namespace Lumo;

// Profiles, presence, feedback and reports, and the opening times of matching.
public partial class HttpManager
{
    public Task<ResultWithCodeAndData<UserInformation>> GetUserInfoById(string id) =>
        Get("/user/", ("userId", id)).LogBody("角色信息").AsRecord<UserInformation>();

    /// <summary>What is null stays as it is. The answer replaces the signed-in user's record.</summary>
    public Task<ResultWithCodeAndData<string>> UpdateUserProfile(
        string? name, string? gender, string? avatar, string? cover, string? intro) =>
        Post("/user/profile/update",
            ("name", name), ("gender", gender), ("intro", intro), ("avatar", avatar), ("cover", cover))
            .LogBody().As(ReadOwnProfile);

    public Task<ResultWithCodeAndData<bool>> ChangeInforMation(WwwForm www) => Post("/user/profile", www).AsDone();

    public Task<ResultWithCodeAndData<bool>> UserOnlineStatus(int status) =>
        Post("/user/online-status/modify", ("status", status)).AsDone();

    public Task<ResultWithCodeAndData<bool>> ReportPanelStatus(OnlineStatus.Status status) =>
        Post("/user/online-status/update", ("status", status)).AsDone();

    public Task<ResultWithCodeAndData<bool>> UserFeedBack(
        string description, long occurredTime, string contact, string label, string screenshotList,
        string deviceInfo) =>
        Post("/user/feedback",
            ("description", description), ("occurredTime", occurredTime), ("contact", contact), ("label", label),
            ("screenshotList", screenshotList), ("deviceInfo", deviceInfo)).AsDone();

    public Task<ResultWithCodeAndData<bool>> UserReport(
        string type, long sourceId, long reporterId, long accusedId, string description, string screenshotList,
        string label) =>
        Post("/report/", ("type", type), ("sourceId", sourceId), ("reporterId", reporterId), ("accusedId", accusedId),
            ("description", description), ("screenshotList", screenshotList), ("label", label)).Once().AsDone();

    public Task<ResultWithCodeAndData<DateTime>> GetTimeStampOnServer() =>
        Get("multiplayer/timestamp").As(reply => Answer(DateTool.Instance.StampToDateTime(reply.Text)));

    public Task<ResultWithCodeAndData<bool>> GetCanMatch() =>
        Get("multiplayer/open")
            .As(reply => Verdict(bool.Parse(reply.Text), LocaleKey.HttpManager_GetCanMatch_result_error));

    public Task<ResultWithCodeAndData<string>> GetCanMatchTime() => Get("multiplayer/open/list").AsText();

    static ResultWithCodeAndData<string> ReadOwnProfile(WebCall reply)
    {
        if (JsonText.Read<UserInformation>(reply.Text) is not { } user) return GetDefaultResult<string>();
        TakeProfile(user);
        return Answer<string>(null);
    }
}
