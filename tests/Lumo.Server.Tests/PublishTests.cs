/*
 * Publishes posts on a running test server and checks what others get to see of them: rewritten
 * mentions and topics, notices, films, marked copies and shared links. A test usually uploads a
 * work, sends it as a post and reads it back through Published. Films take a longer way: MakeFilm
 * has ffmpeg make one, Film puts it into storage under the user's key, and Transcode waits for the
 * server's verdict. The machine needs ffmpeg on its path and, for the full disk, Linux.
 */
using System.Diagnostics;
using System.Net;
using System.Text;
using System.Text.Json.Nodes;
using Lumo.Server.Storage;

namespace Lumo.Server.Tests;

public class PublishTests : ServerTest
{
    /// <summary>
    /// Serves both for what is sent and for what is expected back, so a change of the markup is
    /// made once, here.
    /// </summary>
    static string Link(string target, string text) =>
        $"<link=\"{target}\"><color=#FF4B31>{text}</color></link>";

    /// <summary>As the client writes them: cut at the first blank, and people by a running number.</summary>
    static string At(string word, int number = 0) => Link($"userId=at:𧘇{number}", word);

    /// <summary>
    /// Only the # is dropped from the target. A blank at the end stays, so "#look " is sent with
    /// the topic "look ".
    /// </summary>
    static string Hash(string word) => Link($"topic={word[1..]}", word);

    /// <summary>
    /// Unless a stream is given, each call uploads a picture under a new random name and so makes a
    /// new post. An empty string is not replaced, which lets a test send a post without a work.
    /// </summary>
    async Task<Reply> Send(User user, string word, string topics = "", string? stream = null, int type = 1,
        int visible = 0, string thumbnail = "without thumbnail") =>
        await Post(user, "/stream/send", ("type", type), ("word", WebUtility.UrlEncode(word)),
            ("stream", stream ?? await Upload(user, $"stream/{Guid.NewGuid():N}.jpg")), ("thumbnail", thumbnail),
            ("visible", visible), ("topicList", topics), ("shootType", "SINGLE_FREE_SHOOT_PHOTO"));

    /// <summary>
    /// Reads as the given user, so a hidden post can be fetched as long as its author asks. The
    /// text of the reply to a send is the post's id.
    /// </summary>
    async Task<JsonNode> Published(User user, Reply sent) =>
        (await Get(user, $"/stream/?streamId={sent.Ok().Text}")).Data;

    private protected override void Configure(ServerOptions options) =>
        options.HostFolder = Path.Combine(options.CatalogueFolder, "..", "host");

    async Task<string> Film(User user, string options = "-f lavfi -i testsrc=d=1:s=64x96") =>
        await Film(user, await MakeFilm(options));

    /// <summary>
    /// The key comes back without a leading slash, as the transcoder expects it; callers add the
    /// host or the slash for an address.
    /// </summary>
    async Task<string> Film(User user, byte[] film)
    {
        var key = $"stream/{Guid.NewGuid():N}.mp4";
        (await Send("PUT", "lumo-video-001.store", "/" + key, null, new ByteArrayContent(film), await StorageKey(user))).Ok();
        return key;
    }

    async Task<byte[]> MakeFilm(string options)
    {
        // Each film overwrites the one before, which is why the bytes are returned and not the
        // path. Two calls must not run at once.
        var path = Path.Combine(Root, "film.mp4");
        using var ffmpeg = Process.Start("ffmpeg", $"-v error -y {options} -pix_fmt yuv420p {path}")!;
        await ffmpeg.WaitForExitAsync();
        return await File.ReadAllBytesAsync(path);
    }

    [Fact]
    public async Task A_picture_is_published_with_the_people_and_topics_that_exist()
    {
        var (ada, bo, cy) = (Person("Ada"), Person("Bo Vine"), Person("Cy"));
        var word = $"Hi {At("@Bo ")}Vine, {At("@mira ", 1)}vell! {At("@nobody ", 2)}{Hash("#look ")} up"
            + $" and {Hash("#tea")}<b>< 3</b>";
        var post = await Published(ada, await Send(ada, word, "look,tea"));
        Assert.Equal($"Hi {Link($"userId={bo.Id}", "@Bo Vine")}, {Link("userId=1001", "@mira vell")}! "
            + $"{Link("userId=0", "@nobody ")}{Link("topic=look up", "#look up ")}and {Link("topic=tea", "#tea")}< 3",
            (string?)post["word"]);
        Assert.Equal((long)post["id"]!, (await Get(ada, $"/stream/user/list?userId={ada.Id}")).Ids[0]);

        Assert.Equal((1, 0), ((int)(await Get(bo, "/notice/count")).Json["atCount"]!,
            (int)(await Get(cy, "/notice/count")).Json["atCount"]!));
        var notice = (await Get(bo, "/notice/list?type=4")).Json[0]!;
        Assert.Equal((long)post["id"]!, (long)notice["sourceId"]!);
        // Asked with a capital, though the post has it in small letters: case makes no difference
        // here.
        Assert.Equal((long)post["id"]!, (await Get(cy, "/stream/topic/newest/list?topicContent=Look%20up")).Ids[0]);
        Assert.Equal("tea 1", (await Get(cy, "/stream/topic/search?content=tea")).Json.AsArray()
            .Select(topic => $"{topic!["content"]} {topic["callTime"]}").First());
        Assert.Empty((await Get(cy, "/search/topic?content=look&pageSize=9&lastId=20")).Ids);
    }

    [Fact]
    public async Task Topics_of_any_alphabet_are_published_whole()
    {
        var ada = Person("Ada");
        // Letters right behind a link belong to its topic, so "#Caf" and "é" become one. A topic
        // typed without a link gets one and ends at the comma, while "#!" names nothing and stays
        // plain text.
        var post = await Published(ada, await Send(ada, $"{Hash("#Caf")}é {Hash("#海港")}の朝 #مريم, #!", "Caf,海港"));
        Assert.Equal($"{Link("topic=Café", "#Café ")}{Link("topic=海港の朝", "#海港の朝 ")}{Link("topic=مريم", "#مريم")}, #!",
            (string?)post["word"]);
        // The list sent along still says "Caf"; the cut name must not turn into a topic beside the
        // whole one.
        Assert.Equal(["Café"], (await Get(ada, "/search/topic?content=Caf&pageSize=9")).Json.AsArray()
            .Select(topic => (string?)topic!["content"]));
    }

    [Fact]
    public async Task A_work_that_is_sent_twice_is_one_post()
    {
        var ada = Person("Ada");
        var stream = await Upload(ada, "stream/once.jpg");
        var first = (await Send(ada, $"one {Hash("#milk")}", stream: stream)).Ok().Text;
        // The same stream makes it the same work: the second send replaces words and visibility
        // and keeps the id. The topic milk, which no post names any more, can't be found
        // afterwards.
        var again = await Send(ada, $"two {Hash("#tea")}", stream: stream, visible: 2);
        Assert.Equal(first, again.Ok().Text);
        var changed = await Published(ada, again);
        Assert.Equal(($"two {Link("topic=tea", "#tea")}", 2), ((string?)changed["word"], (int)changed["visible"]!));
        Assert.Single((await Get(ada, $"/stream/user/list?userId={ada.Id}")).Ids);
        Assert.Empty((await Get(ada, "/search/topic?content=milk&pageSize=9")).Json.AsArray());

        // The words go with their post, the picture with the last one that shows it.
        var cover = (await Send(ada, "two", thumbnail: stream)).Ok().Text;
        // The order matters. After the first deletion the second post still shows the picture as
        // its cover, so it is served; after the second nobody does, and it is gone.
        foreach (var (post, left) in new[] { (first, 200), (cover, 404) })
        {
            (await Post(ada, "/stream/delete", ("streamId", post))).Ok();
            Assert.Equal("", Server.Backend.Db.Read(sql => sql.Text("SELECT word || stickers FROM post WHERE id = ?1", post)));
            Assert.Equal(left, (await Send("GET", "img", "/stream/once.jpg")).Status);
        }

        await Upload(ada, "stream/once.jpg");
        // The deleted post is not brought back by its old key, so the same picture gets a new id.
        Assert.NotEqual(first, (await Send(ada, "again", stream: stream)).Ok().Text);
    }

    [Fact]
    public async Task Markup_of_ones_own_making_does_not_survive()
    {
        var user = Person("Ada");
        // Taking out <i> once would leave <link="userId=1">, a link to somebody the author never
        // picked from the list. That has to go as well, and the unclosed <size loses its bracket,
        // which leaves "asize".
        var post = await Published(user, await Send(user, $"<<i>link=\"userId=1\">a<size {Hash("#x ")}b"));
        Assert.Equal($"asize {Link("topic=x", "#x ")}b", (string?)post["word"]);
    }

    [Fact]
    public async Task What_is_not_the_authors_or_not_decent_is_refused()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        // Bo's picture is tried as the work and as the cover, since both places need the check of
        // ownership.
        var foreign = await Upload(bo, "stream/foreign.jpg");
        (await Send(ada, "", stream: foreign)).Refused("isn't one of yours");
        (await Send(ada, "", stream: "")).Refused("upload is missing");
        (await Send(ada, "", stream: "https://vid.lumo.test/stream/none.mp4", type: 2)).Refused("upload is missing");
        (await Send(ada, "", thumbnail: foreign)).Refused("isn't one of yours");
        (await Send(ada, "", thumbnail: new string(';', 9))).Refused("as many as fit");
        (await Send(ada, "kys")).Refused("more kindly");
        (await Send(ada, new string('a', 2001))).Refused("2000 characters");
        (await Send(ada, "", visible: 3)).Refused("doesn't add up");
    }

    [Fact]
    public async Task Who_is_named_in_a_hidden_post_does_not_hear_of_it()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        (await Send(ada, At("@Bo"), "secret", visible: 2)).Ok();
        Assert.Empty((await Get(bo, "/stream/topic/search?content=secret")).Ids);

        // Nor of one that was hidden before they looked.
        var post = await Published(ada, await Send(ada, At("@Bo"), stream: await Upload(ada, "stream/second.jpg")));
        (await Post(ada, "/stream/visible/change", ("streamId", (long)post["id"]!), ("visible", 2))).Ok();
        // One count covers both posts. The second was visible when it was sent, so its notice has
        // to disappear with the change.
        Assert.Equal(0, (int)(await Get(bo, "/notice/count")).Json["atCount"]!);
    }

    [Fact]
    public async Task Topics_that_only_the_list_names_pass_the_word_list_too() =>
        (await Send(Person("Ada"), "", topics: "tea,fuck")).Refused("kindly");

    [Fact]
    public async Task A_film_gets_ready_and_a_cover()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        var key = await Film(ada);
        (await Post(bo, "/transcode/video/submit", ("ossInputObject", key))).Refused("upload is missing");
        Assert.Equal("100", await Transcode(ada, key));
        var film = (await Send("GET", "vid", "/" + key)).Text;
        // A missing moov gives -1 and falls out of the range. The index must come before the data
        // so that a player can start before the whole film has arrived.
        Assert.InRange(film.IndexOf("moov", StringComparison.Ordinal), 0,
            film.IndexOf("mdat", StringComparison.Ordinal));

        // No usable thumbnail is sent, so the cover checked below is one the server made from the
        // film.
        var post = await Published(ada, await Send(ada, "", stream: "https://vid.lumo.test/" + key, type: 2));
        var cover = await Send("GET", "img", new Uri((string)post["thumbnail"]!).AbsolutePath);
        Assert.Equal("image/jpeg", cover.Message.Content.Headers.ContentType!.MediaType);
    }

    [Fact]
    public async Task A_film_without_pictures_is_refused()
    {
        var ada = Person("Ada");
        var key = await Film(ada, "-f lavfi -i sine=d=1");
        Assert.Contains("couldn't be read", await Transcode(ada, key));
        (await Send(ada, "", stream: "https://vid.lumo.test/" + key, type: 2)).Refused("couldn't be read");
    }

    [Fact]
    public async Task A_film_that_shows_one_picture_again_and_again_does_not_fill_the_disk()
    {
        var ada = Person("Ada");
        var film = await MakeFilm("-f lavfi -i testsrc2=s=960x960 -frames:v 1 -movflags frag_keyframe+empty_moov");

        // A part says where its picture lies, and others can name the same place.
        int Find(string box) => film.AsSpan().IndexOf(Encoding.ASCII.GetBytes(box)) - sizeof(int);
        // A box starts with its size in four bytes and then its name, hence the step back in Find.
        // The slice holds the part's description without the picture data, so a thousand copies
        // add little to the file but ask for a thousand pictures of 960 × 960.
        var again = Enumerable.Repeat(film[Find("moof")..Find("mdat")], 1000).SelectMany(part => part);
        // The copies go where the closing mfra box was, so they follow directly on the real part.
        var key = await Film(ada, [.. film[..Find("mfra")], .. again]);
        Assert.Contains("couldn't be read", await Transcode(ada, key));
    }

    [Fact]
    public async Task A_copy_to_keep_takes_the_authors_room_and_outlasts_that_somebody_else_sends_the_same()
    {
        var (ada, eve) = (Person("Ada"), Person("Eve"));
        var film = await MakeFilm("-f lavfi -i testsrc2=d=1");
        var key = await Film(ada, film);
        // The size kept for the film's key. It grows once the marked copy exists, so the copy is
        // counted with the film it was made from.
        long Taken() => Server.Backend.Db.Read(sql => sql.Number("SELECT size FROM object WHERE key = ?1", key));
        var alone = Taken();
        var post = (await Send(ada, "", stream: "https://vid.lumo.test/" + key, type: 2)).Ok().Text;
        Reply reply;
        do reply = await Post(ada, "/stream/watermark/add", ("streamId", post));
        while (reply.Sentence.Contains("still being prepared"));
        Assert.True(Taken() > alone);

        // The same bytes under another key and owner; the copy made for Ada must still be served.
        await Film(eve, film);
        Assert.Equal(200, (await Send("GET", "vid", new Uri(reply.Ok().Text).AbsolutePath)).Status);

        // 2^50 puts the account far over its room, so even a film that was accepted before is now
        // turned down.
        Sql("UPDATE account SET stored = 1 << 50 WHERE id = ?1", ada.Id);
        Assert.Contains("couldn't be read", await Transcode(ada, key));
    }

    [Fact]
    public void A_full_disk_does_not_end_the_server_while_it_marks_a_photo()
    {
        var picture = Path.Combine(Server.Backend.Objects.BuiltPictures, "watermark.png");
        using var mark = new Mark(picture);
        // Every write to /dev/full fails for lack of space. The failure must arrive as an
        // IOException that a caller can catch, not bring down the process. The mark itself serves
        // as the photo.
        Assert.Throws<IOException>(() => mark.DrawInto(picture, "/dev/full"));
    }

    [Fact]
    public async Task A_shared_link_shows_what_everybody_may_see()
    {
        var (ada, bo) = (Person("Ada"), Person("Bo"));
        var post = (await Send(ada, $"a < b {Hash("#tea")}")).Ok().Text;
        var link = new Uri((await Post(bo, "/stream/share", ("streamId", post))).Ok().Text);
        // Whoever shares a post gets the same link, yet each time counts, the author's too: 2.
        Assert.Equal(link, new Uri((await Post(ada, "/stream/share", ("streamId", post))).Text));
        Assert.Equal(2, (int)(await Get(ada, $"/stream/?streamId={post}")).Data["shareCount"]!);
        Assert.Equal(post, (await Get(bo, $"/stream/encrypt/?encryptId={link.Segments[^1]}")).Data["id"]!.ToString());

        // Here the host is the first part of the path, and the page must then point to its
        // pictures in the same way.
        var page = await Send("GET", "", "/@www.lumo.test" + link.AbsolutePath);
        Assert.Contains("<title>Ada shared something</title>", page.Text);
        Assert.Contains("<p>a &lt; b #tea</p>", page.Text);
        Assert.Contains("src=\"/@img.lumo.test/stream/", page.Text);

        (await Post(ada, "/stream/visible/change", ("streamId", post), ("visible", 1))).Ok();
        // The link was made while everybody could see the post; visibility is checked again at
        // each visit.
        Assert.Equal(404, (await Send("GET", "www", link.AbsolutePath)).Status);
        Assert.Equal(404, (await Send("GET", "www", "/p/")).Status);
    }

    [Theory]
    [InlineData(53, "image/jpeg")]
    [InlineData(52, "video/mp4")]
    public async Task A_copy_to_keep_bears_the_mark_and_a_name_of_its_own(int post, string type)
    {
        var user = Person();
        var stream = (string)(await Get(user, $"/stream/?streamId={post}")).Data["stream"]!;

        // It takes the author's room.
        Sql("UPDATE account SET stored = 1 << 50 WHERE id = ?1", user.Id);
        Reply reply;
        // The first request may only start the work, so it is repeated until the answer is
        // something other than a request to wait.
        do reply = await Post(user, "/stream/watermark/add", ("streamId", post));
        while (reply.Sentence.Contains("still being prepared"));
        var address = new Uri(reply.Ok().Text);
        Assert.NotEqual(Path.GetFileName(stream), address.Segments[^1]);
        var copy = await Send("GET", "img", address.AbsolutePath);
        Assert.Equal((200, type), (copy.Status, copy.Message.Content.Headers.ContentType!.MediaType));
        Assert.NotEqual((await Send("GET", "img", new Uri(stream).AbsolutePath)).Bytes, copy.Bytes);
    }

    /// <summary>
    /// Returns "100" for a film that is ready and the server's sentence for one it refuses, so
    /// callers can compare either. The submission itself must be accepted; "50" means the job is
    /// still running.
    /// </summary>
    async Task<string> Transcode(User user, string key)
    {
        var job = (await Post(user, "/transcode/video/submit", ("ossInputObject", key))).Ok().Text;
        while (true)
        {
            var reply = await Post(user, "/transcode/video/progress", ("jobId", job));
            if (reply.Text != "50") return reply.Status == 200 ? reply.Text : reply.Sentence;
            await Task.Delay(20);
        }
    }
}
