/*
 * Sends generated pictures and videos through AliyunOSSUpload to the test server and reads them
 * back over the delivery addresses. The constructor has to find the server address and store a
 * token before an upload can start. Rules on Server.Switches make single routes fail, and the
 * tests then check the result code, the list of stored addresses and whether the uploader can be
 * used again.
 */
using Lumo.App.Net;
using Lumo.Server;
using Orvin.Framework.Localization;
using static Lumo.AliyunOSSUpload;
using AppMode = Lumo.App.App.AppMode;

namespace Lumo.Client.Tests;

public class UploadTests : ClientTest
{
    /// <summary>
    /// Only these first bytes mark the file type; Write fills the rest with random data.
    /// </summary>
    static readonly byte[] JpegStart = [0xFF, 0xD8, 0xFF, 0xE0], Mp4Start = [0, 0, 0, 24, .. "ftypmp42"u8];

    readonly AliyunOSSUpload _uploader = new();

    public UploadTests()
    {
        LoadDemo();
        _ = Server;
        Finish(ServerAddress.Init(ServerType.CN, AppMode.Development));
        Prefs.Set("usertoken", Server.Switches.SignIn("13800000001").Token);
    }

    [Fact]
    public void Pictures_and_videos_arrive_whole_and_can_be_read_by_everybody()
    {
        var parts = 0;
        Server.Switches.Requested += request => parts += request.Fields.ContainsKey("part") ? 1 : 0;
        // The file in the middle does not exist. Upload takes it out of the caller's own list,
        // which is why two entries remain and batch[1] is the video afterwards.
        List<UploadData> batch = [Photo("a.jpg"),
            new(aliyun_EndPoint, aliyun_PhotoBucket, aliyun_Head, Folder["gone.jpg"]), Video(250_000)];

        var upload = _uploader.Upload(batch);
        // The first upload is still running, and a second one is turned away with null instead of
        // being queued.
        Assert.Null(Finish(_uploader.Upload([Photo("b.jpg")])));
        var result = Finish(upload)!;

        Assert.Equal(("200", 2, 3, 1f, false),
            (result.code, batch.Count, parts, _uploader.GetUploadProgress(), _uploader.isUploading));
        Assert.Equal("https://lumo-image-001.store.lumo.test/avatar/a.jpg", result.data![0]);
        Assert.Equal(File.ReadAllBytes(batch[0].filePath), Fetch(ChangeCDNPath(result.data[0], UploadType.image)));
        Assert.Equal(File.ReadAllBytes(batch[1].filePath), Fetch(ChangeCDNPath(result.data[1], UploadType.video)));
        // An address of another kind, or a kind that the enum does not define, gives empty text.
        Assert.Equal(("", ""),
            (ChangeCDNPath(result.data[0], UploadType.video), ChangeCDNPath(result.data[0], (UploadType)7)));
    }

    [Fact]
    public void A_refusal_ends_the_batch_and_keeps_what_was_stored()
    {
        var refused = Photo("b.jpg");
        refused.subPath = "nowhere";

        var result = Finish(_uploader.Upload([Photo("a.jpg"), refused, Photo("c.jpg")]))!;

        // The first picture stays in the result, the second is refused, and the third is never
        // stored, as the empty fetch below shows.
        Assert.Equal(("E_3", 1), (result.code, result.data!.Count));
        Assert.Equal(Locale.GetText(LocaleKey.AliyunOSSUpload_Upload_RunAsync_result_error12), result.error);
        Assert.Empty(Fetch("https://img.lumo.test/avatar/c.jpg"));
    }

    [Fact]
    public void A_video_that_breaks_off_is_not_stored_and_can_be_sent_again()
    {
        // Only PUT requests under /stream/ fail, and only until the rule is disposed; the second
        // attempt then runs undisturbed.
        var outage = Server.Switches.Add(new Rule("/stream/*", Outcome.Fail, "503") { Method = "PUT" });
        var result = Finish(_uploader.Upload([Video(150_000)]))!;
        outage.Dispose();
        Assert.Equal(("E_3", LumoNetError.UpLoadFailed, 0), (result.code, result.error, result.data!.Count));
        Assert.Empty(Fetch("https://vid.lumo.test/stream/clip.mp4"));

        Assert.Equal("200", Finish(_uploader.Upload([Video(150_000)]))!.code);
        Assert.Equal(150_000, Fetch("https://vid.lumo.test/stream/clip.mp4").Length);
    }

    [Fact]
    public void On_a_poor_line_all_arrives_all_the_same()
    {
        // Each rule wears out after two requests, so an uploader that tries again gets through in
        // the end.
        Server.Switches.Add(new Rule("/stream/*", Outcome.Drop) { Times = 2 });
        Server.Switches.Add(new Rule("/stream/*", Outcome.Lose) { Skip = 4, Times = 2, Method = "PUT" });
        Server.Switches.Add(new Rule("/avatar/*", Outcome.Lose) { Times = 2 });
        float shown = 0;
        // The progress is sampled whenever b.jpg is requested, so the value of the last attempt is
        // what remains.
        Server.Switches.Requested += request =>
        {
            if (request.Path == "/avatar/b.jpg") shown = _uploader.GetUploadProgress();
        };

        // The batch has 3 x 90,000 + 350,000 = 620,000 bytes. One picture is about 0.145 of that
        // and two are about 0.290, which gives the range below; counting a repeated send twice
        // would exceed it.
        List<UploadData> batch = [Photo("a.jpg"), Photo("b.jpg"), Photo("c.jpg"), Video(350_000)];
        Assert.Equal("200", Finish(_uploader.Upload(batch))!.code);

        // Two of the pictures at the most, however often the first one was sent.
        Assert.InRange(shown, 0.14f, 0.3f);
        Assert.Equal(File.ReadAllBytes(Folder["v.mp4"]), Fetch("https://vid.lumo.test/stream/clip.mp4"));
        Assert.Equal(File.ReadAllBytes(Folder["a.jpg"]), Fetch("https://img.lumo.test/avatar/a.jpg"));
    }

    [Fact]
    public void Without_credentials_nothing_is_sent_and_the_uploader_is_free_again()
    {
        // The token route fails once. The first upload ends with no data, and the second would
        // return null if the uploader still counted as busy.
        Server.Switches.Add(new Rule("/oss/token", Outcome.Fail, "500") { Times = 1 });
        Assert.Empty(Finish(_uploader.Upload([Photo("a.jpg")]))!.data!);
        Assert.Single(Finish(_uploader.Upload([Photo("a.jpg")]))!.data!);
    }

    [Fact]
    public void Who_finds_no_room_on_the_disk_reads_so()
    {
        // With 2^60 as the stored amount, the account has no room left even for one small picture.
        Server.Backend.Db.Write(sql => sql.Run("UPDATE account SET stored = 1 << 60"));
        var result = Finish(_uploader.Upload([Photo("a.jpg")]))!;
        Assert.Contains("磁盘满了", result.error);
        Assert.Empty(result.data!);
    }

    /// <summary>
    /// An empty array stands for any status but 200, so a test can assert that a file is absent.
    /// </summary>
    static byte[] Fetch(string address)
    {
        using var call = new WebCall("GET", address);
        Finish(call.Send());
        return call.Status == 200 ? call.Bytes : [];
    }

    UploadData Photo(string name) =>
        new(aliyun_EndPoint, aliyun_PhotoBucket, aliyun_Head, Write(name, JpegStart, 90_000));

    /// <summary>
    /// The local file is always v.mp4, so a later call overwrites it; the stored name is clip.mp4
    /// whatever the size.
    /// </summary>
    UploadData Video(int size) =>
        new(aliyun_EndPoint, aliyun_VideoBucket, aliyun_AssetPath, Write("v.mp4", Mp4Start, size), "clip.mp4");

    /// <summary>
    /// The size is also the random seed, so equal sizes give equal bytes on every run. The start is
    /// copied after the random fill, which would otherwise overwrite it, and must not be longer
    /// than the size.
    /// </summary>
    string Write(string name, byte[] start, int size)
    {
        var bytes = new byte[size];
        new Random(size).NextBytes(bytes);
        start.CopyTo(bytes, 0);
        File.WriteAllBytes(Folder[name], bytes);
        return Folder[name];
    }
}
