using Lumo.Testing;

namespace Lumo.Benchmarks;

/// <summary>
/// The leader of a team takes two others along, who are in the middle of something. Each time all arrive and see the same,
/// or read why not; they get home, and find it as it was.
/// </summary>
sealed class AlongRun : ITimedRun
{
    const string Gather = """
        123 home
        123 remember
        -
        """;

    const string ToStrangers = """
        1 tap noticeButton
        1 tap officalButton
        1 wait NoticeOfficialCell
        1 tap text "Shoot with new people: click here, and we find them for you."
        1 wait ProduceMainPanel
        """;

    const string LookForOthers = """
        1 tap multipleProduceButton
        1 wait MatchingPanel
        """;

    const string MeetInSearch = """
        23 come MatchingPanel
        123 wait text "3 / 4"
        123 wait 1
        123 picture there
        -
        """;

    const string MeetInRoom = """
        123 come FreedomShootInviteChooseLocalPanel
        123 together 3
        123 wait 1
        123 picture there
        -
        """;

    /// <summary>Where the others are. Who films or writes has one more draft afterwards.</summary>
    static readonly Place[] Places =
    [
        new("home", ""),
        new("feed", """
            23 tap tabbedNavigator/square
            23 wait 2
            """),
        new("editor", """
            23 tap playerRoleButton
            23 tap clothesButton
            23 tap bottom
            23 wait StringPropertyChangeCell[3]
            23 tap StringPropertyChangeCell[3]
            23 wait 2
            """, Kept: "23 told changes"),
        new("payment", """
            23 tap tabbedNavigator/shop
            23 tap diamond
            23 wait DepositPanel
            23 tap DiamondCard[2]
            23 wait DepositDialog
            """),
        new("studio", """
            23 tap makePhotoButton
            23 wait ProduceSinglePanel
            23 tap photoButton
            23 wait 1
            23 tap doProduceButton
            23 wait ProducePublishPanel
            23 tap messageInput
            23 type Good evening
            """, Kept: "23 drafted evening", Drafts: 1),
        new("filming", """
            23 tap makePhotoButton
            23 wait ProduceSinglePanel
            23 tap shortvideoButton
            23 wait 1
            -
            23 tap doProduceButton
            23 wait pauseButton
            """, Drafts: 1),
        new("walking", "23 plaza", Meanwhile: """
            2 key w for 12
            3 key d for 12
            """),
        new("seated", """
            23 plaza
            2 walk bench_sea
            2 wait 1
            2 use bench_sea 1
            2 at bench_sea
            """),
        new("riding", """
            23 plaza
            2 walk cable
            2 car
            2 use cable
            2 at cable
            2 wait 6
            """),
        new("hand", """
            23 plaza
            2 key s for 0.7
            -
            2 offer P3 "Hold hands"
            -
            3 use P2
            3 wait 3
            """),
        new("elsewhere", """
            23 plaza
            23 walk to_harbour
            23 wait WorldElementPortalPopup
            23 tap EnterButton
            23 wait 5
            23 true
            """),
        new("shooting", """
            2 tap makePhotoButton
            2 wait ProduceSinglePanel
            2 tap settingButton
            2 tap inviteFriendsButton
            2 wait FriendsCell[2]
            2 wait 1
            2 tap FriendsCell[2]/inviteButton
            3 wait UINotificationRoot/acceptButton
            3 tap UINotificationRoot/acceptButton
            3 come FreedomShootInviteChooseLocalPanel
            2 wait HeadBG[2]
            2 tap FreedomShootInviteFriendsPanel/exitButton
            23 together 2
            """, Stays: true),
    ];

    /// <summary>How the leader sets off, and what becomes of those who can come along.</summary>
    static readonly Call[] Calls =
    [
        new("strangers", LookForOthers, $"""
            {MeetInSearch}
            23 tap MatchingPanel/exitButton
            23 wait MainPanel
            """, ToStrangers),
        new("friends", "1 tap makePhotoButton", MeetInRoom),
        new("world", """
            1 tap worldButton
            1 wait WorldMainPanel
            1 wait 4
            """, ""),
        new("leaves", LookForOthers, $"""
            {MeetInSearch}
            1 tap MatchingPanel/exitButton
            23 wait MainPanel
            23 told P1
            """, ToStrangers),
        new("lost", "1 tap makePhotoButton", $"""
            {MeetInRoom}
            ! drop-rooms P1
            123 told
            """),
    ];

    public string Name => "along";

    public string About => "the leader of a team takes along who is busy, in three programs; takes names of places and of what "
        + "the leader does, and a folder for pictures";

    public bool Run(string[] arguments)
    {
        using var temp = new TempFolder();
        var pictures = arguments.FirstOrDefault(argument => argument.Contains('/')) ?? temp["pictures"];
        using var group = new Group($"{MeetInSearch}\n{Gather}", pictures);
        var teams = group.Server.Backend.Teams;
        foreach (var member in group.Ids.Skip(1))
        {
            teams.Invite(group.Ids[0], member, team: null);
            teams.Answer(member, group.Server.Backend.Db.Read(sql => Server.People.Teams.TeamOf(sql, group.Ids[0])), accepts: true);
        }

        foreach (var call in Calls.Where(call => IsChosen(call.Name, Calls.Select(one => one.Name))))
        {
            foreach (var place in Places.Where(place => IsChosen(place.Name, Places.Select(one => one.Name))))
            {
                var picture = $"picture {place.Name}-{call.Name}";

                // Who stays gives up a take on the way home.
                var (gaveUp, drafts) = call.Along == "" ? ("23 called", 0) : ("", place.Drafts);
                Console.WriteLine($"{place.Name}, {call.Name}");
                var stuck = group.Play($"""
                    {Gather}
                    {call.Way}
                    {place.Go}
                    -
                    {place.Meanwhile}
                    {call.SetsOff}
                    {(call.Along == "" ? "" : place.Stays ? "23 told" : $"{call.Along}\n{place.Kept}").Replace("picture there", picture)}
                    -
                    123 home
                    1 unchanged
                    {gaveUp}
                    23 unchanged {drafts}
                    """);

                // Whoever waits for them would disturb what comes next.
                if (stuck.Count > 0) group.Restart();
            }
        }

        return Bench.Report("faults", group.Faults, "", limit: 0);

        bool IsChosen(string name, IEnumerable<string> all) => arguments.Contains(name) || !all.Any(arguments.Contains);
    }

    /// <param name="Meanwhile">What goes on while the leader sets off.</param>
    /// <param name="Kept">How it shows that those who were taken along have lost nothing without a question.</param>
    /// <param name="Drafts">How many more each of them has afterwards.</param>
    /// <param name="Stays">Nobody is taken out of it, but they read why.</param>
    sealed record Place(string Name, string Go, string Meanwhile = "", string Kept = "", int Drafts = 0, bool Stays = false);

    /// <param name="Way">Of the leader, before the others are in their places.</param>
    sealed record Call(string Name, string SetsOff, string Along, string Way = "");
}
