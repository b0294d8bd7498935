/*
 * Checks what touches, mouse, wheel and keys turn into: selection, clicks, drags, gestures, menus
 * and typed text. Tests put controls at known pixels, feed Input directly or through helpers such
 * as Tap, Drag and Touch, and compare the Heard log. Buttons from NewButton write their name there
 * when clicked, and the small components at the end of the class add the lower-level events.
 * AssertHeard empties the log, so the order of the steps between two calls matters. So does the
 * time between presses, since a quick second click is treated differently from a fresh one.
 */
namespace Lumo.Engine.Tests.Widgets;

public class PointerTests : WidgetTest
{
    [Fact]
    public void A_press_selects_first_and_its_finger_counts_until_the_click()
    {
        Listen(NewButton("a", 0, 0));
        var b = Listen(NewButton("b", 300, 0));
        // The surface is a child of b and takes the pointer in its place, so the events have to
        // find their way up to b.
        Surface(0, 0, 100, 100, Red, b.Node).TakesPointers = true;
        Tap(50, 50);
        Heard.Clear();

        Tap(350, 50);
        // The plain "b" comes from the button's own Clicked event, which runs before
        // OnPointerClick of the listener.
        AssertHeard("a deselect, b select, b down, b up, b, b click");
        // The finger is still counted in the frame in which it lifts, and is gone a frame later.
        Assert.Equal((1, true), (Input.TouchCount, Input.PrimaryUp));
        Frames();
        Assert.Equal(0, Input.TouchCount);

        // Pressing an empty place takes the selection away.
        Tap(900, 900);
        Assert.Null(Ui.Selected);
    }

    [Theory]
    [InlineData(9, "down, up, clicked")]
    [InlineData(30, "down, begin, up dragging, drag, end")]
    public void A_drag_above_takes_the_press_away(float way, string expected)
    {
        var page = Box(0, 0, 1000, 1000).Add<Dragger>();
        page.Heard = Heard;
        var button = NewButton("clicked", 0, 0, parent: page.Node).Add<Presser>();
        button.Heard = Heard;
        // Moving 9 pixels still counts as a click. At 30 the page's drag begins, and the button
        // gets its up at once, marked as dragging, so that the later release clicks nothing.
        Drag(50, 50, way, 0, frames: 1);
        Release();
        AssertHeard(expected);
    }

    [Fact]
    public void Only_a_release_over_the_pressed_button_clicks()
    {
        NewButton("a", 0, 0);
        NewButton("b", 300, 0);
        Drag(50, 50, 300, 0);
        Release();
        Touch(TouchPhase.Began, 50, 50);
        Touch(TouchPhase.Cancelled, 50, 50);
        AssertHeard("");

        Touch(TouchPhase.Began, 50, 50);
        Touch(TouchPhase.Began, 350, 50, finger: 1);
        Touch(TouchPhase.Ended, 350, 50, finger: 1);
        // The first finger has moved 100 pixels along each axis but is still over a, so it clicks.
        // b is heard first because its finger lifted first.
        Touch(TouchPhase.Ended, 150, 150);
        AssertHeard("b, a");
    }

    [Theory]
    [InlineData(0.05)]
    [InlineData(0.4)]
    public void A_double_click_does_what_one_click_does(double pause)
    {
        // This button lies under the next one at the same place and would be heard if a second
        // press fell through.
        var row = NewButton("row below", 0, 0);
        var button = NewButton("once", 0, 0);
        Twice(50, 50);
        AssertHeard("once");

        // With CountsTwice both presses of a double click count.
        button.CountsTwice = true;
        Twice(50, 50);
        AssertHeard("once, once");

        // What has come to that place takes no part, however long the frame in which it came.
        button.Clicked.Add(() => button.Object.Active = false);
        Twice(50, 50);
        AssertHeard("once");
        button.Object.Active = true;
        Tap(50, 50);
        // A single step of two seconds: the time is long, but no frame has come between in which
        // the user could have seen the change.
        Loop.Step(2);
        TapAtOnce(50, 50);
        AssertHeard("once");

        row.Clicked.Add(() => row.Rect.AnchoredPosition += new Vector2(0, 150));
        // The child starts at -200 to 0. When its parent moves up by 150 it covers -50 to 150, so
        // the second press at 100 lands on it and has to be dropped.
        NewButton("next row", 0, -200, parent: row.Node);
        Twice(50, 100);
        AssertHeard("row below");
        Tap(50, 100);
        AssertHeard("next row");

        void Twice(float x, float y)
        {
            Tap(x, y);
            Advance(pause);
            TapAtOnce(x, y);
        }
    }

    [Fact]
    public void Whoever_goes_on_pressing_reaches_nothing_that_has_come_there_meanwhile()
    {
        NewButton("behind", 0, 0);
        var button = NewButton("remove", 0, 0);
        // NewButton's handler writes first, so Heard holds 1, 2 and 3 entries at presses 1, 3 and
        // 5. The button goes at the fifth, and the seven presses after it find "behind", each too
        // soon after the one before.
        button.Clicked.Add(() => button.Object.Active = Heard.Count < 3);
        for (var press = 0; press < 12; press++)
        {
            TapAtOnce(50, 50);
            Advance(0.3);
        }

        // Each second press was a click of its own, as long as the button was there.
        AssertHeard("remove, remove, remove");
        // Together with the pause that ended the loop, 0.6 seconds have now passed without a
        // press, which is enough for the place to count as new.
        Advance(0.3);
        TapAtOnce(50, 50);
        AssertHeard("behind");
    }

    [Fact]
    public void A_row_is_clicked_only_for_what_it_showed_when_it_was_pressed()
    {
        var row = NewButton("row", 0, 0).Add<ListCell>();
        row.Content = "Mika";
        Tap(50, 50);
        AssertHeard("row");

        Advance(0.5);
        Touch(TouchPhase.Began, 50, 50);
        // The button stays where it is and just its content changes between press and release, as
        // when a list uses a cell for another entry.
        row.Content = "Juno";
        Touch(TouchPhase.Ended, 50, 50);
        AssertHeard("");
    }

    [Fact]
    public void A_button_waits_for_its_last_click_until_its_row_shows_something_else()
    {
        var button = NewButton("row", 0, 0);
        var (row, answer, asked) = (button.Add<ListCell>(), new TaskCompletionSource(), new List<object>());
        button.Clicked.Add(() =>
        {
            asked.Add(row.Content!);
            return answer.Task;
        });
        foreach (var shown in (string[])["Mika", "Mika", "Juno"])
        {
            row.Content = shown;
            Advance(0.5);
            Tap(50, 50);
        }

        // The second tap on "Mika" is dropped while the first is unanswered. "Juno" gets through
        // although that answer is still due, because the row shows something else.
        Assert.Equal(["Mika", "Juno"], asked);
        Assert.True(button.Clicked.IsBusy);
        // Both waiting clicks returned this same task, so one result ends them both.
        answer.SetResult();
        Advance(0.1);
        Assert.False(button.Clicked.IsBusy);
    }

    [Fact]
    public void Right_after_a_click_another_place_can_be_pressed_and_the_same_be_dragged()
    {
        var button = NewButton("close", 0, 0);
        button.Clicked.Add(() => button.Object.Active = false);
        NewButton("other", 300, 0);
        Tap(50, 50);
        Tap(350, 50);
        AssertHeard("close, other");

        button.Object.Active = true;
        var page = Surface(0, 0, 200, 200, Red);
        page.TakesPointers = true;
        // The page goes behind the buttons, so the tap still reaches "close" and the page is met
        // once that has gone.
        page.Node.MoveFirst();
        page.Add<Dragger>().Heard = Heard;
        Tap(50, 50);
        // The press comes right after the click and lands on something newly uncovered. A click
        // there would be dropped, but a drag is let through.
        Drag(50, 50, 0, 60, frames: 2);
        Release();
        AssertHeard("close, begin, drag, drag, end");
    }

    [Fact]
    public void A_finger_that_rests_means_a_sign_of_the_world_wherever_it_goes()
    {
        var sign = NewButton("sign", 0, 0);
        // On an ordinary canvas the release has to be over the button, and the sign has moved
        // away.
        Press(() => sign.Rect.AnchoredPosition += new Vector2(400, 0));
        AssertHeard("");

        var canvas = sign.InParents<Canvas>()!;
        canvas.GoesWithWorld = true;
        // The sign now moves with the world, so a resting finger still means it, whether it has
        // moved far off or shrunk to nothing.
        Press(() => sign.Rect.AnchoredPosition += new Vector2(4000, 0));
        Press(() => sign.Node.LocalScale = default);
        AssertHeard("sign, sign");

        Press(() => sign.Add<UiGroup>().BlocksPointers = false);
        // Undone, so that the next two presses stay silent for reasons of their own.
        sign.Get<UiGroup>()!.BlocksPointers = true;
        Press(Ui.DropClicks);
        // This has to be the last press, because the canvas it opens stays above the sign.
        Press(() =>
        {
            var above = new SceneObject("above", rect: true).Add<Canvas>();
            (above.Order, _) = (1, above.Add<PointerGate>());
            NewButton("opened over it", 0, 0, parent: above.Node);
        });
        AssertHeard("");

        // Each action leaves the sign moved or shrunk, so its place and scale are put back first.
        // The half second keeps a press from counting as the second of a double click.
        void Press(Action meanwhile)
        {
            (sign.Rect.AnchoredPosition, sign.Node.LocalScale) = (default, Vector3.One);
            Advance(0.5);
            Touch(TouchPhase.Began, 50, 50);
            meanwhile();
            Touch(TouchPhase.Ended, 50, 50);
        }
    }

    [Fact]
    public void A_locked_control_takes_the_press_and_does_nothing()
    {
        NewButton("below", 0, 0);
        var group = Box(0, 0, 500, 500).Add<UiGroup>();
        NewButton("above", 0, 0, parent: group.Node).DisabledAlpha = 0.4f;
        group.Interactable = false;
        Tap(50, 50);
        // The locked button does nothing, but it still keeps the press from the one below.
        AssertHeard("");
        Assert.Equal(0.4f, ((RectNode)group.Node.Child(0)).DrawAlpha);

        // Without blocking, the same tap goes through the whole group.
        group.BlocksPointers = false;
        Tap(50, 50);
        AssertHeard("below");
    }

    [Fact]
    public void Handlers_may_fail_or_destroy_their_object()
    {
        var button = NewButton("a", 0, 0);
        button.Clicked.Add(() => throw new InvalidOperationException("broken handler"));
        button.Clicked.Add(() => EngineObject.DestroyNow(button.Object));
        Listen(button);
        Tap(50, 50);
        Tap(50, 50);
        // The failing handler does not stop the next one, which destroys the button. That is why
        // "a click" is not heard and the second tap finds nothing.
        AssertHeard("a select, a down, a up, a");
        ExpectLogged("broken handler");
    }

    [Fact]
    public void Clicks_are_ignored_while_the_last_one_is_being_served()
    {
        var (button, answer) = (NewButton("a", 0, 0), new TaskCompletionSource());
        // Takes out the handler that writes the name, leaving just the slow one.
        button.Clicked.Clear();
        button.Clicked.Add(async () =>
        {
            Heard.Add("asked");
            await answer.Task;
            throw new InvalidOperationException("refused");
        });
        Tap(50, 50);
        Tap(50, 50);
        AssertHeard("asked");

        answer.SetResult();
        // Gives the waiting handler time to go on and throw. A failed handler must free the button
        // as well, so the next tap asks again.
        Advance(0.1);
        Tap(50, 50);
        AssertHeard("asked");
        ExpectLogged("refused");
    }

    [Theory]
    [InlineData(490, "small")]
    [InlineData(460, "card")]
    [InlineData(555, "neighbour")]
    public void Small_controls_have_a_margin_that_yields_to_neighbours(float x, string expected)
    {
        var card = NewButton("card", 0, 0, 1000);
        NewButton("neighbour", 550, 400, parent: card.Node);
        NewButton("small", 500, 500, 40, card.Node);
        // The small button covers 500 to 540. 490 is 10 pixels outside and still counts for it,
        // 460 is 40 outside and falls to the card. 555 is 15 outside but lies on the neighbour,
        // which comes before the margin.
        Tap(x, 520);
        AssertHeard(expected);
    }

    [Fact]
    public void The_mouse_highlights_and_a_press_squeezes()
    {
        var button = NewButton("a", 0, 0);
        (button.Target, button.PressedScale) = (button.Add<Image>(), 0.9f);
        Input.Hover(new Vector2(50, 50));
        Advance(0.3);
        Assert.Equal(button.Colors.Highlighted.R, button.Target.Tint.R, 0.001);

        Touch(TouchPhase.Began, 50, 50);
        Advance(0.3);
        // The squeeze is in DrawScale alone, so LocalScale remains free for other code.
        Assert.Equal((0.9f, Vector3.One), (button.Rect.DrawScale, button.Node.LocalScale));

        // Switching the object off in mid-press has to drop the squeeze and the selection,
        // although no release ever came.
        button.Object.Active = false;
        button.Object.Active = true;
        Frames();
        Assert.Equal(1, button.Rect.DrawScale);
        Assert.Null(Ui.Selected);
    }

    [Fact]
    public void The_mouse_shows_what_can_be_clicked_but_not_the_shade_behind_a_popup()
    {
        Box(0, 0, Screen.Width, Screen.Height).Add<Button>();
        var cell = Surface(0, 0, 1080, 200, Red);
        cell.TakesPointers = true;
        cell.Add<Listener>();
        Surface(0, 300, 1080, 200, Red).TakesPointers = true;
        // At 100 lies a surface with a click handler, at 400 one without. At 1000 there is just
        // the button that fills the screen, which must not invite.
        Assert.Equal((true, false, false), (Invites(100), Invites(400), Invites(1000)));

        static bool Invites(float y)
        {
            Input.Hover(new Vector2(500, y));
            Frames();
            return Hovering.Invites;
        }
    }

    [Fact]
    public void The_wheel_over_the_stage_pinches_and_presses_nothing()
    {
        var stage = Surface(0, 0, 1080, 2000, Red);
        stage.TakesPointers = true;
        stage.Add<Presser>().Heard = Heard;
        var (zoom, factor) = (stage.Add<Gesture>(), 1f);
        zoom.Kind = GestureKind.Scale;
        zoom.Updated += gesture => factor *= gesture.Factor;
        Input.Wheel(new Vector2(500, 1000), Vector2.UnitY);
        // The first frame puts two fingers down, and the next four move them apart by 10 pixels
        // each.
        Frames();
        for (var i = 0; i < 4; i++)
        {
            Frames();
            Assert.Equal((new Vector2(-10, 0), new Vector2(10, 0)), (Input.GetTouch(0).Delta, Input.GetTouch(1).Delta));
        }

        Frames(2);
        Assert.Equal(0, Input.TouchCount);
        // The factors multiply to the last distance over the first. Four frames of 20 pixels add
        // 80, which fits a start of 400: 480 / 400 = 1.2.
        Assert.Equal(1.2f, factor, 0.001);
        AssertHeard("");
    }

    [Fact]
    public void The_right_button_moves_two_fingers_together()
    {
        // Began takes the first frame. The two moves of 20 and 10 arrive together in the second,
        // so both fingers report 30.
        foreach (var (phase, y) in new[] { (TouchPhase.Began, 500), (TouchPhase.Moved, 520), (TouchPhase.Moved, 530) })
        {
            Input.Queue(new InputEvent(InputEventKind.RightButton, new Vector2(500, y)) { Phase = phase });
        }

        Frames(2);
        Assert.Equal((new Vector2(0, 30), new Vector2(0, 30), false),
            (Input.GetTouch(0).Delta, Input.GetTouch(1).Delta, Input.PrimaryDown));
    }

    [Fact]
    public void Over_a_control_the_right_button_asks_for_its_menu()
    {
        var row = Box(0, 0, 400, 200);
        row.Add<Button>();
        row.Add<MenuRow>().Heard = Heard;
        Input.Queue(new InputEvent(InputEventKind.RightButton, new Vector2(100, 100)) { Phase = TouchPhase.Began });
        Frames(2);
        // Over a control that owns a menu, the right button puts no fingers down.
        Assert.Equal(0, Input.TouchCount);
        AssertHeard("menu");
    }

    [Fact]
    public void A_pan_leaves_out_masked_fingers()
    {
        var (pan, moved) = (Root.Add<Gesture>(), Vector2.Zero);
        pan.Updated += gesture => moved += gesture.Delta;
        pan.Outside.Add(Box(0, 0, 200, 200).Add<AreaCollider>());
        // Where a drag begins decides: this one starts inside the masked box and stays left out
        // even after leaving it.
        Drag(100, 100, 300, 0);
        Release();
        Drag(500, 500, 0, 100);
        Assert.Equal(new Vector2(0, 100), moved);
    }

    [Fact]
    public void Areas_tell_when_they_touch()
    {
        var (fixedArea, moving) = (Box(0, 0, 100, 100).Add<AreaCollider>(), Box(50, 50, 100, 100).Add<AreaCollider>());
        fixedArea.Add<Presser>().Heard = Heard;
        // The boxes overlap from 50 to 100 on both axes. This step has to bring both enter and
        // stay, and the one after disabling brings exit.
        Loop.Step(0.04f);
        Assert.Same(moving, AreaCollider.At(new Vector2(75, 75)));
        moving.Enabled = false;
        Loop.Step(0.04f);
        AssertHeard("enter, stay, exit");
    }

    [Fact]
    public void Keys_go_to_the_game_only_while_no_field_is_edited()
    {
        Input.Press(Key.W);
        Frames();
        Assert.Equal((true, 1), (Input.KeyDown(Key.W), Input.Axis("Vertical")));
        Frames();
        Assert.Equal((true, 0), (Input.KeyUp(Key.W), Input.Axis("Vertical")));

        NewField().Activate();
        Input.Press(Key.W);
        // The first Escape goes to the field and ends the editing. The second reaches the game as
        // Back, which shows in the third frame.
        Input.Press(Key.Escape);
        Input.Press(Key.Escape);
        Frames();
        Assert.Equal(0, Input.Axis("Vertical"));
        Frames();
        Assert.False(Input.BackDown);
        Frames();
        Assert.True(Input.BackDown);
    }

    [Fact]
    public void A_key_that_is_held_to_walk_types_nothing()
    {
        // Both keys go down before there is a field, so they belong to walking until they are let
        // go.
        Input.Hold(Key.W, true);
        Input.Hold(Key.Right, true);
        Frames();
        var field = NewField();
        field.Activate();
        // Another Hold with true on a key that is already down is a repeat. After the release, "2"
        // has to arrive although no key came with it.
        Input.Hold(Key.Right, true);
        Input.Hold(Key.Right, false);
        Input.Type("2");
        foreach (var (key, text) in new[] { (Key.W, "w"), (Key.W, "w"), (Key.H, "h"), (Key.I, "i"), (Key.W, "w") })
        {
            Input.Hold(key, true);
            Input.Type(text);
        }

        Input.Type("1");
        // Letting go ends the walking, so the same key types from its next press on.
        Input.Hold(Key.W, false);
        Input.Hold(Key.W, true);
        Input.Type("w");
        Settle();
        Assert.Equal("2hi1w", field.Text);
    }

    [Fact]
    public void A_shade_keeps_fingers_and_wheel_from_the_stage()
    {
        var pinched = false;
        var zoom = Root.Add<Gesture>();
        zoom.Kind = GestureKind.Scale;
        zoom.Updated += _ => pinched = true;
        var shade = Surface(0, 0, 1080, 1000, Red);
        shade.TakesPointers = true;
        Input.Wheel(new Vector2(500, 500), Vector2.UnitY);
        // A turn of the wheel plays out over several frames, so a pinch that slipped through would
        // have shown by now.
        Frames(5);
        Touch(TouchPhase.Began, 500, 500);
        Assert.Equal((false, shade.Object), (pinched, Ui.Selected));
        Touch(TouchPhase.Ended, 500, 500);

        // The shade ends at 1000, so the same turn at 1500 reaches the stage.
        Input.Wheel(new Vector2(500, 1500), Vector2.UnitY);
        Frames(5);
        Assert.True(pinched);
        Tap(500, 1500);
        Assert.Null(Ui.Selected);
    }

    /// <summary>
    /// Gives the listener the test's own log; its default list would be read by nobody. Returning
    /// the button lets the call wrap NewButton.
    /// </summary>
    Button Listen(Button button)
    {
        button.Add<Listener>().Heard = Heard;
        return button;
    }

    sealed class Listener : Component, IPointerDown, IPointerUp, IPointerClick, ISelected, IDeselected
    {
        public List<string> Heard = [];

        public void OnPointerDown(PointerEvent e) => Heard.Add($"{Name} down");

        public void OnPointerUp(PointerEvent e) => Heard.Add($"{Name} up");

        public void OnPointerClick(PointerEvent e) => Heard.Add($"{Name} click");

        /// <summary>
        /// The name is taken from Ui.Selected, so the log also shows the order: on deselect it is
        /// still the old object, here already the new one.
        /// </summary>
        public void OnSelect() => Heard.Add($"{Ui.Selected!.Name} select");

        public void OnDeselect() => Heard.Add($"{Ui.Selected!.Name} deselect");
    }

    sealed class Presser : Component, IPointerDown, IPointerUp
    {
        public List<string> Heard = [];

        public void OnPointerDown(PointerEvent e) => Heard.Add("down");

        /// <summary>
        /// Tells a release that ends a press from one forced by a drag that took the press over.
        /// </summary>
        public void OnPointerUp(PointerEvent e) => Heard.Add(e.Dragging ? "up dragging" : "up");

        protected override void OnTriggerEnter(AreaCollider other) => Heard.Add("enter");

        protected override void OnTriggerStay(AreaCollider other) => Heard.Add("stay");

        protected override void OnTriggerExit(AreaCollider other) => Heard.Add("exit");
    }

    sealed class MenuRow : Component, IMenuOwner
    {
        public List<string> Heard = [];

        public void OnMenuAsked(Vector2 at) => Heard.Add("menu");
    }

    sealed class Dragger : Component, IBeginDrag, IDragging, IEndDrag
    {
        public List<string> Heard = [];

        public void OnBeginDrag(PointerEvent e) => Heard.Add("begin");

        public void OnDrag(PointerEvent e) => Heard.Add("drag");

        public void OnEndDrag(PointerEvent e) => Heard.Add("end");
    }
}
