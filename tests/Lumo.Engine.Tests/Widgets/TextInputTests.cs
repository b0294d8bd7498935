/*
 * Edits text fields through key scripts, typed text, taps and drags, and checks text, selection,
 * events and the place of the caret. Edit fills and activates a field, Marked writes its selection
 * into the text so that one string shows both, and Listen records its events in Heard. Positions
 * in a string count UTF-16 units, whereas Caret and Info.Chars count characters, so the two differ
 * behind an emoji.
 */
namespace Lumo.Engine.Tests.Widgets;

public class TextInputTests : WidgetTest
{
    /// <summary>In the result "|" is the caret and "^" the other end of a selection.</summary>
    [Theory]
    [InlineData("a👨‍👩‍👧b", "key left; key backspace", "a|b")]
    [InlineData("a😀", "key home; key right; key shift+right", "a^😀|")]
    [InlineData("one two, three", "key ctrl+left; key ctrl+shift+left; key ctrl+shift+left", "one |two, ^three")]
    [InlineData("hello 世界", "key ctrl+backspace", "hello |")]
    [InlineData("one two", "key home; key ctrl+delete", "| two")]
    [InlineData("abc", "key ctrl+a; key left", "|abc")]
    [InlineData("abc", "key shift+left; key ctrl+x; key home; key ctrl+v; key ctrl+v", "cc|ab")]
    [InlineData("", "type a; type b; type \" \"; type c; key ctrl+z", "ab|")]
    [InlineData("old", "key ctrl+a; type new; key ctrl+z", "^old|")]
    [InlineData("old", "key ctrl+a; type new; key ctrl+z; key ctrl+shift+z; key ctrl+y", "new|")]
    [InlineData("old", "key ctrl+z", "old|")]
    [InlineData("long line\nx\nlong line", "key left; key up; key up", "long lin|e\nx\nlong line")]
    [InlineData("ab\ncd", "key home; key left; key shift+home", "|ab^\ncd")]
    [InlineData("ab", "key enter; key up; key down; type c", "ab\nc|")]
    [InlineData("ab", "key shift+left; compose ni; key backspace; type 你", "a你|")]
    [InlineData("ab", "compose ni; key escape; type c", "abc|")]
    public void Keys_edit(string text, string script, string expected)
    {
        // Several lines are allowed, as some cases press Enter or move up and down. Moving up over
        // a short line keeps the column: from "lin|e" past "x" one arrives at "lin|e" again.
        var field = Edit(text, NewField(height: 400, lines: LineType.MultiNewLine));
        // A script has one command a line, so the semicolons only keep the cases short and can't
        // be typed by them. In the first undo case the space begins a new step: one ctrl+z takes
        // back the space and the c and leaves "ab".
        new ScriptDriver().Run(script.Replace(';', '\n'));
        Assert.Equal(expected, Marked(field));
    }

    /// <summary>The caret stands behind what was read last, which is on the left of Hebrew.</summary>
    [Fact]
    public void Caret_and_pointer_follow_the_reading_order()
    {
        const string text = "ab שלום";
        var field = Edit(text, NewField());
        RectF[] carets = [.. Enumerable.Range(0, text.Length + 1)
            .Select(index => HitTest.ScreenBox(field.TextLabel.Rect, field.CaretAt(index)))];
        // Positions 0 to 2 go to the right as usual. Then comes 7, the end of the text, at the
        // left edge of the Hebrew word, and 3, before its first letter, is farthest right.
        Assert.Equal([0, 1, 2, 7, 6, 5, 4, 3], Enumerable.Range(0, carets.Length).OrderBy(index => carets[index].X));

        // A tap just to the right of a caret has to give back the same position, in both
        // directions of reading.
        for (var index = 0; index < text.Length; index++)
        {
            Loop.Step(1);
            Tap(carets[index].X + 1, carets[index].Center.Y);
            Assert.Equal(text.Insert(index, "|"), Marked(field));
        }

        // One sees what one writes, also where the caret goes to the left.
        field = Edit("a long line with " + text, NewField(width: 150));
        // The first of the four Hebrew letters, which stands farthest right, while the caret at
        // the end of the text is left of the word. Both have to fit into the 150 of the field.
        var written = field.TextLabel.Info.Chars[^4];
        var right = HitTest.ScreenBox(field.TextLabel.Rect, new RectF(written.TopLeft.X + written.Width, 0, 0, 0)).X;
        Assert.InRange(right, field.CaretOnScreen.X + 1, 151);
    }

    /// <summary>Words written on there must not part the name that stands above.</summary>
    [Fact]
    public void A_tap_below_the_text_puts_the_caret_behind_it()
    {
        var field = Edit("@Mira @Ben", NewField(height: 400, lines: LineType.MultiNewLine));
        var place = HitTest.ScreenBox(field.TextLabel.Rect, field.CaretAt(3));
        Tap(place.X, place.Center.Y);
        Assert.Equal("@Mi|ra @Ben", Marked(field));
        Loop.Step(1);
        // The same distance from the left as before, but 100 lower, where no line is: the column
        // no longer counts and the caret goes to the end.
        Tap(place.X, place.Y - 100);
        Assert.Equal("@Mira @Ben|", Marked(field));
    }

    [Theory]
    [InlineData(InputKind.Text, 4, "a", "b😀cd", "ab😀c")]
    [InlineData(InputKind.Text, 3, "by code", "x", "by code")]
    [InlineData(InputKind.Text, 0, "", "a\r\nb\tc\0", "a b c")]
    [InlineData(InputKind.Digits, 0, "", "1a+２", "12")]
    [InlineData(InputKind.Phone, 0, "", "+86 138-00", "+8613800")]
    [InlineData(InputKind.Word, 0, "", "Uncle Bob\n２", "UncleBob２")]
    public void What_is_typed_is_filtered_and_cut(InputKind kind, int limit, string text, string typed, string expected)
    {
        var field = NewField();
        (field.Kind, field.CharacterLimit) = (kind, limit);
        // Sets the text from code with kind and limit already in place. "by code" stays whole in
        // spite of its limit of 3, and the x typed afterwards finds no room. An emoji counts as
        // one: "ab😀c" fills a limit of 4.
        Edit(text, field);
        Input.Type(typed);
        Frames();
        Assert.Equal(expected, field.Text);
    }

    [Fact]
    public void Editing_ends_before_the_click_that_ends_it()
    {
        var field = Listen(NewField());
        NewButton("send", 0, 500);
        Tap(500, 50);
        Input.Type("a");
        Input.Compose("ni", 2);
        Frames();
        // Text being composed shows in the label but is not yet part of Text, and it hides the
        // placeholder all the same.
        Assert.Equal(("a", "ani", false), (field.Text, field.TextLabel.Text, field.Placeholder!.Enabled));
        Tap(50, 550);
        // The tap on the button first takes over the composed "ni", then ends the edit, and only
        // then clicks, so a handler of the button finds the final text.
        AssertHeard("selected, Visible, changed a, changed ani, LostFocus, end ani, deselected, send");
        Assert.Equal(0, field.TextLabel.Node.Count);
    }

    [Theory]
    [InlineData(Key.Enter, "Done, submitted ab, end ab, deselected")]
    [InlineData(Key.Escape, "changed a, Cancelled, end a, deselected")]
    public void Enter_submits_and_escape_cancels(Key key, string expected)
    {
        var field = Edit("a", NewField());
        field.RestoreOnEscape = true;
        Input.Type("b");
        Frames();
        // Listens only now, so that the change to "ab" is not among the events. Escape brings back
        // the "a" from the start of the edit, which counts as a change.
        Listen(field);
        Input.Press(key);
        Settle();
        AssertHeard(expected);
        Assert.False(SoftKeyboard.Visible);
    }

    [Fact]
    public void A_field_that_kept_the_selection_starts_again_when_pressed()
    {
        var field = Edit("", NewField());
        // Ends the edit but leaves the field selected. A tap must start a new edit even so.
        field.Deactivate();
        Listen(field);
        Tap(500, 50);
        AssertHeard("selected, Visible");

        // While this is above zero, typed text does not reach the field: no change is heard and
        // the edit ends with an empty text.
        Ui.KeysHeld++;
        Input.Type("lost");
        Frames();
        field.Object.Active = false;
        AssertHeard("LostFocus, end ");
    }

    [Fact]
    public void The_mouse_selects_characters_words_and_paragraphs()
    {
        var field = Edit("😀 <b>one two", NewField());
        // Characters are measured from the middle of the label, hence the 500 for a field 1000
        // wide. The 2 puts the pointer just inside the left edge of the character.
        float X(int character) => 500 + field.TextLabel.Info.Chars[character].TopLeft.X + 2;
        Drag(X(2), 80, X(7) - X(2), 0);
        Release();
        // Tags are plain text here and take up characters. The emoji is one character but two
        // units of the string, so the caret is 7 while the mark stands at 8.
        Assert.Equal(("😀 ^<b>on|e two", 7), (Marked(field), field.Caret));

        // Tap waits until the drag can't count as a first click. The two quick taps after it make
        // the second click, which selects the word, and the third, which selects the paragraph.
        Tap(X(10), 80);
        TapAtOnce(X(10), 80);
        Assert.Equal("😀 <b>one ^two|", Marked(field));
        TapAtOnce(X(10), 80);
        Assert.Equal("^😀 <b>one two|", Marked(field));
    }

    [Theory]
    [InlineData(LineType.Single)]
    [InlineData(LineType.MultiNewLine)]
    public void The_caret_stays_in_view(LineType lines)
    {
        var field = Edit(string.Concat(Enumerable.Repeat("some words ", 20)), NewField(width: 300, lines: lines));
        // The field's own 300 x 100 with a margin of one on each side.
        var view = new RectF(-1, -1, 302, 102);
        Assert.True(view.Contains(field.CaretOnScreen.Center));
        Assert.NotEqual(Vector2.Zero, field.TextLabel.Rect.AnchoredPosition);

        Input.Press(Key.Home, Key.Control);
        Settle();
        Assert.Equal(Vector2.Zero, field.TextLabel.Rect.AnchoredPosition);
        Assert.Equal(0, AllocatedOver(70));
    }

    [Fact]
    public void End_stays_on_a_wrapped_line()
    {
        var field = Edit(new string('汉', 20), NewField(width: 300, height: 400, lines: LineType.MultiNewLine));
        new ScriptDriver().Run("key ctrl+home\nkey end");
        // Where the line wraps, one position is both the end of the first line and the start of
        // the second. The caret has to be drawn at the first, and Home then has to lead to 0 and
        // not to the start of the second line.
        Assert.Equal(288, field.CaretOnScreen.X, 1.0);
        new ScriptDriver().Run("key home");
        Assert.Equal(0, field.Caret);
    }

    [Fact]
    public void Tab_skips_fields_that_are_covered()
    {
        var (first, _, third) = (NewField(), NewField(y: 200), NewField(y: 400));
        // Lies exactly over the second field and catches the pointer, so Tab has to go from the
        // first to the third.
        Surface(0, 200, 1000, 100, Red).TakesPointers = true;
        Edit("", first);
        Input.Press(Key.Tab);
        Settle();
        Assert.Same(third, TextInput.Edited);
    }

    static TextInput Edit(string text, TextInput field)
    {
        field.Text = text;
        field.Activate();
        Frames();
        return field;
    }

    static string Marked(TextInput field)
    {
        var (anchor, focus) = (field.SelectionAnchor, field.SelectionFocus);
        var text = field.Text.Insert(focus, "|");
        // The caret's mark goes in first and shifts what is behind it by one. With anchor 2 and
        // focus 0, "ab" becomes "|ab", so "^" goes in at 3 and gives "|ab^".
        return anchor == focus ? text : text.Insert(anchor > focus ? anchor + 1 : anchor, "^");
    }

    TextInput Listen(TextInput field)
    {
        field.Selected.Add(_ => Heard.Add("selected"));
        field.Deselected.Add(_ => Heard.Add("deselected"));
        field.Changed.Add(text => Heard.Add($"changed {text}"));
        field.Submitted.Add(text => Heard.Add($"submitted {text}"));
        field.EndEdit.Add(text => Heard.Add($"end {text}"));
        field.KeyboardChanged.Add(status => Heard.Add(status.ToString()));
        return field;
    }
}
