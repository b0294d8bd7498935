/*
 * Checks that a film is neither lost nor posted twice when its upload or its program is
 * interrupted. Run starts a backend and picks the cases by number; each case signs in an account
 * of its own, starts the real program with a script and disturbs it through the backend's switches
 * or by killing it. The requests gathered in _seen and the files in the data folder tell how far a
 * program has come. Afterwards State reads the posts and the drafts, and Expect counts in _faults
 * what does not hold.
 */
using System.Collections.Concurrent;
using Lumo.App.Data;
using Lumo.Server;

namespace Lumo.Benchmarks;

/// <summary>
/// Films and publishes with the real program: once with an upload that is cut twenty times, then with programs that are
/// killed between the shutter and the post.
/// </summary>
sealed class PublishRun : ITimedRun
{
    const int Cuts = 20, MostStarts = 3, Second = 1000;
    const string Uploads = "/stream/lumo-stream-*";

    /// <summary>
    /// Ends with a line break, so that further steps can be put right behind it.
    /// </summary>
    const string Film = """
        patience 90
        wait MainPanel
        wait gone charLoadingIcon
        wait 2
        tap makePhotoButton
        wait ProduceSinglePanel
        tap doProduceButton
        wait pauseButton
        wait 3
        tap pauseButton
        wait ProducePreviewPanel
        tap nextButton
        wait ProducePublishPanel

        """;

    const string Publish = "tap publishButton\nwait ProduceSinglePanel\nwait 1\n";
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(4);

    /// <summary>
    /// Filled as the backend gets requests, while the run's own thread searches it.
    /// </summary>
    readonly ConcurrentQueue<SeenRequest> _seen = [];
    RealPrograms _programs;
    int _faults;

    public string Name => "publish";

    public string About =>
        "a film whose upload is cut 20 times, programs killed at eleven moments until it is posted, and an account signed in "
        + "elsewhere meanwhile; takes numbers: 0 for the cuts, 1 to 11 for the moments, 12 for the account";

    /// <summary>In their order. Each is looked for until it has come.</summary>
    IReadOnlyList<(string Name, Func<string, bool> Reached)> Moments =>
    [
        ("filming", data => Any(data, "films", "*.pictures.mp4", 200_000)),
        ("filming for a while", data => Any(data, "films", "*.pictures.mp4", 350_000)),
        ("joining picture and sound", data => Any(data, "films", "*.joined.mp4", 0)),
        ("keeping the film", data => Any(data, "draftContent", "*.mp4", 1)),
        ("asking for leave to store", _ => Asked("/oss/token")),
        ("storing the cover", _ => Stored(1)),
        ("sending the film", _ => Sending()),
        ("storing the film", _ => Stored(2)),
        ("having it prepared", _ => Asked("/transcode")),
        ("waiting for that", _ => _seen.Count(request => request.Path.StartsWith("/transcode")) > 1),
        ("posting", _ => Asked("/stream/send")),
    ];

    public bool Run(string[] arguments)
    {
        // The field serves the helpers; the local disposes of the backend when the run is over.
        using var programs = _programs = new();
        programs.Server.Switches.Requested += _seen.Enqueue;
        // 0 counts only as the first argument, while the other numbers may stand anywhere.
        if (arguments is [] or ["0", ..]) CutUploads();
        // Index counts from 0 and the arguments from 1, so "3" picks the entry at index 2, joining
        // picture and sound. The same number then chooses the account in Kill.
        foreach (var (index, moment) in Moments.Index().Where(moment => arguments is [] || arguments.Contains($"{moment.Index + 1}")))
            Kill(index + 1, moment.Name, moment.Reached);
        if (arguments is [] || arguments.Contains($"{Moments.Count + 1}")) SignInElsewhere();
        return Bench.Report("faults", _faults, "", limit: 0);
    }

    /// <summary>
    /// A file that vanishes between the listing and the look at its length does not count.
    /// </summary>
    static bool Any(string data, string folder, string pattern, long size) =>
        Directory.Exists(Path.Combine(data, folder))
        && Directory.GetFiles(Path.Combine(data, folder), pattern).Any(file => new FileInfo(file) is { Exists: true } found && found.Length >= size);

    bool Asked(string path) => _seen.Any(request => request.Path.StartsWith(path));

    bool Sending() =>
        _seen.Any(request => request.Method is "PUT" or "POST" && request.Path.StartsWith(Uploads.TrimEnd('*')));

    /// <summary>
    /// Counts requests, not finished files. The cover goes first, so the second one is the film.
    /// </summary>
    bool Stored(int files) => _seen.Count(request => request.Method is "PUT" or "POST" && request.Path.Contains("lumo-")) >= files;

    void CutUploads()
    {
        var (data, user) = _programs.SignIn(0);
        // Each tap on publish is reckoned to use up StoredObject.Tries requests before the message
        // appears. If that were 3, 60 requests would be dropped over 20 taps, and the tap in
        // Publish would get through.
        _programs.Server.Switches.Add(new(Uploads, Outcome.Drop) { Times = Cuts * StoredObject.Tries });
        var tries = string.Concat(Enumerable.Repeat(
            "tap publishButton\nwait PopupDialogMessageBox\ntap PopupDialogMessageBox/button1\n", Cuts));
        var program = _programs.Start(data, Film + tries + Publish);
        // Has to be read before the program ends: once the film is posted, no draft is expected to
        // be left.
        var film = Take(data, program);
        End(program);
        var (posts, drafts) = State(data, user);
        Expect(posts.Count == 1 && drafts.Count == 0, $"after {Cuts} cuts: {posts.Count} posts, {drafts.Count} drafts");
        // The count is asked again so that posts[0] is there to be read; a missing post thus makes
        // two faults.
        Expect(posts.Count == 1 && Pictures(film) == Pictures(Download(posts[0])), "the published film is another one");
    }

    /// <summary>
    /// The name decides about the hold: uploads are held back only for a moment that starts with
    /// "sending", so renaming that entry changes the case.
    /// </summary>
    void Kill(int number, string moment, Func<string, bool> reached)
    {
        var (data, user) = _programs.SignIn(number);
        // Requests of earlier cases would make the moment seem reached at once.
        _seen.Clear();

        // The backend takes the film only when the program is gone.
        var hold = moment.StartsWith("sending") ? _programs.Server.Switches.Add(new(Uploads, Outcome.Hold)) : null;
        using var program = _programs.Start(data, Film + Publish);
        // The wait also ends when the program has exited, so a true answer alone does not mean
        // that the moment came.
        var came = SpinWait.SpinUntil(() => program.HasExited || reached(data), Patience);
        // Asked before the kill, after which it would be true in any case.
        var late = program.HasExited;
        program.Kill();
        hold?.Dispose();
        Expect(came && !late, $"\"{moment}\" never came: {program.LastWord}");

        // The next start puts in order what the last one has left. One that is too short for it leaves it to the next.
        var starts = 0;
        // Ends as soon as a post or a draft is found. With neither, starts goes 1, 2, 3, and the
        // loop gives up after the third program.
        do End(_programs.Start(data, "patience 90\nwait MainPanel\nwait 12\n"));
        while (State(data, user) is ([], []) && ++starts < MostStarts);
        ExpectOne(data, user, $"killed while {moment}");
    }

    /// <summary>The film is on its way when the account is signed in on another device.</summary>
    void SignInElsewhere()
    {
        var number = Moments.Count + 1;
        var (data, user) = _programs.SignIn(number);
        _seen.Clear();
        var hold = _programs.Server.Switches.Add(new(Uploads, Outcome.Hold));
        var program = _programs.Start(data, Film + "tap publishButton\nwait PopupDialogMessageBox\nwait 0.5\n"
            + "tap PopupDialogMessageBox/button1\nwait LoginStartPanel\nwait 3\n");
        // The answer is dropped: if the program gives up before this, End finds out by its exit
        // code.
        SpinWait.SpinUntil(() => program.HasExited || Sending(), Patience);
        // The number leads to the same phone as in SignIn above, and so to the same account.
        _programs.Server.Switches.SignIn(RealPrograms.PhoneOf(number));
        // The upload stays held for three more seconds, so that the other sign-in comes well
        // before the film can arrive.
        Thread.Sleep(3 * Second);
        hold.Dispose();
        End(program);
        ExpectOne(data, user, "signed in elsewhere");
    }

    void ExpectOne(string data, long user, string what)
    {
        var (posts, drafts) = State(data, user);
        // A film that is posted and still a draft has the same name in both lists and is one work.
        // As the union also merges posts of the same name, their number is checked apart.
        var works = posts.Select(address => Path.GetFileName(address)).Union(drafts).Count();
        Console.WriteLine($"{what}: {posts.Count} posts, {drafts.Count} drafts");
        Expect(works == 1 && posts.Count <= 1, $"{what}: {works} works");
    }

    /// <summary>Waits for the film among the drafts, and answers what it holds.</summary>
    static byte[] Take(string data, RealProgram program)
    {
        string[] found = [];
        var drafts = Path.Combine(data, "draftContent");
        SpinWait.SpinUntil(() => program.HasExited || (found = Directory.GetFiles(drafts, "*.mp4")).Length > 0, Patience);
        // The file is listed as soon as it exists, which may be before its last byte is written.
        Thread.Sleep(Second);
        return found.Length == 0 ? [] : File.ReadAllBytes(found[0]);
    }

    /// <summary>A mark of all pictures and sounds as they are stored; the backend gives films a new wrapping.</summary>
    string Pictures(byte[] film)
    {
        var file = _programs.Temp["film.mp4"];
        File.WriteAllBytes(file, film);
        // Copies the packets without decoding them and hashes those, so another container leaves
        // the mark as it is, while other pictures or sounds change it.
        using var tool = new MediaTool("ffmpeg", ["-i", file, "-map", "0", "-c", "copy", "-f", "md5", "-"]);
        using var mark = new StreamReader(tool.Output);
        return mark.ReadToEnd();
    }

    byte[] Download(string address)
    {
        var film = new Uri(address);
        using var client = new HttpClient();
        // Goes to the backend of this run, whatever host the address names; that name is passed on
        // in the Host header.
        using var request = new HttpRequestMessage(HttpMethod.Get, $"http://{_programs.Server.Endpoints.Http}{film.PathAndQuery}");
        request.Headers.Host = film.Host;
        using var reply = client.Send(request);
        using var bytes = new MemoryStream();
        reply.Content.ReadAsStream().CopyTo(bytes);
        return bytes.ToArray();
    }

    /// <summary>The addresses of what is published, and the names of the drafts.</summary>
    (List<string> Posts, List<string> Drafts) State(string data, long user)
    {
        var posts = _programs.Server.Backend.Db.Read(sql => sql.Rows(
            "SELECT stream FROM post WHERE account = ?1", row => row.GetString(0), user));
        // Opens the program's data folder in this process; the callers have ended the program
        // before. The names are copied into a list before the engine is disposed of.
        using var engine = new Bench(Output.None, options => options.Data = data);
        DraftDataManager.Instance.Init(user);
        return ([.. posts], [.. DraftDataManager.Instance.DraftDict.Keys]);
    }

    void End(RealProgram program)
    {
        // Takes over the program and disposes of it. LastWord is read only after End has waited.
        using (program) Expect(program.End(), $"the program has not played its script: {program.LastWord}");
    }

    /// <summary>
    /// Counts and goes on instead of throwing, so that the cases after a fault still run.
    /// </summary>
    void Expect(bool holds, string otherwise)
    {
        if (holds) return;
        _faults++;
        Console.WriteLine(otherwise);
    }
}
