/*
 * Checks how toggles restyle their labels and graphics as they switch, along with a scrolling
 * title. All parts hang under one tab object, made anew for each test, and frames are advanced
 * after each switch because the styling runs over time.
 */
using Lumo.App.LumoUI;
using Lumo.App.UI;
using Tool;

namespace Lumo.Client.Tests;

public class ToggleStyleTests : ClientTest
{
    readonly SceneObject _tab = new("tab", rect: true);

    [Fact]
    public void A_feed_tab_swaps_its_graphics_only_after_shrinking()
    {
        var (toggle, on, off) = (_tab.Add<Toggle>(), Child<Image>(), Child<Image>());
        _tab.Add<FeedTopToggle>().controls = [new() { onGraphic = on, offGraphic = off, onScale = 2, offScale = 1 }];
        Frames();
        toggle.IsOn = true;
        // Switching on swaps the graphics at once, before any growth.
        Assert.Equal((true, false), (on.Running, off.Running));
        Advance(0.3);
        Assert.Equal(new Vector3(2, 2, 1), on.Node.LocalScale);

        toggle.IsOn = false;
        Frames(2);
        // Switching off must shrink the old graphic first, so two frames later it is still the one
        // shown.
        Assert.True(on.Running);
        Advance(0.3);
        Assert.Equal((false, true, Vector3.One), (on.Running, off.Running, on.Node.LocalScale));
    }

    [Fact]
    public void A_controller_reports_each_transition_and_wraps_the_first_text()
    {
        var (toggle, label, place, ends) = (_tab.Add<Toggle>(), Child<Label>(), Child<Image>().Rect, 0);
        (label.Text, place.AnchoredPosition) = ("Tab", new Vector2(40, 0));
        var controller = _tab.Add<ToggleController>();
        controller.transitionOptions.Add(new()
        {
            transitionTypeEnum = TransitionTypeEnum.all,
            graphic = label,
            onSize = 40.5f,
            offSize = 30,
            graphicOnPosition = place
        });
        controller.animationEndEvent += () => ends++;
        toggle.IsOn = true;
        Frames(3);
        // One option with all transitions reports four ends, one for each.
        Assert.Equal(("<size=40.5>Tab</size>", 4), (label.Text, ends));

        toggle.IsOn = false;
        Frames(3);
        // The size tag is replaced and not nested, because the bare text "Tab" is wrapped anew. No
        // off position is given, so the label stays at 40.
        Assert.Equal(("<size=30>Tab</size>", 40), (label.Text, label.Rect.AnchoredPosition.X));
    }

    [Fact]
    public void A_Lumo_toggle_follows_a_silent_change()
    {
        var toggle = _tab.Add<LumoToggle>();
        (toggle.label, toggle.defaultSize, toggle.selectSize) = (Child<Label>(), 30, 40);
        Frames();
        Assert.Equal(30, toggle.label.Size);
        // The new state is set without switching through IsOn, and the label still has to follow
        // by the next frame.
        toggle.SetSilently(true);
        Frames();
        Assert.Equal(40, toggle.label.Size);
    }

    [Fact]
    public void A_marquee_jumps_back_by_one_copy_without_allocating()
    {
        var marquee = _tab.Add<TextRunHorizontalScroller>();
        var row = marquee.layoutGroup = _tab.Add<RowGroup>();
        (row.Spacing, marquee.speed, marquee.textList) = (20, 2, [Child<Label>(), Child<Label>()]);
        marquee.textList[0].Rect.SizeDelta = new Vector2(300, 40);
        marquee.Init(new SceneObject("cell", rect: true).Rect, "Song", Color.White);
        Frames(158);
        // One lap is 300 + 20 = 320. At 2 per frame, -318 is the last step before it, and the next
        // one lands on 0.
        Assert.Equal(-318, row.Padding.Left);
        Frames();
        Assert.Equal(0, row.Padding.Left);
        Until(() => AllocatedOver(20) == 0);
    }

    T Child<T>() where T : Component => new SceneObject("part", _tab.Node).Add<T>();
}
