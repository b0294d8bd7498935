/*
 * Plays three scripts in three client processes and checks in the server's database what came of
 * them. Run has two roles: the outer process holds the server and starts this assembly again, and
 * with the inside argument it becomes one client that plays one script. The processes keep step
 * through empty files in a common folder: "say" creates one and "hear" waits for one. The outer
 * process takes part in this as well, when it drops the third person's connection. The first
 * person is the leader throughout.
 */
using System.Diagnostics;
using Lumo.App;
using Lumo.Character;
using Lumo.Desktop;
using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// Three friends become a team. One of them starts the program anew, another loses the connection, and still their leader
/// takes both along into a shoot with strangers. Then one is sent away.
/// </summary>
sealed class TeamRun : ITimedRun
{
    /// <summary>
    /// ToEntrance and FirstRest are lines at which Shoot cuts the script files, so they must stand
    /// there exactly like this.
    /// </summary>
    const string InsideArgument = "inside", ToEntrance = "tap multipleProduceButton\n", FirstRest = "tap noticeButton\n";
    /// <summary>
    /// Members follow the leader after this passage. Replace changes nothing when the text is
    /// absent, so it has to match the script file to the letter.
    /// </summary>
    const string InRoom = "wait MatchChooseGloblePanel\nwait 3\n";

    /// <summary>
    /// The blank line at the end gives the text a closing line break, so that another script can be
    /// appended directly.
    /// </summary>
    const string Begins = """
        patience 240
        wait MainPanel
        wait gone charLoadingIcon

        """;

    const string Joins = Begins + """
        wait InviteDialog
        wait 1
        picture 01-asked
        tap InviteDialog/button2
        wait gone InviteDialog
        wait 3

        """;

    /// <summary>
    /// Ends without a line break, unlike Begins, because it stands on a line of its own inside the
    /// leader's script.
    /// </summary>
    const string OpenTeam = """
        tap noticeButton
        tap officalButton
        wait NoticeOfficialCell
        tap text "Team up with your friends: click here to ask them. When the leader shoots, everybody comes along."
        wait TeamInviteCell[2]
        wait 1
        """;
    /// <summary>
    /// Limits each single wait of the outer process, not the whole run.
    /// </summary>
    static readonly TimeSpan Patience = TimeSpan.FromMinutes(8);

    public string Name => "team";

    public string About => "three real programs form a team and shoot together; takes a folder for pictures";

    public bool Run(string[] arguments)
    {
        // Exactly these six arguments, in the order in which the local Play passes them, make this
        // process a client. Anything else starts the whole run.
        if (arguments is [InsideArgument, var meetings, var data, var server, var play, var folder])
        {
            PlayInside(meetings, data, server, play, folder);
            return true;
        }

        using var programs = new RealPrograms();
        (string Data, long User)[] people = [.. Enumerable.Range(1, 3).Select(number => programs.SignIn(number))];
        // Both others become friends of the leader, but not of each other. The leader invites from
        // the list of friends.
        foreach (var friend in people.Skip(1))
            programs.Server.Backend.Db.Write(sql => programs.Server.Backend.Friendships.Begin(sql, people[0].User, friend.User));
        var pictures = arguments.ElementAtOrDefault(0) ?? programs.Temp["pictures"];
        // The second program plays only Joins and then ends by itself, which is the first half of
        // its new start. The third stays and waits for word that its connection was cut.
        List<Process> running = [Play(0, LeadersScript()), Play(1, Joins), Play(2, Joins + "say 3-joined\nhear 3-cut-off\nwait 5\n" + MembersScript(3))];
        // The next program uses the same data folder, so this one must have ended.
        running[1].WaitForExit(Patience);
        // No invitation is awaited this time. The script expects the refusal that only the leader
        // can start, so the team must have outlived the new start.
        running.Add(Play(1, Begins + MembersScript(2)));
        // The connection may only be dropped once the third person has joined. That program then
        // stands still until the file below appears.
        SpinWait.SpinUntil(() => File.Exists(Meeting("3-joined")), Patience);
        programs.Server.Switches.Do("drop-socket", $"{people[2].User}");
        File.WriteAllText(Meeting("3-cut-off"), "");
        // Counts over four processes, as the second person has two. One that runs out of time
        // counts as failed, and its exit code is not asked for, which would throw while it runs.
        var failed = running.Count(program => !program.WaitForExit(Patience) || program.ExitCode != 0);
        foreach (var program in running.Where(program => !program.HasExited)) program.Kill();
        var posts = people.Sum(person => programs.Server.Backend.Db.Read(
            sql => sql.Number("SELECT COUNT(*) FROM post WHERE account = ?1", person.User)));
        // Two members should follow the leader, so 3 - 1 - 2 leaves 0. The reports are joined with
        // a single &, so that all of them are printed even when the first fails.
        var follows = programs.Server.Backend.Db.Read(sql => sql.Number("SELECT COUNT(*) FROM follow WHERE target = ?1", people[0].User));
        return Bench.Report("programs that failed", failed, "", limit: 0)
            & Bench.Report("works missing", people.Length - posts, "", limit: 0)
            & Bench.Report("who do not follow the leader after the shoot", people.Length - 1 - follows, "", limit: 0);

        string Meeting(string what) => Path.Combine(programs.Temp["meetings"], what);

        // A fresh name for each script keeps the second person's two scripts apart, while both
        // runs share one picture folder.
        Process Play(int i, string script) => Process.Start("dotnet", [
            typeof(TeamRun).Assembly.Location, Name, InsideArgument, programs.Temp["meetings"], people[i].Data,
            $"{programs.Server.Endpoints.Http}", programs.Temp.Write($"{Guid.NewGuid():N}.txt", script), Path.Combine(pictures, $"{i + 1}")
        ]);

        // Patience is short only for these few steps in the room, and then goes back to the 240 of
        // Begins.
        string FollowLeader() => $"""
            wait text "The host picks a scene"
            patience 20
            card {people[0].User}
            tap PlayerMessagePopupPanel/followButton
            picture match-3-followed
            patience 240

            """;

        // The leader starts to shoot only after both members have said that they are ready, and
        // opens the team again only when both are home. The shoot keeps its first line, since the
        // leader is back at the main panel by then.
        string LeadersScript() => $"""
            {Begins}{OpenTeam}
            picture 01-alone
            tap TeamInviteCell[1]/inviteButton
            tap TeamInviteCell[2]/inviteButton
            wait 1
            picture 02-invited
            wait slot3/teamateExist
            wait 1
            picture 03-team
            tap exitButton2
            wait gone TeamInvitePopupPanel
            tap exitButton
            wait gone NoticeOfficialPanel
            tap exitButton
            wait MainPanel
            hear 2-ready
            hear 3-ready
            {Shoot("match-first.txt", FirstRest, keep: true)}
            hear 2-home
            hear 3-home
            {OpenTeam}
            tap slot3/moreChooseButton
            wait PopupDialog2Buttons
            wait 1
            picture 21-asked
            tap PopupDialog2Buttons/button2
            wait gone slot3/teamateExist
            wait 1
            picture 22-sent-away
            hear 2-end
            hear 3-end
            """;

        // The members have already tapped multipleProduceButton and been refused, so their shoot
        // goes on behind that line.
        string MembersScript(int number) => $"""
            tap noticeButton
            tap officalButton
            wait NoticeOfficialCell
            tap text "Shoot with new people: click here, and we find them for you."
            wait ProduceMainPanel
            wait 1
            tap multipleProduceButton
            wait text "Only the team leader can start"
            picture 02-refused
            say {number}-ready
            {Shoot("match-next.txt", ToEntrance, keep: false).Replace(InRoom, InRoom + FollowLeader())}
            say {number}-home
            wait messageText
            picture 21-sent-away
            say {number}-end
            """;
    }

    /// <summary>The rest of a script from this line on, or behind it.</summary>
    static string Shoot(string script, string line, bool keep)
    {
        // Takes the first place where the line occurs. With keep the rest begins with that line,
        // without it just behind.
        var text = File.ReadAllText(Path.Combine(Repository.Root, "tests", "scripts", "together", script));
        var at = text.IndexOf(line, StringComparison.Ordinal);
        return text[(keep ? at : at + line.Length)..];
    }

    static void PlayInside(string meetings, string data, string server, string script, string pictures)
    {
        var playing = Task.CompletedTask;
        // Posted before the loop runs, so the script starts on the loop's thread once
        // DesktopRun.Run steps it. That call returns after Loop.Quit.
        Loop.Post(() => playing = Play());
        DesktopRun.Run(
            Desktop.CommandLine.Parse(
                ["--offscreen", "--window.height=900", "--language", "en", "--data", data, "--server", server]), CancellationToken.None);
        // Throws what made the script fail. Otherwise Run would answer true for a script that was
        // not played to its end.
        playing.GetAwaiter().GetResult();

        async Task Play()
        {
            Directory.CreateDirectory(meetings);
            var driver = new ScriptDriver { PictureFolder = pictures };
            driver.AddVerb("card", line => TapAvatar(long.Parse(line.Word("the person"))));
            driver.AddVerb("say", line => File.WriteAllText(Path.Combine(meetings, line.Word("what")), ""));
            driver.AddVerb("hear", line =>
            {
                // Only the existence of the file counts, so it does not matter whether "say" or
                // "hear" comes first. Null means that the wait is over, and a text says what is
                // still missing.
                var what = Path.Combine(meetings, line.Word("what"));
                return driver.Until(() => File.Exists(what) ? null : $"nobody has said {what}");
            });
            try
            {
                await driver.PlayFile(script);
            }
            finally
            {
                // Also needed after a failure, or the loop would run on and the outer process
                // would wait out its patience.
                Loop.Quit();
            }
        }
    }

    /// <summary>Where only the room is seen, not the people's names.</summary>
    static void TapAvatar(long person)
    {
        var avatar = CharacterManager.Instance.GetController(person)!;
        // Aims at seven tenths of the body's height above the node's position: 1.12 for a height
        // of 1.6.
        var chest = avatar.Node.Position + Vector3.UnitY * 0.7f * avatar.assetController!.characterBodyInfo.Height;
        Input.Tap(Camera.Main!.ToScreen(chest).AsVector2());
    }
}
