using Lumo.App.Data;
using Lumo.App.Net;
using Lumo.App.Panel;

namespace Lumo;

// Probes, plain downloads, start-up metadata and the addresses of outside pages.
public partial class HttpManager
{
    const string WebViewLink = "kuvo://webview://";
    const int ProbeSeconds = 5, DownloadSeconds = 120, UnreadableVersion = -10000;

    public bool IsConnectNet() => Device.Facts.Network != NetworkKind.None;

    /// <summary>Whether the network answers at all.</summary>
    public async Task<bool> DoPing(Action<bool>? sendResult = null)
    {
        var answers = await Answers(Addresses.PublicProbe) || await Answers(Addresses.OwnProbe);
        sendResult?.Invoke(answers);
        return answers;

        static async Task<bool> Answers(string url)
        {
            using var probe = new WebCall("HEAD", url).Limit(ProbeSeconds);
            await probe.Send();
            return probe.Status == 200;
        }
    }

    /// <summary>-1: no working network; 0: mobile data; 1: Wi-Fi or cable.</summary>
    public async Task<int> IsConnectionWifi()
    {
        var working = IsConnectNet() && await DoPing();
        return (int)(working ? Device.Facts.Network : NetworkKind.None);
    }

    /// <summary>
    /// None when it failed, which a toast has told the user. Only the run's own hosts get the user's token.
    /// </summary>
    public async Task<byte[]?> DownloadWithGet(string? url)
    {
        if (string.IsNullOrEmpty(url)) return null;
        using var request = new WebCall("GET", url).Limit(DownloadSeconds)
            .Header("Access-Control-Allow-Origin", "*").Header("Access-Control-Allow-Credentials", "true");
        if (Uri.TryCreate(url, UriKind.Absolute, out var address) && ServerAddress.IsOwn(address))
        {
            request.Header(user_token, StoredToken ?? "");
        }
        await request.Send();

        if (request.End != WebEnd.Ok)
        {
            UIDialogManager.Instance.Toast(Locale.GetText(LocaleKey.HttpManager_DownloadWithGet_Toast), 2);
        }
        return request.Status == 200 ? request.Bytes : null;
    }

    /// <summary>None when it failed or is no picture. With a path the file is kept there as it came.</summary>
    public async Task<Texture?> DownloadTexture(string url, string? savePath = null)
    {
        using var request = new WebCall("GET", url).Limit(DownloadSeconds);
        await request.Send();
        if (request.End != WebEnd.Ok)
        {
            EngineLog.Info(request.Error);
            return null;
        }

        var picture = request.Picture();
        try
        {
            if (picture && !string.IsNullOrEmpty(savePath)) CacheFile.Write(savePath, request.Bytes);
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"The picture cannot be kept: {e.Message}");
        }

        return picture;
    }

    /// <summary>
    /// Negative when it failed: -1 without a reply, the negated status, or -10000 for a reply that is no number.
    /// </summary>
    public async Task<int> GetRemoteAssetManifestVersion()
    {
        using var request = new WebCall("GET", GetPathUrl("/version/manifest")).Limit(ProbeSeconds)
            .Header("lumo-version-code", BuildInfo.Instance.VersionCode).Header("lumo-os", "android");
        SetDefaultRequestHeader(request);
        await request.Send();
        return request.End switch
        {
            WebEnd.Ok => int.TryParse(request.Text, out var version) ? version : UnreadableVersion,
            WebEnd.HttpError => -request.Status,
            _ => -1
        };
    }

    /// <summary>The text of temporary storage credentials.</summary>
    public async Task<ResultWithCodeAndData<string>> GetSTSToken()
    {
        using var reply = await HttpGet(GetPathUrl("/oss/token"));
        return reply.Status == 200
            ? new() { code = LumoNetCode.HTTPOK, data = reply.Text, error = LumoNetError.Default }
            : Failure<string>(reply);
    }

    public Task<ResultWithCodeAndData<long>> GetServerTimeStamp() =>
        HttpRequest_ProcessJsonData<long>("/meta/server/timestamp", null, HttpMethodType.Get);

    public Task<ResultWithCodeAndData<List<ExchangeRate>>> GetExchangeRate() =>
        HttpRequest_ProcessJsonData<List<ExchangeRate>>("/meta/exchange-rate", null, HttpMethodType.Get);

    public Task<ResultWithCodeAndData<StartUpMetaInfo>> GetStartUpMetaInfo() =>
        HttpRequest_ProcessJsonData<StartUpMetaInfo>("/meta/info", null, HttpMethodType.Get);

    public string GetPrivacyUrl() => $"{WebViewLink}{_base_outside_url}/privacy/agreement";

    public string GetUserAgreementUrl() => $"{WebViewLink}{_base_outside_url}/user/agreement";

    public string GetCommunityUrl() => $"{_base_outside_url}/community/agreement";

    public string GetSupportUrl() => Addresses.Page("support", "support");

    public string GetDouyinUrl() => Addresses.Page("shortVideos", "about/program");

    public string GetBiliUrl() => Addresses.Page("videos", "about/program");

    public string GetWeiboUrl() => Addresses.Page("blog", "about/program");
}
