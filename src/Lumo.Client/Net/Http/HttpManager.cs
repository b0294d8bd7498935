using System.Text;

namespace Lumo;

/// <summary>
/// The client of the application server. Every call takes one road, <see cref="HttpRequestCommon"/>, so headers,
/// time-outs, the forced update and a refused token are treated alike everywhere. It retries nothing, and no header value
/// reaches the log.
/// </summary>
public partial class HttpManager : Singleton<HttpManager>
{
    public const string user_code = "lumo-code", user_msg = "lumo-msg", user_token = "user-token";


    string _base_url = Addresses.Api, _base_outside_url = Addresses.Site;

    public static void SetDefaultRequestHeader(WebCall? request)
    {
        request?.Header("lumo-app-version", $"{BuildInfo.GetIntVersionCode()}")
            .Header("lumo-app-channel", $"{(int)BuildInfo.GetAppChannelCode()}");

        // Else the server answers in the language of the channel's region.
        if (Settings.Get("language", "") is { Length: > 0 } language) request?.Header("lumo-language", language);
    }

    /// <summary>Appends the query, with keys and values percent-encoded; commas of id lists stay.</summary>
    public static string MergeURL(string baseURL, IEnumerable<KeyValuePair<string, string>>? table)
    {
        var url = new StringBuilder(baseURL);
        foreach (var (key, value) in table ?? [])
        {
            var separator = url.Length == baseURL.Length ? '?' : '&';
            url.Append($"{separator}{Escape(key)}={Escape(value)}");
        }

        return url.ToString();

        static string Escape(string text) => Uri.EscapeDataString(text).Replace("%2C", ",");
    }

    public void SetBaseUrl(string? url) => _base_url = Tidy(url) ?? _base_url;

    public void SetOutsideUrl(string? url) => _base_outside_url = Tidy(url) ?? _base_outside_url;

    /// <summary>
    /// The full address of a path of the API; whatever is passed, the result leads to the application server.
    /// </summary>
    public string GetPathUrl(string path)
    {
        var isFull = path.StartsWith(_base_url, StringComparison.Ordinal)
            && path.AsSpan(_base_url.Length) is [] or ['/' or '?', ..];
        if (isFull) return path;
        return path.StartsWith('/') ? _base_url + path : $"{_base_url}/{path}";
    }

    /// <summary>
    /// The finished request belongs to the caller. Of <paramref name="header"/> only the headers count, and it stays
    /// the caller's.
    /// </summary>
    public async Task<WebCall> HttpPost(
        string url,
        WwwForm? www,
        HttpParam? header = null,
        int timeOut = HttpParam.DefaultTimeOut,
        byte[]? uploadHandler = null) =>
        (await HttpRequestCommon(url, ParamFrom(header, timeOut, uploadHandler).Set(www), HttpMethodType.Post))!;

    /// <inheritdoc cref="HttpPost"/>
    public async Task<WebCall> HttpGet(
        string url, HttpParam? header = null, int timeOut = HttpParam.DefaultTimeOut, byte[]? uploadHandler = null) =>
        (await HttpRequestCommon(url, ParamFrom(header, timeOut, uploadHandler), HttpMethodType.Get))!;

    /// <summary>
    /// Ends with the finished request, whatever its outcome; with none for an unknown verb; never, when an update is
    /// forced.
    /// </summary>
    public async Task<WebCall?> HttpRequestCommon(string pathUrl, HttpParam? paras, HttpMethodType methodType)
    {
        if (!Enum.IsDefined(methodType))
        {
            EngineLog.Error("[HttpManager]Unsupported Http method...");
            return null;
        }

        var token = StoredToken;
        var request = Build(GetPathUrl(pathUrl), paras, methodType, token);
        await request.Send();
        if (paras != null) HttpParam.Release(paras);
        await PassUpdateGate(request);
        if (request.End == WebEnd.Ok) return request;

        // A late refusal of an earlier token must not end the sign-in that has replaced it.
        if (request.Status == 401 && token != null && token == StoredToken)
        {
            OnSignInRefused(isElsewhere: request.Reply(user_code) == LumoNetCode.SignedInElsewhere);
        }
        EngineLog.Info($"{request.Error},url:{request.Address}");
        return request;
    }

    /// <summary>Holds its caller for good once the forced-update dialog owns the program.</summary>
    internal static async Task PassUpdateGate(WebCall reply)
    {
        if (await ProcessUpdate(reply)) await Wait.Seconds(int.MaxValue);
    }

    /// <summary>The server no longer accepts the sign-in.</summary>
    /// <param name="isElsewhere">Another device has taken the account.</param>
    internal static partial void OnSignInRefused(bool isElsewhere);

    /// <summary>False unless the reply demands an update; with an update it never ends.</summary>
    private static partial Task<bool> ProcessUpdate(WebCall reply);

    internal static string? StoredToken =>
        Prefs.Has(LocalDataStore.UserTokenKey) ? Prefs.Text(LocalDataStore.UserTokenKey) : null;

    static string? Tidy(string? url)
    {
        if (string.IsNullOrWhiteSpace(url)) return null;
        var trimmed = url.Trim();
        return trimmed.EndsWith('/') ? trimmed.Trim(' ', '/', '\r', '\n') : trimmed;
    }

    static HttpParam ParamFrom(HttpParam? header, int timeOut, byte[]? body)
    {
        var paras = HttpParam.Get().SetTimeout(timeOut).SetUploadHandler(body);
        foreach (var (name, value) in header?.HeaderDictionary ?? []) paras.SetHeader(name, value);
        return paras;
    }

    static WebCall Build(string url, HttpParam? paras, HttpMethodType method, string? token)
    {
        var request = method == HttpMethodType.Get
            ? new WebCall("GET", MergeURL(url, paras?.ParaDictionary))
            : new WebCall("POST", url);
        if (method == HttpMethodType.Post && paras != null)
        {
            var filled = paras.ParaDictionary.Where(field => field is { Key: not "", Value: not "" });
            request.Form([.. paras.WwwForm ?? [], .. filled]);
        }

        if (paras?.UploadHandler is { } body) request.Body(body);

        SetDefaultRequestHeader(request.Limit(paras?.TimeOut ?? HttpParam.DefaultTimeOut));
        if (token != null) request.Header(user_token, token);
        foreach (var (name, value) in paras?.HeaderDictionary ?? []) request.Header(name, value);
        return request;
    }
}
