namespace Lumo;

public partial class AliyunOSSUpload
{
    public const string aliyun_Head = "avatar", aliyun_Half = "cover", aliyun_Whole = "user/body";
    public const string aliyun_AssetPath = "stream", aliyun_AssetVoicePath = "stream/voice";
    public const string aliyun_ThumbnailPath = "stream/thumbnail", aliyun_SuitPath = "user/suit";
    public const string aliyun_UserFeedBackPath = "user/feedback", aliyun_UserReportPath = "kuvo/report/screenshot";

    const string Https = "https://";

    static StartUpMetaInfo? _places;

    static AliyunOSSUpload() => Loop.OnReset(() => _places = null);

    public static string aliyun_EndPoint =>
        _places?.ossEndPoint ?? Settings.Get("storage.endPoint", "https://store.lumo.test");

    public static string aliyun_PhotoBucket => _places?.imageBucket ?? "lumo-image-001";

    public static string aliyun_VideoBucket => _places?.videoBucket ?? "lumo-video-001";

    public static string aliyun_ImageCDN => _places?.imageCdn ?? Settings.Get("storage.imageHost", "img.lumo.test");

    public static string aliyun_VideoCDN => _places?.videoCdn ?? Settings.Get("storage.videoHost", "vid.lumo.test");

    public static string aliyun_ThumbnailBucket => aliyun_PhotoBucket;

    public static string aliyun_ReportBucket => aliyun_PhotoBucket;

    public static string aliyun_FeedbackBucket => aliyun_PhotoBucket;

    public static string aliyun_ThumbnailCDN => aliyun_ImageCDN;

    public static string aliyun_ReportCDN => aliyun_ImageCDN;

    public static string aliyun_FeedbackCDN => aliyun_ImageCDN;

    /// <summary>Takes the endpoint, buckets and hosts that the server names at start-up.</summary>
    public static void UsePlaces(StartUpMetaInfo info) => _places = info;

    /// <summary>The address of an object in the store.</summary>
    public static string CombinOSSPath(string endPoint, string bucket, string subPath, string fileName) =>
        $"{Https}{bucket}.{endPoint.Replace(Https, "")}/{subPath}/{fileName}";

    /// <summary>
    /// The address under which everybody reads a stored object; empty for one outside its kind's bucket.
    /// </summary>
    public static string ChangeCDNPath(string path, UploadType uploadType)
    {
        if (!Enum.IsDefined(uploadType)) return "";
        var (bucket, host) = uploadType == UploadType.video
            ? (aliyun_VideoBucket, aliyun_VideoCDN)
            : (aliyun_PhotoBucket, aliyun_ImageCDN);
        return path.Contains(bucket) ? path.Replace($"{bucket}.{aliyun_EndPoint.Replace(Https, "")}", host) : "";
    }
}
