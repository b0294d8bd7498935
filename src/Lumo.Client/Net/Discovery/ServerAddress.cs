using System.Text.Json;
using Lumo.App.Panel;
using AppMode = Lumo.App.App.AppMode;

namespace Lumo.App.Net;

/// <summary>Where the servers of this run are, as the entrance of the build's region and mode has told.</summary>
public class ServerAddress(
    string entrance, string appAddr, string assetAddr, string socketAddr, string photonAddr, string baseWebSite)
{
    const string PlatformFolder = "linux";
    const int LimitSeconds = 5;

    public readonly string Entrance = entrance;
    public readonly string BaseAppAddress = appAddr;
    public readonly string BaseAssetAddress = $"{assetAddr}{(assetAddr.EndsWith('/') ? "" : "/")}{PlatformFolder}/";
    public readonly string BaseSocketAddress = socketAddr;
    public readonly string BasePhotonAddress = photonAddr;
    public readonly string BaseWebSite = baseWebSite;

    static ServerAddress() => Loop.OnReset(() => Current = null);

    /// <summary>None until discovery has succeeded.</summary>
    public static ServerAddress? Current { get; private set; }

    public static bool isInited => Current != null;

    public static string GetEntranceURL(ServerType type, AppMode mode) => Addresses.Entrance(type, mode);

    /// <summary>
    /// Nothing works without the addresses, so it asks again after every failure that the user has seen.
    /// </summary>
    public static async Task Init(ServerType server, AppMode mode)
    {
        while (Current == null) Current = await GetServerAddress(GetEntranceURL(server, mode)) ?? Current;
    }

    /// <summary>None after a failure, once its dialog is closed.</summary>
    public static async Task<ServerAddress?> GetServerAddress(string entranceURL)
    {
        var url = $"{entranceURL}server-info?version={BuildInfo.Instance.VersionCode}";
        using var request = new WebCall("GET", url).Limit(LimitSeconds);
        await request.Send();
        if (request.End == WebEnd.Ok && Read(request.Text) is { assetUrl: { } assets } reply)
        {
            return new ServerAddress(entranceURL, reply.serverUrl ?? "", assets,
                reply.connectionUrl ?? "", reply.photonUrl ?? "", reply.outsideUrl ?? "");
        }

        EngineLog.Error("Server Address is not retrived.");
        if (request.End != WebEnd.Ok) EngineLog.Error(request.Error);
        var message = Locale.GetText(LocaleKey.ServerAddress_GetServerAddress_NetworkError);
        await UIErrorManager.Instance.NetworkErrorAsync(message);
        return null;
    }

    /// <summary>
    /// Whether the address leads to one of the run's own servers, the only ones that may see the user's token.
    /// </summary>
    public static bool IsOwn(Uri address)
    {
        string?[] own = [Current?.BaseAppAddress, Current?.BaseAssetAddress, Current?.BaseWebSite];
        return HostTable.IsOwn(address.Host)
            || own.Any(known => Uri.TryCreate(known, UriKind.Absolute, out var uri) && uri.Host == address.Host);
    }

    /// <summary>
    /// Whether the address leads to a file that came with the content. Nobody can upload one to that host, and files are kept
    /// by the last part of their addresses, which a query could choose.
    /// </summary>
    public static bool IsOfContent(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri is { Scheme: "http" or "https", Query: "", Fragment: "" }
        && Uri.TryCreate(Current?.BaseAssetAddress, UriKind.Absolute, out var content) && uri.Host == content.Host;

    public override string ToString() => $"""
        BaseAppAddress:{BaseAppAddress}
        BaseAssetAddress:{BaseAssetAddress}
        BaseSocketAddress:{BaseSocketAddress}
        BasePhotonAddress:{BasePhotonAddress}
        MetaInfo:
        aliyun_EndPoint:{AliyunOSSUpload.aliyun_EndPoint}
        aliyun_ImageCDN:{AliyunOSSUpload.aliyun_ImageCDN}
        aliyun_ImageBucket:{AliyunOSSUpload.aliyun_PhotoBucket}
        aliyun_VideoCDN:{AliyunOSSUpload.aliyun_VideoCDN}
        aliyun_VideoBucket:{AliyunOSSUpload.aliyun_VideoBucket}
        """;

    static GetEntranceResponse? Read(string text)
    {
        try
        {
            return JsonText.Read<GetEntranceResponse>(text);
        }
        catch (JsonException e)
        {
            HttpManager.LogUnreadable(e);
            return null;
        }
    }

    public class GetEntranceResponse
    {
        public string? serverUrl, assetUrl, connectionUrl, photonUrl, outsideUrl;
    }
}
