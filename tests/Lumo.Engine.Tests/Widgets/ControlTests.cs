/*
 * Checks toggles, slider, switch and colour picker by building them in boxes at known pixels and
 * touching them there. Most tests let the control's events write to the Heard log and compare it
 * through AssertHeard. That call also empties the log, so it covers what came since the last one.
 */
namespace Lumo.Engine.Tests.Widgets;

public class ControlTests : WidgetTest
{
    [Fact]
    public void In_a_group_the_old_toggle_goes_off_first_and_only_code_ends_the_last()
    {
        var group = Root.Add<ToggleGroup>();
        var (a, b) = (NewToggle("a", 0, group), NewToggle("b", 300, group));
        // Set without an event, so the log begins with the tap.
        a.SetSilently(true);
        Tap(350, 50);
        AssertHeard("a False, b True");
        Assert.Equal((false, true), (a.OnPart!.Active, b.OnPart!.Active));

        Tap(350, 50);
        b.IsOn = true;
        AssertHeard("");
        b.IsOn = false;
        AssertHeard("b False");

        group.MayAllBeOff = true;
        Tap(50, 50);
        Tap(50, 50);
        AssertHeard("a True, a False");
    }

    [Fact]
    public void A_group_ignores_inactive_toggles_and_a_copy_has_its_own()
    {
        var group = Box(0, 0, 1000, 200).Add<ToggleGroup>();
        var (a, b) = (NewToggle("a", 0, group), NewToggle("b", 300, group));
        a.IsOn = true;
        a.Object.Active = false;
        b.IsOn = true;
        Assert.True(a.IsOn);

        var copy = EngineObject.Copy(group, Root);
        // Child 1 is the copy of b. The copied a is inactive and not listed, and originals would
        // turn up here if the copy still shared their group.
        Assert.Same(copy.Node.Child(1).Get<Toggle>(), Assert.Single(copy.Toggles));
        Assert.Same(b, group.FirstOn());
    }

    [Theory]
    [InlineData(SlideDirection.LeftToRight, 2)]
    [InlineData(SlideDirection.RightToLeft, 8)]
    [InlineData(SlideDirection.BottomToTop, 9)]
    [InlineData(SlideDirection.TopToBottom, 1)]
    public void A_slider_follows_the_pointer(SlideDirection direction, float expected)
    {
        var slider = Box(0, 0, 1000, 1000).Add<Slider>();
        (slider.Max, slider.Whole, slider.Direction) = (10, true, direction);
        // The pointer ends at (220, 910) in a box of 1000. Of a Max of 10 that is 2.2 across and
        // 9.1 up, or 7.8 and 0.9 in the reversed directions, each rounded to a whole number.
        Drag(500, 500, -280, 410);
        Assert.Equal(expected, slider.Value);
    }

    [Fact]
    public void A_grabbed_handle_does_not_jump_and_a_new_range_clamps()
    {
        var slider = Box(0, 0, 1000, 100).Add<Slider>();
        (slider.FillRect, slider.Handle) = (Stretched("fill", slider.Node), Box(0, 0, 80, 100, slider.Node));
        slider.Value = 0.5f;
        slider.Changed.Add(value => Heard.Add($"{value:0.000}"));
        // The handle leaves 1000 - 80 = 920 pixels of travel, so 5 pixels add 0.005 to 0.5. The
        // press lands 30 pixels off the handle's middle, which must not count.
        Drag(530, 50, 5, 0, frames: 1);
        slider.Max = 0.25f;
        AssertHeard("0.505, 0.250");
        Assert.Equal(1000, slider.FillRect.Area.Width);
    }

    [Fact]
    public void A_switch_shows_and_tells_only_when_flipped()
    {
        var flip = Box(0, 0, 200, 100).Add<FlipSwitch>();
        (flip.Knob, flip.Target, flip.OnColor) = (Box(0, 0, 80, 80, flip.Node), flip.Add<Image>(), Green);
        flip.TurnedOn.Add(() => Heard.Add("on"));
        flip.TurnedOff.Add(() => Heard.Add("off"));
        Frames();
        flip.IsOn = true;
        Advance(0.5);
        // Assigning IsOn leaves the knob at its off place and tells nobody. Flip then turns the
        // switch off and the tap turns it on, with the knob at 200 - 80 - 10 = 110.
        Assert.Equal(10, HitTest.ScreenBox(flip.Knob).X, 0.01);

        flip.Flip();
        Tap(50, 50);
        Advance(0.5);
        AssertHeard("off, on");
        Assert.Equal(110, HitTest.ScreenBox(flip.Knob).X, 0.01);
        Assert.Equal(Green, flip.Target.Color);
    }

    [Fact]
    public void A_picker_keeps_its_hue_through_black()
    {
        var picker = Box(0, 0, 1000, 1000).Add<ColorPicker>();
        Box(0, 200, 500, 500, picker.Node).Name = "board";
        Box(0, 0, 1000, 100, picker.Node).Name = "hue";
        picker.Picked.Add(color => Heard.Add(color.ToHex()));
        picker.Shown = Blue;
        picker.Shown = Color.Black with { A = 0.2f };
        // The press hits the board's lower left corner, which is black. The drag ends beyond the
        // upper right one and is held to it, where full blue shows that the hue was kept. Alpha
        // stays 0.2 * 255 = 51, hex 33.
        Drag(0, 200, 900, 900, frames: 1);
        Release();
        Tap(350, 50);
        AssertHeard("00000033, 0000FF33, 00FF0033");
    }

    Toggle NewToggle(string name, float x, ToggleGroup group)
    {
        var toggle = Box(x, 0, 200, 200, group.Node).Add<Toggle>();
        (toggle.Group, toggle.OnPart) = (group, new SceneObject("on", toggle.Node));
        toggle.Changed.Add(on => Heard.Add($"{name} {on}"));
        return toggle;
    }
}
