/*
 * Drives the app by taps and keys and checks that its pickers for backgrounds, shots, effects,
 * motions and music mark what is really in use. A test picks things with Choose, then leaves,
 * clears or changes something, and calls Compare with the number of marks it expects. Compare
 * opens the pickers tab by tab and holds the marked cells against There, which reads the music,
 * the current motion and the loaded bundles instead of asking the pickers. The state lies in the
 * app's singletons, so the steps of a test build on each other and cannot be reordered.
 */
using Lumo.App;
using Lumo.App.CreatePanel;
using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.Client.Tests;

/// <summary>
/// What the pickers mark is what is there, however somebody has left them and come back. What is there is told by the
/// assets that are loaded, and by the music that plays.
/// </summary>
public class MarkTests : AppTest
{
    const long Mika = 1003;

    /// <summary>With what the names of their assets begin.</summary>
    static readonly string[] Motions = ["act", "dance", "sport", "pose"];

    static readonly string[] Pickers = ["backgroundButton", "cameraButton", "effectButton", "actionButton", "musicButton"];

    public MarkTests()
    {
        var me = HaveSignedIn();
        // The friendship is written before the app starts, because With_friends needs somebody in
        // the list to invite.
        Server.Backend.Db.Write(sql => Server.Backend.Friendships.Begin(sql, Mika, me));
        Settings.Set("region", "oversea");
        StartApp();
        Server.Switches.Do("residents", "full");
        Reach(ScreenName.MainPanel);
    }

    static PickerSheet Sheet => SceneObject.First<PickerSheet>()!;

    static LumoCharaCon Own => CharacterManager.Instance.GetController()!;

    [Fact]
    public void Alone()
    {
        Play("tap makePhotoButton\nwait ProduceSinglePanel");
        ChooseAll();
        // Eight choices leave six marks: a later background or shot takes the place of the earlier
        // one, while the two effect tabs keep one each, beside the motion and the music.
        Compare(6, Pickers);
        Choose("effectButton", tab: 1, cell: "post_dream_filtereffect");
        Choose("effectButton", tab: 4, cell: "stk_star");
        Choose("effectButton", tab: 4, cell: "stk_heart");
        // The new post effect replaces fx_hearts in tab 1, and the stickers bring a mark to tab 4.
        // Both stickers are there, but a tab counts for one mark at most, so 6 + 1 = 7.
        Compare(7, Pickers);

        Play("tap cameraButton\ntap sightButton\nwait SightPopupPanel\nwait 0.5\nkey back\nwait gone SightPopupPanel\nwait 0.5");
        Close();

        // The shot rests while one walks.
        Play("tap actionButton\ntap movementButton\nwait MovementPopupPanel\nwait 0.5\nkey back\nwait gone MovementPopupPanel\nwait 0.5");
        Close();
        Compare(7, Pickers);

        Play("tap facecatchButton\ntap bigHeadButton\nwait 1.5\ntap bigHeadButton\nwait 1.5\ntap facecatchButton\nwait 1");
        Compare(7, Pickers);

        // A photo has no music.
        Play("tap photoButton\ntap doProduceButton\nwait ProducePublishPanel\nkey back\nwait ProduceSinglePanel\nwait 0.5");
        Play("tap shortvideoButton\nwait 0.5");
        Compare(6, Pickers);

        StickersControl.Instance.ClearAll();
        Choose("effectButton", tab: 1, cell: "");
        Choose("effectButton", tab: 2, cell: "");
        Choose("cameraButton", tab: 2, cell: "");
        // Stickers, effect, filter and shot are gone: 6 - 4 = 2, the background and the motion.
        Compare(2, Pickers);

        Play("tap ProduceSinglePanel/exitButton\nwait MainPanel\nwait 1\ntap makePhotoButton\nwait ProduceSinglePanel");
        Compare(0, Pickers);
    }

    [Fact]
    public void With_friends()
    {
        Play("tap makePhotoButton\nwait ProduceSinglePanel");
        ChooseAll();
        Play("tap settingButton\ntap inviteFriendsButton\nwait FriendsCell\ntap FriendsCell/inviteButton");
        Until(() => RoomManager.Instance.RoomPlayerLoader.Players.Count == 2);
        Play("tap FreedomShootInviteFriendsPanel/exitButton\nwait FreedomShootInviteChooseLocalPanel\nwait 1");
        Compare(2, Pickers);
        ChooseAll();
        Compare(6, Pickers);
    }

    [Fact]
    public void In_a_world()
    {
        // These steps run twice, so that the second Compare looks at a panel that was closed and
        // opened anew.
        const string toShoot = "tap professionalButton\nwait WorldProfessionalPanel\nwait 0.5";
        string[] pickers = ["shotButton", "effectButton", "MusicButton"];
        Play($"tap worldButton\nwait WorldMainPanel\nwait 1\n{toShoot}");
        Choose("shotButton", tab: 1, cell: "shot_half");
        Choose("effectButton", tab: 1, cell: "fx_snow");
        Choose("effectButton", tab: 2, cell: "lut_fresh");
        Compare(3, pickers);
        Play($"tap WorldProfessionalPanel/exitButton\nwait gone WorldProfessionalPanel\nwait 0.5\n{toShoot}");
        Compare(0, pickers);
        Play("tap WorldProfessionalPanel/exitButton\nwait gone WorldProfessionalPanel\nwait 0.5");

        // Whoever walks off does nothing any more.
        Play("tap behaviorButton\nwait cell1\nwait 0.5\ntap cell1");
        Until(() => Marked().Count == 1 && !Own.animationController!.IsDefaultAnimation);
        Play("key w for 0.5\nwait 1");
        Until(() => Own.animationController!.IsDefaultAnimation);
        Assert.Empty(Marked());
    }

    void ChooseAll()
    {
        Choose("backgroundButton", tab: 1, cell: "stage_classroom");
        Choose("backgroundButton", tab: 2, cell: "bg_mint_dots");
        Choose("cameraButton", tab: 1, cell: "shot_half");
        Choose("cameraButton", tab: 2, cell: "shot_orbit");
        Choose("effectButton", tab: 2, cell: "lut_fresh");
        Choose("effectButton", tab: 1, cell: "fx_hearts");
        Choose("actionButton", tab: 1, cell: "act_bow");
        Choose("musicButton", tab: 1, cell: "paper_boat");
    }

    void Choose(string button, int tab, string cell)
    {
        Show(button, tab);
        // An empty cell name picks the entry without an asset, which takes the present choice
        // away. A name that is not in the tab ends the test here, as nothing is found.
        var wanted = Cells().Find(shown => cell == "" ? shown.data.assetName == "" : shown.data.assetName.Contains(cell))!;
        // Kept apart from the cell, because the cell may be destroyed before the wait below has
        // ended.
        var asset = wanted.data;
        wanted.OnPointerDown(new());
        wanted.OnPointerClick(new());
        // Among friends the picker closes at once, and may be gone before a place has loaded.
        Until(() => wanted ? IsMarked(wanted) : OnStage.Has(asset.loadingType, asset.assetName));
        Play("wait gone DialogLoading");
        // Music has to be confirmed with a button of its own before the list goes.
        if (wanted is MusicCell and not MatchMusicCell) Play("tap useButton\nwait gone list_Panel");
        else Close();
    }

    /// <summary>Some close by themselves once something is chosen.</summary>
    void Close()
    {
        Play("wait 0.7");
        if (SceneObject.First<PickerSheet>()) Play("tap backButton\nwait gone list_Panel");
    }

    void Show(string button, int tab)
    {
        // An open picker is used as it is, whichever button is asked for. So the one before must
        // be closed first, or the tabs of the wrong picker are shown.
        if (SceneObject.First<PickerSheet>() == null) Play($"tap {button}\nwait toggle");
        Play($"tap toggle[{tab}]\nwait 0.6");
        // The list can be missing while the tab changes. That counts as still loading.
        Until(() => Sheet.list.InChildren<UIScrollView>().OrNull() is { loading: false });
        Play("wait 0.2");
    }

    /// <summary>Looks at each tab of each picker.</summary>
    /// <param name="there">So many kinds of things are there.</param>
    void Compare(int there, string[] pickers)
    {
        List<string> found = [];
        foreach (var picker in pickers)
        {
            Show(picker, tab: 1);
            // Tabs count from 1, as the toggles do. Their number is known only once the picker is
            // open, hence the Show before the loop.
            for (var tab = 1; tab <= Sheet.tabs.Get<UIScrollView>()!.dataList.Count; tab++)
            {
                Show(picker, tab);
                var (cells, marked) = (Cells().ConvertAll(cell => cell.data.assetName), Marked());
                // Cells may carry just a part of the name of a bundle, clip or motion, so it is
                // enough that the name contains the address.
                var real = cells.FindAll(address => address != "" && There().Any(name => name.Contains(address)));
                // The empty entry should be marked only if nothing of the tab's kind is there.
                // With shot_orbit from tab 2 in use, a tab that lists shot_half but not shot_orbit
                // should mark nothing at all, since something beginning with "shot_" is there.
                var right = real.Count > 0 || cells.Exists(IsOfKindThere) ? real : cells.FindAll(address => address == "");
                // Several things of a tab can be there at once, such as two stickers. Then one
                // mark is enough, but it has to be on one of them.
                Assert.True(marked.Count == Math.Min(1, right.Count) && marked.TrueForAll(right.Contains),
                    $"{picker}, tab {tab}: marked are {string.Join(' ', marked)}, there are {string.Join(' ', right)} of {string.Join(' ', There())}");
                found.AddRange(marked.Where(address => address != ""));
            }

            Close();
        }

        // The sum guards against a run in which everything has quietly been unloaded: each tab
        // would then agree with There, but the number would be too low.
        Assert.True(found.Count == there, string.Join(' ', found));
    }

    static IEnumerable<string> There()
    {
        var music = ProduceAudioManager.Instance;
        foreach (var source in new[] { music.m_PreviewAudio, music.m_CoderAudio })
        {
            if (source.Clip.OrNull() is { } clip) yield return clip.Name;
        }

        // Friends move, too. A clip is named after its motion.
        if (Own.animationController!.CurrentMotion.OrNull() is { } motion) yield return motion.Name;
        foreach (var (bundle, references) in AssetManager.Instance.loadedBundleRefernceTable)
        {
            // A bundle counts while something refers to it. Those of motions are left out, as a
            // friend's motion is loaded too and would pass for the own one.
            if (references.Count > 0 && !Motions.Contains(bundle.name.Split('_')[0])) yield return bundle.name;
        }
    }

    /// <summary>The names of assets begin with their kind.</summary>
    static bool IsOfKindThere(string address) =>
        address != "" && There().Any(name => name.StartsWith(address.Split('_')[0] + "_"));

    static List<CreateCommonSmallCell> Cells() =>
        [.. FieldBinder.All<CreateCommonSmallCell>(Sheet.list).Where(cell => cell.Object.ActiveInScene)];

    static List<string> Marked() => Cells().FindAll(IsMarked).ConvertAll(cell => cell.data.assetName);

    /// <summary>
    /// A cell of music has no selected icon to go by; its stop icon tells that it was chosen.
    /// </summary>
    static bool IsMarked(CreateCommonSmallCell cell) =>
        cell is MusicCell music ? music.stop_Icon.Object.Active : cell.selectedIcon.Object.Active;
}
