/*
 * Tests the picture store and the content server over HTTP: uploads whole and in parts, refusals,
 * the room an account takes, the removal of unused files, and bundles with their versions and
 * ranges. An upload needs the three headers from StorageKey and goes to the Store site, while
 * reading goes through the img site without a key. Error reads the reason of a refusal from a
 * header. Several tests change the server's files or database behind its back and then look at
 * what it still hands out.
 */
using System.Net.Http.Json;
using Lumo.Server.Storage;
using SkiaSharp;

namespace Lumo.Server.Tests;

public class StorageTests : ServerTest
{
    const string Store = "lumo-image-001.store";

    /// <summary>
    /// Null means that the reply names no storage error, which one test uses as the sign of
    /// success.
    /// </summary>
    static string? Error(Reply reply) => reply.Header("lumo-storage-error");

    [Fact]
    public async Task An_upload_in_parts_survives_a_lost_part_and_a_restart_and_appears_only_whole()
    {
        var key = await StorageKey(Person());
        var file = Jpeg(250_000);
        // 250,000 bytes make parts of 102,400, 102,400 and 45,200.
        var parts = file.Chunk(102_400).ToArray();
        var id = (await Send("POST", Store, "/stream/big.jpg?parts", null, null, key)).Ok().Text;
        var tags = new string?[3];
        // Keeps the tag of the part for Complete. Parts count from 1, the arrays from 0.
        async Task Put(int part) => tags[part - 1] =
            (await Send("PUT", Store, $"/stream/big.jpg?upload={id}&part={part}", null,
                new ByteArrayContent(parts[part - 1]), key)).Ok().Header("lumo-tag");
        Task<Reply> Complete(params int[] order) =>
            Send("POST", Store, $"/stream/big.jpg?upload={id}", null,
                JsonContent.Create(order.Select(part => new { part, tag = tags[part - 1] })), key);

        await Put(1);
        await Put(3);
        // Part 2 hasn't come, so its tag is null. Neither naming it nor leaving it out may
        // complete the upload, and nothing can be read yet.
        Assert.Equal("InvalidPart", Error(await Complete(1, 2, 3)));
        Assert.Equal("InvalidPart", Error(await Complete(1, 3)));
        Assert.Equal(404, (await Send("GET", "img", "/stream/big.jpg")).Status);

        await Server.RestartAsync();
        await Put(2);
        Assert.Equal("InvalidPartOrder", Error(await Complete(1, 3, 2)));
        // Six requests race to complete the same upload. One wins and the others find it gone,
        // rather than storing it twice.
        var ends = await Task.WhenAll(Enumerable.Range(0, 6).Select(_ => Complete(1, 2, 3)));
        Assert.Single(ends, end => end.Status == 200);
        Assert.All(ends.Where(end => end.Status != 200), end => Assert.Equal("NoSuchUpload", Error(end)));
        Assert.Equal(file, (await Send("GET", "img", "/stream/big.jpg")).Bytes);
        var head = (await Send("HEAD", "img", "/stream/big.jpg")).Message.Content.Headers;
        Assert.Equal((250_000, "image/jpeg"), (head.ContentLength, head.ContentType!.MediaType));
        Assert.Empty(Directory.GetFileSystemEntries(Path.Combine(Root, "data/uploads")));
    }

    [Fact]
    public async Task A_late_part_changes_nothing_of_others_who_have_the_same_picture()
    {
        var (ada, eve) = (Person(), Person());
        var key = await StorageKey(eve);
        // Both accounts store the same bytes, so the store may keep them in one file.
        var picture = Jpeg(900);
        (await Send("PUT", Store, "/stream/ada.jpg", null, new ByteArrayContent(picture), await StorageKey(ada))).Ok();
        var id = (await Send("POST", Store, "/stream/eve.jpg?parts", null, null, key)).Ok().Text;
        var tag = (await Send("PUT", Store, $"/stream/eve.jpg?upload={id}&part=1", null, new ByteArrayContent(picture), key))
            .Ok().Header("lumo-tag");

        // Keeps the part's file open for writing while the upload is completed; the sharing flags
        // let the server move or delete it meanwhile. If that very file became the stored picture,
        // the 900 zeros written through the old handle would show up in Ada's.
        await using (var late = new FileStream(Assert.Single(Directory.GetFiles(Path.Combine(Root, "data/uploads"))),
            FileMode.Open, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete))
        {
            (await Send("POST", Store, $"/stream/eve.jpg?upload={id}", null, JsonContent.Create(new[] { new { part = 1, tag } }), key)).Ok();
            late.Write(new byte[900]);
        }

        Assert.Equal(picture, (await Send("GET", "img", "/stream/ada.jpg")).Bytes);
    }

    [Fact]
    public async Task A_refused_upload_leaves_the_old_picture()
    {
        var user = Person();
        await Upload(user, "avatar/a.jpg");
        var old = (await Send("GET", "img", "/avatar/a.jpg")).Bytes;

        // Refuses the commit, as a full disk does.
        Sql("CREATE TABLE unkept (account INTEGER REFERENCES account DEFERRABLE INITIALLY DEFERRED)");
        // An update of an object adds a row that points to no account. The foreign key is
        // deferred, so the statements succeed and only the commit fails, at a point where the new
        // bytes may already be on the disk.
        Sql("CREATE TRIGGER refusing AFTER UPDATE ON object BEGIN INSERT INTO unkept VALUES (-1); END");
        var reply = await Send("PUT", Store, "/avatar/a.jpg", null, new ByteArrayContent(Jpeg(900)),
            await StorageKey(user));
        Assert.Equal(500, reply.Status);
        Assert.Equal(old, (await Send("GET", "img", "/avatar/a.jpg")).Bytes);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_picture_that_the_disk_has_changed_is_not_handed_out_until_it_is_put_back_or_comes_again(bool putBack)
    {
        var user = Person();
        await Upload(user, "avatar/a.jpg");
        var whole = (await Send("GET", "img", "/avatar/a.jpg")).Bytes;
        await Server.StopAsync();
        var file = Assert.Single(
            Directory.GetFiles(Path.Combine(Root, "data/objects"), "*", SearchOption.AllDirectories));
        // Flips one bit of the last byte. The length stays the same, so nothing but a look at the
        // content can tell.
        await File.WriteAllBytesAsync(file, [.. whole[..^1], (byte)(whole[^1] ^ 1)]);

        await Server.RestartAsync();
        Assert.Equal(404, (await Send("GET", "img", "/avatar/a.jpg")).Status);
        // Upload sends the same 500 bytes as before, so both ways must lead back to the same
        // picture.
        if (putBack) await File.WriteAllBytesAsync(file, whole);
        else await Upload(user, "avatar/a.jpg");
        Assert.Equal(whole, (await Send("GET", "img", "/avatar/a.jpg")).Bytes);
    }

    [Fact]
    public async Task A_picture_that_the_disk_could_not_read_once_is_tried_again()
    {
        await Upload(Person(), "avatar/a.jpg");
        await Server.StopAsync();
        var file = Assert.Single(
            Directory.GetFiles(Path.Combine(Root, "data/objects"), "*", SearchOption.AllDirectories));
        File.Move(file, file + ".aside");
        // On Linux this file opens, but reading it from the start fails, which makes a read error
        // while the path still exists.
        File.CreateSymbolicLink(file, "/proc/self/mem");

        await Server.RestartAsync();
        // A failed read is answered with 500 and not 404, and it isn't remembered: once the file
        // is back, the picture comes without another restart.
        Assert.Equal(500, (await Send("GET", "img", "/avatar/a.jpg")).Status);
        File.Move(file + ".aside", file, overwrite: true);
        Assert.Equal(200, (await Send("GET", "img", "/avatar/a.jpg")).Status);
    }

    [Fact]
    public async Task Storage_names_what_is_wrong()
    {
        var (user, other) = (Person(), Person());
        await Upload(other, "avatar/theirs.jpg");
        var key = await StorageKey(user);
        // Sends nine bytes with a JPEG signature unless told otherwise, and answers the name of
        // the error or null.
        async Task<string?> Put(string path, (string, string)[] headers, byte[]? bytes = null, string site = Store) =>
            Error(await Send("PUT", site, path, null, new ByteArrayContent(bytes ?? Jpeg(9)), headers));

        Assert.Equal("InvalidAccessKeyId", await Put("/avatar/a.jpg", []));
        // The later lumo-secret replaces the true one, as SendTo keeps the last header of a name.
        Assert.Equal("SignatureDoesNotMatch", await Put("/avatar/a.jpg", [.. key, ("lumo-secret", "guess")]));
        Assert.Equal("NoSuchBucket", await Put("/avatar/a.jpg", key, site: "mine.store"));
        Assert.Equal("InvalidObjectName", await Put("/elsewhere/a.jpg", key));
        Assert.Equal("InvalidArgument", await Put("/avatar/a.jpg", key, "<html>"u8.ToArray()));
        Assert.Equal("InvalidArgument", await Put("/avatar/a.jpg", key, "\0\0\x1\0ftyp\0\0\0\0"u8.ToArray()));
        Assert.Equal("AccessDenied", await Put("/avatar/theirs.jpg", key));
        // No cover of that name exists; the name of the other person's portrait is enough for the
        // refusal.
        Assert.Equal("AccessDenied", await Put("/cover/theirs.jpg", key));
        // Names used by the host's own pictures and music are closed to uploads, even in another
        // folder.
        Write("host/pictures/goods_1.jpg", Jpeg(9));
        Write("host/music/music_1.jpg", Jpeg(9));
        Assert.Equal("InvalidObjectName", await Put("/stream/goods_1.jpg", key));
        Assert.Equal("InvalidObjectName", await Put("/stream/music_1.jpg", key));
        // 9 << 20 is 9 MiB, too many bytes. The next picture is small as a file but has 36 million
        // pixels.
        Assert.Equal("EntityTooLarge", await Put("/stream/a.jpg", key, Jpeg(9 << 20)));
        using var wide = new SKBitmap(new SKImageInfo(6000, 6000, SKColorType.Gray8));
        Assert.Equal("EntityTooLarge", await Put("/stream/a.jpg", key, wide.Encode(SKEncodedImageFormat.Jpeg, 50).ToArray()));
        using var small = new SKBitmap(1, 1);
        var (png, text) = (small.Encode(SKEncodedImageFormat.Png, 100).ToArray(), "\0\0\0\0zTXt\0\0\0\0"u8.ToArray());
        // The first 33 bytes of a PNG are its signature (8) and header chunk (25), so five
        // compressed text chunks of 12 bytes each fit in behind them.
        byte[] wordy = [.. png[..33], .. Enumerable.Repeat(text, 5).SelectMany(bytes => bytes), .. png[33..]];
        Assert.Equal("EntityTooLarge", await Put("/stream/a.png", key, wordy));
        // Puts 31 starts of a scan into one JPEG of under 200 bytes: the number of scans is
        // limited, not just the size.
        byte[] scans = [0xFF, 0xD8, .. Enumerable.Repeat<byte[]>([0xFF, 0xDA, 0, 2, 0xFF, 0], 31).SelectMany(bytes => bytes)];
        Assert.Equal("EntityTooLarge", await Put("/stream/a.jpg", key, scans));
        Assert.Equal("NoSuchUpload", await Put("/avatar/a.jpg?upload=../log&part=1", key));
        var id = (await Send("POST", Store, "/avatar/a.jpg?parts", null, null, key)).Text;
        // One byte more than the 102,400 that a part may have.
        Assert.Equal("EntityTooLarge", await Put($"/avatar/a.jpg?upload={id}&part=1", key, Jpeg(102_401)));
        Assert.Equal("NoSuchUpload", await Put($"/avatar/a.jpg?upload={id}&part=1", await StorageKey(other)));
        Assert.Null(await Put("/avatar/a.jpg", key));
        // The key worked a line ago; 25 hours later the same key is refused.
        Pass(TimeSpan.FromHours(25));
        Assert.Equal("AccessDenied", await Put("/avatar/a.jpg", key));
    }

    [Fact]
    public async Task What_a_post_shows_stays_what_it_was()
    {
        var user = Person("Ada");
        var picture = await Upload(user, "stream/a.jpg");
        (await Post(user, "/stream/send", ("type", 1), ("visible", 0), ("stream", picture))).Ok();
        var other = new ByteArrayContent(Jpeg(600));
        // The post now shows this picture, so other bytes are refused under its name, even from
        // its owner. The same bytes may come again, as the next upload shows.
        Assert.Equal("AccessDenied", Error(await Send("PUT", Store, "/stream/a.jpg", null, other, await StorageKey(user))));
        await Upload(user, "stream/a.jpg");
        Assert.Equal(Jpeg(500), (await Send("GET", "img", "/stream/a.jpg")).Bytes);

        // Under another spelling, it would count as let go with this portrait.
        (await Post(user, "/user/profile/update", ("avatar", "https://img.lumo.test/stream/%61.jpg"))).Refused("one of yours");
    }

    [Fact]
    public async Task What_no_record_names_any_more_goes_after_a_while()
    {
        var user = Person();
        var avatar = await Upload(user, "avatar/worn.jpg");
        (await Post(user, "/user/profile/update", ("name", "Ada"), ("avatar", await Upload(user, "avatar/old.jpg")))).Ok();
        (await Post(user, "/user/profile/update", ("avatar", avatar))).Ok();
        // Three portraits by now: worn is in use, old was in use until replaced, and tried was
        // never named by a profile.
        await Upload(user, "avatar/tried.jpg");
        async Task<int> State(string name) => (await Send("GET", "img", $"/avatar/{name}.jpg")).Status;

        // Somebody may have the old portrait before them.
        Server.Backend.Area<Hosting.Housekeeping>().Run();
        Assert.Equal((200, 200), (await State("old"), await State("tried")));
        // Passes the days one at a time with a cleaning on each, so the server sees separate dates
        // and not one leap.
        for (var day = 0; day < 12; day++)
        {
            Pass(TimeSpan.FromDays(1));
            Server.Backend.Area<Hosting.Housekeeping>().Run();
        }

        Assert.Equal((200, 404, 404), (await State("worn"), await State("old"), await State("tried")));
    }

    [Fact]
    public async Task Nobody_takes_more_room_than_they_leave_to_others()
    {
        var (ada, bo) = (Person(), Person());
        var key = await StorageKey(ada);
        Task<Reply> Put() => Send("PUT", Store, "/avatar/a.jpg", null, new ByteArrayContent(Jpeg(9)), key);
        // Records an object of 1 << 50 bytes without any file, which fills Ada's share at once.
        // She gets neither an upload nor a new key, while Bo is not affected.
        Sql("INSERT INTO object (bucket, key, size, type, account, at) VALUES ('lumo-image-001', 'avatar/all.jpg', 1 << 50, '', ?1, 0)",
            ada.Id);
        Assert.Equal("FileGroupTooLarge", Error(await Put()));
        (await Get(ada, "/oss/token")).Refused("Make some room", "A0430");
        await Upload(bo, "avatar/b.jpg");

        Sql("DELETE FROM object WHERE key = 'avatar/all.jpg'");
        (await Put()).Ok();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task Who_replaces_or_deletes_something_has_its_room_at_once(bool isRescued)
    {
        // It may name what is older.
        if (isRescued) Write("data/lumo.db.damaged1", "");
        var user = Person("Ada");
        await Upload(user, "stream/a.jpg");
        (await Send("PUT", Store, "/stream/a.jpg", null, new ByteArrayContent(Jpeg(600)), await StorageKey(user))).Ok();
        // The replaced picture's file is gone without a run of the cleaning; the same holds below
        // once the only post that shows the picture is deleted.
        Assert.Single(Files());

        const string Picture = "https://img.lumo.test/stream/a.jpg";
        var post = (await Post(user, "/stream/send", ("type", 1), ("visible", 0), ("stream", Picture))).Ok().Text;
        (await Post(user, "/stream/delete", ("streamId", post))).Ok();
        Assert.Empty(Files());
        // The account's count of stored bytes has to follow the files back to 0, or room would be
        // lost with each deletion.
        Assert.Equal(0, Server.Backend.Db.Read(sql => sql.Number("SELECT stored FROM account WHERE id = ?1", user.Id)));

        string[] Files() => Directory.GetFiles(Path.Combine(Root, "data/objects"), "*", SearchOption.AllDirectories);
    }

    [Fact]
    public async Task Bundles_tell_their_version_and_come_whole_or_in_ranges()
    {
        // The version stands at offset 4, low byte first: 7 + 1 × 256 = 263.
        byte[] bundle = [0, 0, 0, 0, 7, 1, 0, 0, 8, 9];
        Write("host/linux/abc", bundle);
        Write("host/index.json", """{"stamp":1700000000000,"manifestVersion":12}""");
        Assert.Equal(("12", 1700000000000),
            ((await Get(null, "/version/manifest")).Text, Server.Backend.Content.Stamp));

        var head = await Send("HEAD", "assets", "/linux/abc");
        Assert.Equal(("263", 10), (head.Header("x-oss-meta-lumo-ver"), head.Message.Content.Headers.ContentLength));
        (string, int, byte[])[] ranges =
        [
            ("", 200, bundle), ("bytes=4-5", 206, [7, 1]), ("bytes=8-99", 206, [8, 9]), ("bytes=-1", 206, [9]),
            ("bytes=10-", 416, []),
        ];
        foreach (var (range, status, bytes) in ranges)
        {
            var reply = await Send("GET", "assets", "/linux/abc", headers: ("Range", range));
            Assert.Equal(status, reply.Status);
            Assert.Equal(bytes, reply.Bytes);
        }

        Switches.Do("bundle", "old");
        // The switch hands out a version one lower, 6 instead of 7 in the low byte.
        Assert.Equal(6, (await Send("GET", "assets", "/linux/abc")).Bytes[4]);
        Switches.Do("bundle", "cut");
        // The body ends before its announced length, so the client throws instead of giving a
        // reply.
        await Assert.ThrowsAsync<HttpRequestException>(() => Send("GET", "assets", "/linux/abc"));
    }

    /// <summary>
    /// The slashes are escaped as %2F so that the client doesn't resolve the dots itself and the
    /// server has to deal with them.
    /// </summary>
    [Theory]
    [InlineData("assets", "/linux/missing")]
    [InlineData("assets", "/linux/..%2F..%2Fdata%2Flumo.db")]
    [InlineData("img", "/..%2F..%2Fdata%2Flumo.db")]
    [InlineData("www", "/p/{code}")]
    public async Task Nothing_outside_the_content_is_served(string site, string path) =>
        Assert.Equal(404, (await Send("GET", site, path)).Status);

    [Fact]
    public async Task Every_link_of_the_about_list_is_a_page_in_both_languages()
    {
        // Takes the app's own prefix off the link and asks the test server for the path that is
        // left.
        foreach (var link in (await Post(Person(), "/about/list")).Json.AsArray()
            .Select(about => new Uri(((string)about!["link"]!).Replace("kuvo://webview://", ""))))
        {
            // The usual channel, 20000, gets English; channel 0 in the second request replaces it
            // and gets Chinese. (?s) lets the dots run across lines.
            Assert.Matches("(?s)lang=\"en\".*<title>[A-Z].*<p>", (await Send("GET", "www", link.AbsolutePath)).Text);
            Assert.Contains("lang=\"zh\"",
                (await Send("GET", "www", link.AbsolutePath, headers: ("lumo-app-channel", "0"))).Text);
        }

        Assert.Equal(200, (await Send("HEAD", "www", "/ping")).Status);
    }
}
