/*
 * Drives the home tab of a signed-in user in the running program: the avatar and its loading
 * states, the notice badge, panel changes and the giving up of pictures. The constructor signs in,
 * picks the region and starts the program, and xUnit builds a new instance for a test, so a test
 * body begins on the home screen. From there the tests send input through Play scripts or Input,
 * let frames pass with Until, Advance or Frames, and read the result from the live panel objects.
 * Witness is the exception, as it watches from inside the frame loop.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;
using Lumo.Character;

namespace Lumo.Client.Tests;

public class HomeTabTests : AppTest
{
    /// <summary>
    /// The sign-in and the region are stored before StartApp, because the start-up decides by them
    /// which screen comes first.
    /// </summary>
    public HomeTabTests()
    {
        HaveSignedIn();
        Settings.Set("region", "oversea");
        StartApp();
        Until(() => Panels.GetCurrentPanelName() == ScreenName.MainPanel);
    }

    /// <summary>
    /// Takes the bottom panel of the stack and not the current one, so it still finds the home tab
    /// while another panel lies over it. The cast fails if the stack begins with something other
    /// than the main panel.
    /// </summary>
    static MainPanelSelfPanel Tab => (MainPanelSelfPanel)((MainPanel)Panels.Panels[0]).selfPanel;

    static LumoCharaCon? Avatar => CharacterManager.Instance.GetController();

    [Fact]
    public void On_every_return_the_avatar_faces_the_user()
    {
        AwaitAvatar();
        Play("wait 0.5\npicture home");
        // Two ways to leave are tried: changing to another tab and back, and pushing a panel on
        // top and popping it.
        foreach (var leave in (Action[])[() => Play("tap square\ntap tabbedNavigator/home"), VisitSettings])
        {
            Play("drag 400 1200 by 200 0");
            // Proves that the drag really turned the avatar; without it the check after the return
            // would also pass for an avatar that never moved.
            Assert.True(Avatar!.Node.Forward.Z < 0.9f);
            leave();
            Advance(0.5);
            // Rounding leaves a little room: a Z of 0.9996 counts as 1, while 0.9994 becomes 0.999
            // and fails.
            Assert.Equal((true, 1), (Avatar.Object.Active, MathF.Round(Avatar.Node.Forward.Z, 3)));
        }

        Assert.Equal(30, Clock.TargetFps);
        Until(() => Prefs.Text("CAN_MATCH_TIME").StartsWith('['));
    }

    [Fact]
    public void The_avatar_appears_in_its_place_and_without_the_ring()
    {
        // Added before the wait for the avatar, so that the first frames with the avatar in view
        // are recorded too.
        var witness = new SceneObject("witness").Add<Witness>();
        AwaitAvatar();
        Advance(1);

        // The last recorded frame is the measure for the earlier ones. Indexing from the end
        // throws on an empty list, so the two checks below can't pass for want of frames.
        var settled = witness.Seen[^1].Camera;
        Assert.DoesNotContain(witness.Seen, frame => frame.Ring);
        Assert.All(witness.Seen, frame => Assert.InRange(Vector3.Distance(frame.Camera, settled), 0, 0.02f));
    }

    [Fact]
    public void A_failed_avatar_locks_the_entries_until_a_retry_succeeds()
    {
        // From its first frame on: nobody may begin on an empty stage.
        Frames();
        Assert.True(Tab.charLoadingIcon.Active);
        Assert.False(Tab.worldButton.Interactable || Tab.makePhotoButton.Interactable);
        // Removing the character while it is still loading is what makes the load fail and brings
        // up the retry button.
        CharacterManager.Instance.DestroyPlayer(DataManager.Instance.userInfo!.id);
        Play("wait charLoadErrorRetryButton\npicture home-failed");
        Assert.False(Tab.playerRoleButton.Interactable);

        Play("tap charLoadErrorRetryButton");
        AwaitAvatar();
        Assert.True(Tab.makePhotoButton.Interactable);
        Assert.False(Tab.charLoadingIcon.Active || Tab.charLoadErrorRetryButton.Object.Active);
    }

    [Fact]
    public void Badges_grow_with_their_number_and_a_resume_refreshes_once()
    {
        // The order of the rows matters: 0 only hides the badge, so its expected text and width
        // are those left behind by the row for 100.
        foreach (var (count, text, width) in
            new[] { (9, "9", 60f), (10, "10", 83), (99, "99", 83), (100, "99+", 106), (0, "99+", 106) })
        {
            CountBadge.Show(count, Tab.noticeCount, Tab.noticeCountBG);
            Assert.Equal((count > 0, text, width),
                (Tab.noticeCountBG.Object.Active, Tab.noticeCount.Text, Tab.noticeCountBG.Rect.SizeDelta.X));
        }

        // Waits for the request of the start first, so that the second one can only be counted
        // after the resume.
        Until(() => Asked("/multiplayer/open/list") == 1);
        Loop.SetPaused(true);
        Loop.SetPaused(false);
        Until(() => Asked("/multiplayer/open/list") == 2);
    }

    [Fact]
    public void A_tap_on_a_tab_while_home_comes_back_leaves_the_program_in_use()
    {
        Reach(ScreenName.MainPanel);
        foreach (var page in new[] { ScreenName.SettingPanel, ScreenName.SearchPanel })
        {
            Panels.PushPanel(page);
            Reach(page);
        }

        Input.Press(Key.Escape);
        Reach(ScreenName.SettingPanel);
        Input.Press(Key.Escape);
        Advance(0.45);
        // Makes sure that the tap below falls into the running change of panels; if the change had
        // already ended, the test would prove nothing.
        Assert.True(Panels.PanelChanging);
        Input.Tap(new(405, 75));
        Advance(1);
        Assert.False(Panels.PanelChanging);
    }

    [Fact]
    public void Pictures_that_were_given_up_for_a_shoot_are_there_again_after_it()
    {
        // Gives accounts without a cover one that another account has, so that there is a picture
        // to load and to give up.
        Server.Backend.Db.Write(sql => sql.Run(
            "UPDATE account SET cover = (SELECT cover FROM account WHERE cover <> '' LIMIT 1) WHERE cover = ''"));
        Check<UserCenterTopCell>("information", cell => cell.background);
        Check<ShopGachaEntranceCell>("shop", cell => cell.coverImage);

        // The name of T serves twice, as the cell the script waits for and as the type looked up.
        // The same picture control is kept throughout, so its texture has to come, go and come
        // back on one object. The tab is left before the memory message is sent.
        void Check<T>(string tab, Func<T, RawImageControl> pictureOf) where T : ListCell
        {
            Play($"tap tabbedNavigator/{tab}\nwait {typeof(T).Name}");
            var picture = pictureOf(Panels.currentPanel!.InChildren<T>()!);
            Until(() => picture.Texture);
            Play("tap tabbedNavigator/home");
            MessageManager.Instance.BroadcastMessage(MessageManager.MSG_REQUEST_FREE_MEMORY);
            Until(() => !picture.Texture);
            Play($"tap tabbedNavigator/{tab}");
            Until(() => picture.Texture);
        }
    }

    static void AwaitAvatar() => Until(() =>
        CameraDirector.Instance._status == CameraDirector.CameraStatus.Main && !Tab.charLoadingIcon.Active);

    static void VisitSettings()
    {
        Panels.PushPanel(ScreenName.SettingPanel);
        Reach(ScreenName.SettingPanel);
        Panels.PopPanel();
        Reach(ScreenName.MainPanel);
    }

    /// <summary>Notes every frame that is drawn with the avatar in it.</summary>
    sealed class Witness : Component
    {
        public readonly List<(Vector3 Camera, bool Ring)> Seen = [];

        protected override void OnView()
        {
            // A frame counts only once the avatar has finished loading and its cull group is
            // ready; earlier frames may rightly show the loading icon.
            if (Avatar && Avatar!.assetController!.GetFinishLoad() && Avatar.Get<CullGroup>()!.GetReady())
                Seen.Add((Root.mainCamera.Node.Position, Tab.charLoadingIcon.Active));
        }
    }
}
