/*
 * Checks that a page still shows signs of life while the server keeps its answers back. Each test
 * drives the app to a page, adds a switch that holds matching requests, and then looks at the
 * scene while no answer has come. The switches are disposable, so the span of their using decides
 * how long the answers stay away.
 */
using Lumo.App.Panel;
using Lumo.Server;

namespace Lumo.Client.Tests;

/// <summary>Whoever taps sees at once that something happens, however late the answer comes.</summary>
public class WaitingPageTests : FeedTest
{
    static readonly (string Panel, object? Data)[] Pages =
    [
        (ScreenName.BackgroundPanel, null), (ScreenName.ShotPanel, null), (ScreenName.EffectPanel, null),
        (ScreenName.MotionPanel, null), (ScreenName.MusicPanel, null), (ScreenName.ProductDetailsPanel, "1"),
        (ScreenName.ModifyNamePanel, null), (ScreenName.SearchPanel, null), (ScreenName.MissionMainPanel, null),
        (ScreenName.ExpensePanel, null), (ScreenName.RoleSuitMallPanel, null), (ScreenName.NoticeLikePanel, null),
        (ScreenName.NoticeOfficialPanel, null), (ScreenName.UserBlackListPanel, null), (ScreenName.SinglePostDisplayPanel, "1"),
    ];

    [Fact]
    public void A_page_that_has_nothing_yet_turns_something()
    {
        StartApp();
        Reach(ScreenName.MainPanel);
        Play("wait gone charLoadingIcon");
        using var held = Server.Switches.Add(new("/*", Outcome.Hold));
        foreach (var (panel, data) in Pages)
        {
            Panels.PushPanel(panel, data);
            Reach(panel);
            Advance(0.3);
            // Either sign will do: a turning child of the page or the loading dialog. The panel's
            // name is the message, so a failure tells which page stood still.
            Assert.True(Panels.currentPanel!.InChildren<LoadingRotate>() || SceneObject.First<DialogLoading>(), panel);
            Panels.PopPanel();
            Reach(ScreenName.MainPanel);
        }
    }

    [Fact]
    public void A_heart_takes_no_second_tap_until_its_answer_is_there()
    {
        OpenFeed();
        Play("tap NewestTab\nwait PostCellView\nwait 0.5");
        var heart = SceneObject.First<PostLikeToggle>()!;
        using (Server.Switches.Add(new("/stream/star", Outcome.Hold)))
        {
            Play("tap PostCellView[1]/likeToogle\nwait 1");
            Assert.True(heart.Clicked.IsBusy);
            Play("tap PostCellView[1]/likeToogle\nwait 0.3");
            Assert.Same(heart.unlikedSprite, heart.image.Sprite);
        }

        // Leaving the block above lifted the hold, so only now can the first tap's answer turn the
        // heart and free it.
        Until(() => heart.image.Sprite == heart.likedSprite && !heart.Clicked.IsBusy);
    }
}
