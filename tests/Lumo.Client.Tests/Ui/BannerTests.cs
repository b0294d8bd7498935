/*
 * Checks the banner queue: stacking, countdowns, swipes, invitations, pictures and downloads that
 * end in an invitation being accepted. Records built by the helpers log each callback into one
 * shared list, so a test can compare which callbacks ran and in what order. The queue is read as a
 * line of titles, newest first. Most outcomes need time to pass before they are checked, since
 * banners leave and count down over frames.
 */
using Lumo.App.Tool;
using Lumo.App.UI;

namespace Lumo.Client.Tests;

public class BannerTests : DialogTest
{
    readonly List<string> _calls = [];

    static UINotificationManager Banners => UINotificationManager.Instance;

    static string Queue => string.Join(' ', Banners.Queue.Select(data => data.title));

    /// <summary>
    /// Four records are queued but three banners exist, so Ada has no object yet. Ben waits at the
    /// back with alpha 0 until he moves up.
    /// </summary>
    [Fact]
    public void Three_banners_stack_and_only_the_top_one_counts_down()
    {
        foreach (var name in new[] { "Ada", "Ben", "Cy", "Mira" }) Banners.CreateNotification(Record(name, 2));
        Look("banner-stack");
        var shown = new List<UINotificationBase>();
        SceneObject.Find("UINotificationRoot")!.AllInChildren(shown);
        Assert.Equal(
            [("Ben", 0f), ("Cy", 0.8f), ("Mira", 1f)],
            shown.Select(banner => (banner.title.Text, banner.Get<UiGroup>()!.Alpha)));
        // The middle banner hangs lower by 24 plus 8 percent of its height: 40 for a height of
        // 200.
        Assert.Equal(-24 - 0.08 * shown[1].Rect.Area.Height, shown[1].Rect.AnchoredPosition.Y, 0.01);
        Until(() => AllocatedOver(5) == 0);

        Advance(2);
        // All four had 2 seconds, but only Mira's ran out because she was on top. The others start
        // counting when they get there.
        Assert.Equal("Cy Ben Ada", Queue);
        Play("tap text Cy");
        Advance(0.3);
        Assert.Equal("Ben Ada", Queue);
        Assert.Equal(["ignore Mira", "agree Cy"], _calls);
    }

    /// <summary>
    /// A slow swipe of 100 is too short and one of 170 is enough. A fling lowers the distance
    /// needed: 100 dismisses, 40 does not.
    /// </summary>
    [Theory]
    [InlineData("by 0 40 in 0.03 fling", false)]
    [InlineData("by 0 100 in 0.6", false)]
    [InlineData("by 0 100 in 0.07 fling", true)]
    [InlineData("by 0 170 in 1", true)]
    public void A_long_or_quick_swipe_dismisses(string swipe, bool dismissed)
    {
        // A countdown of -1 does not run out, so an ignore call here can only come from the swipe.
        Banners.CreateNotification(Record("Ada", -1));
        Play("drag UINotificationSingle " + swipe);
        Advance(0.4);
        Assert.Equal(dismissed ? ["ignore Ada"] : [], _calls);
        // A swipe that does not dismiss must let the banner return to its resting place.
        if (!dismissed) Assert.Equal(Vector2.Zero, Shown<UINotificationSingle>()!.Rect.AnchoredPosition);
    }

    [Fact]
    public void Invitations_time_out_on_any_layer_and_are_removed_silently()
    {
        Banners.CreateNotification2Button(Record("Ada", 1));
        Banners.CreateNotification(Record("Ben", -1));
        // Ada's invitation runs out although Ben was added after it, because two-button banners do
        // not wait for the plain layer.
        Advance(1.4);
        Assert.Equal("Ben", Queue);

        Banners.CreateNotification2Button(Record("Cy", 9));
        Banners.CreateFreedomShootNotification2Button(Record("Mira", 9));
        Advance(3);
        Look("banner-invite");
        Answer("refuseButton");
        Frames(2);
        Banners.RemoveAllInvites();
        // Waits beyond the 9 seconds of Cy's record. No call for Cy may appear, neither from the
        // removal nor from a late timeout, while the refusal of Mira gives both refuse and ignore.
        Advance(10);
        Assert.Equal("Ben", Queue);
        Assert.Equal(["ignore Ada", "refuse Mira", "ignore Mira"], _calls);
    }

    [Fact]
    public void A_banner_waits_for_its_picture_and_keeps_it_when_the_stack_changes()
    {
        var png = Texture.FromPixels(8, 8, new byte[8 * 8 * 4]).ToPng();
        var ada = Record("Ada", 9);
        ada.picture = HostPicture("ada.png", png);
        Banners.CreateNotification(ada);
        var banner = Shown<UINotificationSingle>()!;
        // The record is not assigned to the banner until its picture has loaded.
        Assert.Null(banner.NotiData);
        Until(() => banner.NotiData == ada);
        var texture = banner.picture.Texture!;

        Banners.CreateNotification(Record("Ben", 1));
        // The same banner object now shows Ben, who has no picture. When his second is over it
        // shows Ada again and must reuse her texture, not load another.
        Assert.Same(UIDefaultResources.Instance.defaultProfileHead, banner.picture.Texture);
        Advance(1.5);
        Assert.Same(texture, banner.picture.Texture);

        Banners.RemoveNotification(ada);
        Advance(1);
        // The texture lives as long as its record is queued and is destroyed after the removal.
        Assert.False(texture.Alive);
    }

    [Fact]
    public void Actions_may_throw_or_change_the_queue()
    {
        var ada = Record("Ada", 9);
        // Accepting queues a new banner and then throws. The fault must be logged, and Ada must
        // still leave the queue.
        ada.agreeCallback = () =>
        {
            Banners.CreateNotification2Button(Record("Ben", 9));
            throw new InvalidOperationException("accepting");
        };
        ada.ignoreCallback = () => Banners.CreateNotification(Record("Cy", -1));
        Banners.CreateNotification2Button(ada);
        Play("tap acceptButton");
        // Removes a record that has just been answered. Its ignore callback must still run once,
        // which shows as a single Cy in the queue.
        Banners.RemoveNotification(ada);
        ExpectLogged("accepting");
        Play("wait text Cy\nwait gone text Ada");
        Assert.Equal("Cy Ben", Queue);
        Assert.Empty(_calls);
    }

    [Theory]
    [InlineData(SceneDownloadResult.success, null, "accept", false)]
    [InlineData(SceneDownloadResult.failed, null, "toast", false)]
    [InlineData(SceneDownloadResult.success, "button3", "save accept", false)]
    [InlineData(SceneDownloadResult.cancel, "button2", "undo toast", false)]
    [InlineData(SceneDownloadResult.success, "button1", "", false)]
    [InlineData(SceneDownloadResult.failed, "button1", "", true)]
    public void The_end_of_a_download_accepts_or_says_why_not(
        SceneDownloadResult result, string? answer, string calls, bool stays)
    {
        // A row with an answer stands for an invitation with edits, which asks before accepting.
        // Button 3 saves and accepts, button 2 undoes, and button 1 stays. After button 1 a failed
        // download remains queued, while a successful one leaves.
        var invitation = Invite("garden", edits: answer != null);
        Frames(2);
        invitation.Report("garden", 0.6f);
        // Progress for another asset must be ignored, so the bar stays at 0.6 and does not go to
        // 0.9.
        invitation.Report("other", 0.9f);
        Look("banner-download");
        Assert.Equal(0.6f, Shown<UINotificationDownload>()!.progress.FillAmount);

        // A second banner object now shows the record; it must still be answered once.
        Banners.CreateNotification(Record("Ada", -1));
        invitation.End(result);
        if (answer != null) Answer(answer);
        Advance(0.3);
        if (Shown<Messagebox>()) _calls.Add("toast");
        Assert.Equal((calls, stays ? "Ada garden" : "Ada"), (string.Join(' ', _calls), Queue));
    }

    [Fact]
    public void A_download_that_ends_before_its_banner_shows_is_accepted()
    {
        // No frame runs between the request for the banner and the end of the download, so the
        // result must not depend on a visible banner.
        Invite("garden").End(SceneDownloadResult.success);
        Advance(0.4);
        Assert.Equal(("accept", ""), (Assert.Single(_calls), Queue));
    }

    [Fact]
    public void A_replaced_swiped_or_removed_download_is_cancelled_and_never_accepted()
    {
        var replaced = Invite("garden");
        Frames(2);
        // A second download takes the place of the first and thereby cancels it. The swipe and
        // RemoveAllInvites end the other two.
        var swiped = Invite("beach");
        Play("drag UINotificationDownload by 0 170");
        var removed = Invite("roof");
        Frames(2);
        Banners.RemoveAllInvites();

        // Reports success after each cancellation. No accept may follow, so the listeners must no
        // longer act on these invitations.
        foreach (var invitation in new[] { replaced, swiped, removed }) invitation.End(SceneDownloadResult.success);
        Advance(0.3);
        Assert.Equal(["cancel garden", "cancel beach", "cancel roof"], _calls);
        Assert.Equal("", Queue);
    }

    UINotificationData Record(string name, float seconds) => new()
    {
        title = name,
        content = "invites you to the rooftop garden",
        isAvatar = true,
        countdown = seconds,
        agreeCallback = () => _calls.Add("agree " + name),
        disagreeCallback = () => _calls.Add("refuse " + name),
        ignoreCallback = () => _calls.Add("ignore " + name)
    };

    Invitation Invite(string map, bool edits = false)
    {
        var invitation = new Invitation(map, edits, _calls);
        Banners.CreateNotificationDownload(
            new() { title = map, content = "Getting the map ready", data = invitation }).Forget();
        // Raised after the banner has been requested, because an event without subscribers is
        // simply lost.
        invitation.Start();
        return invitation;
    }

    sealed class Invitation(string map, bool edits, List<string> calls) : IMapInvitation
    {
        public event Action<string>? onStartDownloadScene;
        public event Action<string, float>? onDownloadingScene;
        public event Action<string, SceneDownloadResult>? onEndDownloadScene;

        public string AssetName => map;
        public string MapName => map;
        public bool ConfigChanged => edits;

        public void Start() => onStartDownloadScene?.Invoke(map);
        public void Report(string asset, float progress) => onDownloadingScene?.Invoke(asset, progress);
        public void End(SceneDownloadResult result) => onEndDownloadScene?.Invoke(map, result);
        public Task CancelDownloadScene() => Called("cancel " + map);
        public Task<bool> SaveSelf() => Called("save");
        public Task Undo() => Called("undo");
        public Task AcceptInvite() => Called("accept");

        /// <summary>
        /// Records the call and returns a finished task, so the code under test continues without
        /// waiting for another frame. The result is true, so saving counts as successful.
        /// </summary>
        Task<bool> Called(string call)
        {
            calls.Add(call);
            return Task.FromResult(true);
        }
    }
}
