/*
 * Exercises small interface widgets one at a time on a bare canvas: moves, a carousel, marquees,
 * press relays, sliders, tab locks, flashes and folds. Box builds each widget's rectangle, the
 * test sets its public fields by hand, and Play or Advance then supplies touches and time.
 * Expected numbers follow from the sizes given here, so changing a default in Box shifts several
 * of them.
 */
using Lumo.App;
using Lumo.App.LumoUI;

namespace Lumo.Client.Tests;

public class SmallWidgetTests : ClientTest
{
    readonly Node _canvas;

    public SmallWidgetTests()
    {
        var canvas = new SceneObject("Canvas", rect: true);
        canvas.Add<Canvas>();
        // Every box hangs under this canvas, so the pointer tests go through this one gate.
        canvas.Add<PointerGate>();
        _canvas = canvas.Node;
    }

    [Theory]
    [InlineData(MoveType.Normal, 100)]
    [InlineData(MoveType.Inversion, 10)]
    [InlineData(MoveType.Relative, 110)]
    [InlineData(MoveType.Custom, 100)]
    public void A_move_stops_the_one_before_it_and_ends_once(MoveType type, float end)
    {
        var (rect, first, second, calls) =
            (Box("box").Rect, new RectTransformMove(), new RectTransformMove { moveType = type }, new List<string>());
        // The start at 10 tells the types apart: Relative ends at 10 + 100 = 110, Inversion back
        // at 10, and the other two at 100.
        rect.AnchoredPosition = new Vector2(10, 0);
        first.Init(end: () => calls.Add("first"));
        second.Init(() => calls.Add("start"), () => calls.Add("end"), () => calls.Add("during"));
        // Were this move not stopped, it would pull the box towards -500 and add "first" to the
        // calls.
        first.DoMove(rect, new Vector2(-500, 0));
        second.DoMove(rect, new Vector2(100, 0), new Vector2(50, 0));
        Advance(0.1);
        Assert.Equal(["start"], calls);
        Advance(0.3);
        // Distinct folds repeated calls into one, since "during" may come many times.
        Assert.Equal(["start", "during", "end"], calls.Distinct());
        Assert.Equal((end, false), (rect.AnchoredPosition.X, first.ExistTheTween(rect)));
    }

    [Theory]
    [InlineData(-200, 2, true)]
    [InlineData(-100, 1, true)]
    [InlineData(170, 0, true)]
    [InlineData(-500, 2, false)]
    [InlineData(100, 1, false)]
    public void A_carousel_snaps_to_the_nearest_page(int drag, int page, bool dots)
    {
        var view = Box("view");
        var (area, content) = (view.Add<ScrollArea>(), Box("content", view.Node, 900).Rect);
        // Anchored at the left edge, the content stands at -300 times the page number, as each
        // page is 300 wide.
        content.AnchorMin = content.AnchorMax = content.Pivot = Vector2.UnitY;
        content.Add<RowGroup>();
        (area.Content, area.Horizontal, area.Vertical) = (content, true, false);
        var carousel = view.Add<ScrollRectListMove>();
        (carousel.scrollRect, carousel.uiEvent, carousel.openToggle) = (area, view.Add<UI_Event>(), dots);
        carousel.toggleGroup = Box("dots", width: 0).Add<ToggleGroup>();
        Frames();
        for (var i = 0; i < 3; i++)
        {
            var (section, dot) = (Box("page").Rect, new SceneObject("dot", carousel.toggleGroup.Node).Add<Toggle>());
            carousel.AddMoveList(section);
            carousel.AddToggle(dot, new ScrollRectListMove.ToggleRelative(dot, section));
        }
        // Begins on page 1, at -300. A drag of -200 leads to -500, nearest to -600 and so page 2;
        // one of -100 leads to -400 and falls back to page 1; one of 170 leads to -130 and page 0.
        carousel.controlToggle[1].IsOn = true;
        Advance(0.4);

        Play($"drag view by {drag} 0 in 0.1 fling");
        Advance(1);
        Assert.Equal(page, carousel.currentIndex);
        Assert.Equal(-300 * page, content.AnchoredPosition.X, 0.1);
        if (dots) Assert.Same(carousel.controlToggle[page], carousel.toggleGroup.FirstOn());
    }

    [Fact]
    public void A_marquee_starts_over_after_one_label_and_allocates_nothing()
    {
        var row = Box("row").Add<RowGroup>();
        (row.Spacing, row.Widths) = (20, ChildSize.Own);
        for (var i = 0; i < 2; i++) Box("label", row.Node, 180).Add<Label>();
        var marquee = row.Add<ScrollingLayout>();
        marquee.Init();
        marquee.StartScrolling();
        Frames(66);
        // One lap is a label and a gap, 180 + 20 = 200. The first multiple of 3 beyond it is 201,
        // and the frame after that is back at one step, -3.
        Assert.Equal(-201, row.Padding.Left);
        Frames();
        Assert.Equal(-3, row.Padding.Left);
        // Repeated until a stretch allocates nothing, so that allocations of the first frames do
        // not fail the test.
        Until(() => AllocatedOver(30) == 0);
    }

    [Theory]
    [InlineData(0.3, "down up short click")]
    [InlineData(0.5, "down up click")]
    public void The_relay_tells_short_clicks_from_long_ones(double seconds, string expected)
    {
        var (relay, heard) = (Box("pad").Add<UI_Event>(), new List<string>());
        relay.Add<Image>().TakesPointers = true;
        relay.pointDown_event += _ => heard.Add("down");
        relay.pointUp_event += _ => heard.Add("up");
        relay.pointShortClick_event += _ => heard.Add("short");
        relay.click_event += _ => heard.Add("click");
        // Both holds end in a click. Only the one of 0.3 s also gives a short click, which comes
        // before the other.
        Play($"hold pad {seconds}");
        Assert.Equal(expected, string.Join(' ', heard));
    }

    [Theory]
    [InlineData(1.0, 1)]
    [InlineData(1.55, 1)]
    [InlineData(1.77, 2)]
    public void A_held_button_repeats_until_it_is_released(double seconds, int expected)
    {
        var clicks = 0;
        Box("plus").Add<AutoClickButton>().onClick.Add(() => clicks++);
        // The second click falls between 1.55 and 1.77 s of holding. The wait after the release
        // shows that none follows.
        Play($"hold plus {seconds}\nwait 1");
        Assert.Equal(expected, clicks);
    }

    [Fact]
    public void Button_and_slider_report_press_and_release()
    {
        // The only target graphic is null, so the states have to be reported without anything to
        // tint.
        var (button, states) = (Box("button").Add<LumoButton>(), new List<LumoButton.ButtonState>());
        (button.targetGraphics, button.onSelectionStateChange) = ([null], states.Add);
        Play("tap button");
        Assert.Contains(LumoButton.ButtonState.Pressed, states);
        // The slider's box takes the same place on the canvas, so the button must be out of the
        // way.
        button.Object.Active = false;

        var (slider, ends) = (Box("slider").Add<LumoSlider>(), new List<float>());
        slider.OnSlideFinish = ends.Add;
        Play("drag slider by 200 0");
        // A single entry: the end of the slide is reported once, with the final value, and not for
        // each step of the drag.
        Assert.Equal([1], ends);
    }

    [Fact]
    public void A_range_that_was_rounded_below_its_limit_can_still_be_dragged()
    {
        var slider = Box("slider").Add<RangeSlider>();
        slider.Add<Image>().TakesPointers = true;
        (slider.m_FillRect, slider.m_LowHandleRect) = (Box("fill", slider.Node).Rect, Box("low", slider.Node).Rect);
        slider.m_HighHandleRect = Box("high", slider.Node).Rect;
        slider.m_HighHandleRect.AnchoredPosition = new(500, 0);
        // The limit is about 0.16393, so the range from 0 to 0.1639 set next is narrower than
        // allowed by a rounding error.
        slider.m_MinLimitValue = 0.5f / 3.05f;
        slider.Set(0, 0.1639f);
        Play("drag slider by 100 0");
        Assert.Equal((0, 0.1639f), (slider.LowValue, slider.HighValue));
    }

    [Fact]
    public void A_tab_strip_is_locked_for_a_while_after_a_choice()
    {
        var clock = Box("tabs").Add<TabTimeClock>();
        (clock.canvasGroup, clock.time_clock, clock.hold_time) = (clock.Add<UiGroup>(), 0.5f, 0);
        // The lock lasts 0.5 s: still closed at 0.4, open at 0.6.
        Advance(0.4);
        Assert.False(clock.canvasGroup.BlocksPointers);
        Advance(0.2);
        Assert.True(clock.canvasGroup.BlocksPointers && clock.canvasGroup.Interactable);
    }

    [Fact]
    public void The_flash_blinks_on_demand_can_be_stopped_and_goes_when_done()
    {
        var flash = EngineObject.Copy(Assets.Load<LumoUIAnimation>("UIItems/photoMask")!, _canvas);
        Advance(0.5);
        flash.StartBlink();
        Frames();
        flash.StopBlink(now: true);
        Advance(1);
        // Stopped after one frame, the flash is alive a second later in its default colour. The
        // next one runs to its end and destroys its object.
        Assert.True(flash != null && flash.blinkGraphic!.Color == flash.blinkDefaultColor);
        flash.StartBlink();
        Advance(0.5);
        Assert.True(flash == null);
    }

    [Fact]
    public void A_breath_that_is_stopped_ends_in_white()
    {
        // With both colours black the image is black at any point of the breath, so white can only
        // come from the stop.
        var glow = Box("glow").Add<LumoUIAnimation>();
        (glow.type, glow.breathImage, glow.breathColor1, glow.breathColor2) =
            (UIAnimationType.breath, glow.Add<Image>(), Color.Black, Color.Black);
        glow.StartBreath();
        Advance(2);
        Assert.Equal(Color.Black, glow.breathImage.Color);
        glow.StopBreath(now: false);
        Advance(1.7);
        Assert.Equal(Color.White, glow.breathImage.Color);
    }

    [Fact]
    public void A_fold_takes_over_from_a_spread_and_a_fitted_child_gets_the_rest()
    {
        var row = Box("row", width: 600);
        var rest = Box("rest", row.Node).Rect;
        Box("a", row.Node, 100);
        Box("b", row.Node, 150);
        row.Add<HorizontalFit>().wantToFit = rest;
        Frames();
        // What the fixed children leave over: 600 - 100 - 150 = 350.
        Assert.Equal(350, rest.SizeDelta.X);

        var (group, fold) = (row.Add<RowGroup>(), row.Add<HorizontalSpreadFold>());
        (fold.foldSpace, fold.spreadSpace, fold.animationTime) = (-20, 100, 0.4f);
        fold.Spread();
        Advance(0.2);
        Assert.InRange(group.Spacing, 40, 99);
        // The spread is halfway through its 0.4 s. If it kept running beside the fold, it would
        // pull the spacing back towards 100.
        fold.Fold();
        Advance(0.5);
        Assert.Equal(-20, group.Spacing);
    }

    SceneObject Box(string name, Node? parent = null, float width = 300)
    {
        // OrNull lets ?? fall back to the canvas for a destroyed parent as well as for none.
        var box = new SceneObject(name, parent.OrNull() ?? _canvas, rect: true);
        box.Rect.SizeDelta = new Vector2(width, 200);
        return box;
    }
}
