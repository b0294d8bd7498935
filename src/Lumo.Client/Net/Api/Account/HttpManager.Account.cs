using System.Net;
using System.Text.Json;
using Lumo.App.Data;
using Lumo.App.Panel;
using static Lumo.ApiRequest;

namespace Lumo;

// Signing in and out, names, and what the device reports.
public partial class HttpManager
{
    /// <summary>
    /// The form holds "phoneNumber" and "code". The outcome is <c>success</c>; token, id and profile are then stored.
    /// </summary>
    public Task<ResultWithCodeAndData<bool>> Login(WwwForm www) => Post("/login", www).As(ReadSignIn);

    /// <summary>As <see cref="Login"/>, with an account of another provider.</summary>
    public Task<ResultWithCodeAndData<bool>> OverseaLogin(string identityType, string identifier, string uid) =>
        Post("/login-by-type", ("identityType", identityType), ("identifier", identifier), ("uid", uid))
            .As(ReadSignIn, nameof(Login));

    /// <summary>Has a code sent to the form's "phoneNumber".</summary>
    public Task<ResultWithCodeAndData<bool>> VerificationCode(WwwForm www) => Post("/sms", www).AsDone();

    /// <summary>For how many seconds the last code stays valid.</summary>
    public Task<ResultWithCodeAndData<int>> CheckCodeValid(string phoneNumber) =>
        Post("/sms/expire", ("phoneNumber", phoneNumber)).AsInteger();

    public Task<ResultWithCodeAndData<string>> LoginGetUserAgreement() =>
        HttpRequest_ProcessString("/login/agreement", null, HttpMethodType.Post);

    public Task<ResultWithCodeAndData<bool>> CheckInviteCode(string inviteCode) =>
        Post("/invite/code/use", ("code", inviteCode)).Once().AsDone();

    /// <summary>True when the name is free.</summary>
    public Task<ResultWithCodeAndData<bool>> CheckNameHad(string name, string s = "") =>
        Get("/user/profile/duplicate/is/", ("name", name)).OnReply(reply => EngineLog.Info(reply.Address))
            .As(reply => Verdict(reply.Text != "1", LocaleKey.HttpManager_CheckNameHad_result_error));

    /// <summary>True when the text passes the content check.</summary>
    public Task<ResultWithCodeAndData<bool>> GreenTextStatus(string content) =>
        Post("/green/text/status", ("content", content)).LogStatus()
            .As(reply => Verdict(!IsFlagged(reply), LocaleKey.HttpManager_GreenTextStatus_result_error));

    public Task<ResultWithCodeAndData<string>> ModifyUserName(string name) =>
        Post("user/rename", ("name", name)).Booked().LogBody().AsEnvelopeText();

    public Task<ResultWithCodeAndData<bool>> CheckIsAdmin() =>
        Get("/user/operator/is").As(reply => Answer(reply.Text != "0"));

    /// <summary>An operator becomes another account: the next request carries its token.</summary>
    public Task<ResultWithCodeAndData<bool>> AdminQuickLogin(string newToken, string identifier) =>
        Post("/login/quick", ("identifier", identifier)).Requires(identifier).ToastCodeAndError().As(ReadAccountSwitch);

    /// <summary>An operator makes an account and is shown its id. The data is its token; nothing is stored.</summary>
    public Task<ResultWithCodeAndData<string>> AdminQuickRegister() =>
        Post("/register/quick").OnAccepted(ShowNewAccount).As(reply => Answer(reply.Reply(user_token)));

    public Task UpdatePushToken(string? deviceToken) =>
        string.IsNullOrEmpty(deviceToken)
            ? Task.CompletedTask
            : Post("push/update", ("deviceType", "0"), ("deviceToken", deviceToken))
                .OnReply(LogPushOutcome).AsNothing();

    /// <summary>Sends the daily report about this device.</summary>
    public Task GetDeviceInfo(
        int channel, string deviceInfo, string romVersion, string appVersion, string deviceId, string language,
        string zone) =>
        Post("/user/daily/upload",
            ("channel", channel), ("deviceInfo", deviceInfo), ("romVersion", romVersion), ("appVersion", appVersion),
            ("deviceId", deviceId), ("language", language), ("zone", zone)).AsNothing();

    // Once for each sign-in: who has come back can close the account again.
    public Task<ResultWithCodeAndData<string>> UserDeactivated(string message, string contact) =>
        Post("/user/deactivate/submit", ("message", message), ("contact", contact)).Booked(StoredToken).AsText();

    /// <summary>Tells the server only; the stored token is the caller's to delete.</summary>
    public Task Logout() => Post("/logout").LogStatus().AsNothing();

    static bool IsFlagged(WebCall reply) => int.TryParse(reply.Text, out var status) && status == 1;

    static ResultWithCodeAndData<bool> ReadSignIn(WebCall reply)
    {
        if (reply.Reply(user_token) is not { Length: > 0 } token) return GetDefaultResult<bool>();
        StoreSignIn(ReadUser(reply.Text), token);
        DebugTool.Log(DebugTool.Format.success, nameof(Login), "Signed in.");
        if (reply.Reply(user_msg) is { Length: > 0 } news)
            UIDialogManager.Instance.Toast(WebUtility.UrlDecode(news), ToastSeconds);
        return new() { success = true, code = LumoNetCode.HTTPOK, error = LumoNetError.Default };
    }

    static ResultWithCodeAndData<bool> ReadAccountSwitch(WebCall reply)
    {
        if (reply.Reply(user_token) is not { Length: > 0 } token) return GetDefaultResult<bool>();
        StoreSignIn(reply.Text == "" ? new() : ReadUser(reply.Text), token);
        return Answer(true);
    }

    static UserInformation ReadUser(string text) =>
        JsonText.Read<UserInformation>(text) ?? throw new JsonException("The reply holds no user.");

    static void StoreSignIn(UserInformation user, string token)
    {
        var store = LocalDataStore.Instance;
        store.SetString(LocalDataStore.UserIdKey, $"{user.id}");
        store.SetString(LocalDataStore.UserTokenKey, token);
        store.Save();
        TakeAccount(user);
    }

    /// <summary>Whoever was signed in before is forgotten.</summary>
    private static partial void TakeAccount(UserInformation user);

    private static partial void TakeProfile(UserInformation profile);

    static void ShowNewAccount(WebCall reply)
    {
        if (reply.Reply(user_token) is not { } token) return;
        var title = Locale.GetText(LocaleKey.HttpManager_AdminQuickRegister_ShowDialogMessageBox, token != "");
        var button = Locale.GetText(LocaleKey.HttpManager_AdminQuickRegister_ShowDialogMessageBox1);
        UIDialogManager.Instance.ShowDialogMessageBox(title, $"id: {reply.Text}", button, null);
    }

    static void LogPushOutcome(WebCall reply)
    {
        if (reply.Status is 400 or 500) EngineLog.Info(WebUtility.UrlDecode(reply.Reply(user_msg)) ?? "");
        if (reply.Status == 200) EngineLog.Info("Push token updated for device type 0.");
        else if (reply.Status != 500) EngineLog.Info($"{reply.Status}");
    }
}
