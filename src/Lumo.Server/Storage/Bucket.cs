namespace Lumo.Server.Storage;

/// <summary>Uploads go to the host "NAME.store" and are read from the host <paramref name="Site"/>.</summary>
/// <param name="Types">How the media types of its files begin.</param>
internal sealed record Bucket(string Name, string Site, string Types, long MostBytes, string[] Folders)
{
    const int LongestKey = 256;

    static readonly string[] Screenshots = ["user/feedback", "kuvo/report/screenshot"];

    public static readonly Bucket Images =
        new("lumo-image-001", "img", "image/", 32 << 20,
            ["avatar", "cover", "user/body", "user/suit", "stream", "stream/thumbnail", .. Screenshots]);

    public static readonly Bucket Videos = new("lumo-video-001", "vid", "video/", 512 << 20, ["stream", "stream/voice"]);

    public static readonly Bucket[] All = [Images, Videos];

    public static bool IsForOperators(string key) => Screenshots.Contains(FolderOf(key));

    /// <summary>A name directly inside one of the bucket's folders.</summary>
    public bool Takes(string key) =>
        key.Length <= LongestKey && !key.EndsWith('/') && !key.Any(char.IsControl) && Folders.Contains(FolderOf(key));

    static string FolderOf(string key) => key[..Math.Max(0, key.LastIndexOf('/'))];
}
