/*
 * Edits text in the input dialog of the demo scene, with the pop-up menu, keyboard shortcuts,
 * length limits and the soft keyboard. Open must run first, because Field and Control look the
 * input up by name on each use. Most tests send input through Play and then compare the text, the
 * selection and the callbacks heard.
 */
using Lumo.App.Panel;
using Lumo.App.UI;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class TextBoxTests : ClientTest
{
    static TextInput Field => SceneObject.Find("iptContent")!.Get<TextInput>()!;

    static LumoTextInputControl Control => Field.Get<LumoTextInputControl>()!;

    /// <summary>
    /// Lists the menu's choices by button name, in the order they are found, so the tests can
    /// compare it as a whole.
    /// </summary>
    static IEnumerable<string> Offered
    {
        get
        {
            var buttons = new List<Button>();
            SceneObject.Find("popupRoot")!.AllInChildren(buttons);
            return buttons.Select(button => button.Name.Replace("Button", ""));
        }
    }

    [Theory]
    [InlineData(LanguageCode.English)]
    [InlineData(LanguageCode.ChineseSimplified)]
    public void The_menu_cuts_and_pastes_without_ending_the_edit(LanguageCode language)
    {
        Open(language);
        var ends = 0;
        Field.EndEdit.Add(_ => ends++);
        Play("tap iptContent\ntype \"a😀b 你好\"\nkey left\nkey left");
        // Two steps left of the end the caret stands behind four characters: a, the emoji, b and
        // the space. The emoji takes two chars in a string, so the string position is 5.
        Assert.Equal((4, 5), (Field.Caret, Control.CharacterPosToStringPos(Field.Caret)));
        Assert.False(Control.popupShowed);

        Play("wait 0.5\nhold iptContent 0.5");
        // With nothing selected there is nothing to cut or copy.
        Assert.Equal(["selectAll"], Offered);
        Play($"tap selectAllButton\nwait cutButton\nwait 0.3\npicture menu-{language}");
        Assert.Equal(["cut", "copy", "selectAll"], Offered);
        Play("hold cutButton 0.5\nwait gone popupRoot");
        Assert.Equal(("", "a😀b 你好"), (Field.Text, Clipboard.Text));

        (Clipboard.Text, Field.CharacterLimit) = ("x\r\ny😀😀", 3);
        Play("hold iptContent 0.5\ntap pasteButton");
        // Line breaks are dropped, and the limit counts whole characters: x, y and one emoji make
        // 3, although the string has four chars.
        Assert.Equal("xy😀", Field.Text);
        Play("key ctrl+z");
        // One undo takes back the whole paste. No end of edit has been heard through all of this,
        // and the field is still selected.
        Assert.Equal(("", 0, true), (Field.Text, ends, Control.selected));
    }

    [Fact]
    public void The_menu_stays_on_the_screen()
    {
        Open();
        // Near the top right corner there is no room for the menu above the field or to its right.
        Field.Node.Position = new Vector3(900, Screen.Height - 70, 0);
        Clipboard.Text = "x";
        Field.Text = "a text that reaches far right";
        Play("hold iptContent 0.5\nwait pasteButton");
        Span<Vector3> corners = stackalloc Vector3[4];
        SceneObject.Find("popupRoot")!.Rect.Corners(corners);
        // The menu keeps 20 units from the right edge, and the next check has it hang below the
        // field.
        Assert.Equal(Screen.Width - 20, corners[2].X, tolerance: 1f);
        Assert.True(corners[2].Y < Field.Node.Position.Y);
    }

    [Theory]
    [InlineData(false, "tap 540 20", false)]
    [InlineData(true, "tap 540 20", true)]
    [InlineData(true, "key enter", false)]
    [InlineData(true, "key back", false)]
    public void An_edit_ends(bool manual, string action, bool goesOn)
    {
        Open();
        var heard = "";
        Control.manualDeselect = manual;
        Control.onSelected += () => heard += "+";
        Control.onDeselected += () => heard += "-";
        Play($"tap iptContent\ntype hi\n{action}");
        Frames(2);
        // With manualDeselect a tap elsewhere still reports the end, but the field stays selected.
        // Enter and back end the edit either way.
        Assert.Equal(("+-", goesOn), (heard, Control.selected));
    }

    [Fact]
    public void A_panel_rises_above_the_keyboard_and_settles_where_its_owner_wants()
    {
        Open();
        var panel = Field.Rect;
        Control.detectRectTransform = Control.movableRectTransform = panel;
        (SoftKeyboard.Height, Control.followKeyboard) = (1900, true);
        Play("tap iptContent");
        Frames(60);
        // Position plus the area's lower bound is the panel's bottom edge, which must rest on top
        // of the keyboard.
        Assert.Equal(1900, panel.Position.Y + panel.Area.Y, tolerance: 2f);

        // Set only after the rise, so the panel must settle here and not where it started.
        Control.originalPos = 30;
        Control.DeselectInputField();
        Frames(60);
        Assert.Equal(30, panel.AnchoredPosition.Y);
    }

    [Fact]
    public void A_field_grows_to_its_last_line_and_shrinks_again()
    {
        Open();
        (Field.Lines, Control.maxLineCount) = (LineType.MultiNewLine, 4);
        var heights = Array.ConvertAll([1, 3, 4, 9, 1], lines =>
        {
            Field.Text = string.Join('\n', Enumerable.Repeat("line", lines));
            Frames();
            return Field.Rect.Area.Height;
        });
        Assert.True(heights[0] < heights[1] && heights[1] < heights[2]);
        // Nine lines are as high as the maximum of four, and going back to one line gives the
        // first height again.
        Assert.Equal((heights[2], heights[0]), (heights[3], heights[4]));
    }

    [Theory]
    [InlineData("abcdefghijklmnopqrstuvwxyz", "abcdefgh")]
    [InlineData("一二三四五六", "一二三四")]
    [InlineData("ab一c二三四", "ab一c二三")]
    [InlineData("一二三😀", "一二三")]
    public void Narrow_characters_count_half(string pasted, string kept)
    {
        Open();
        var limit = Field.Add<InputFieldCharacterLimit>();
        Field.CharacterLimit = 4;
        Clipboard.Text = pasted;
        Play("tap iptContent\ntype xxxxxx\nkey ctrl+a\nkey ctrl+v");
        // Narrow letters weigh half: eight of them fill a limit of 4. In the mixed case three
        // halves and three wholes make 4.5, which is still kept, while one more wide character is
        // not. The emoji goes as a whole, never leaving half of its pair.
        Assert.Equal(kept, Field.Text);
        Assert.InRange(limit.CharacterCount, 3, 4);
    }

    [Fact]
    public void Tokens_mark_their_spans()
    {
        var mention = new TextTokenColorDefine { startToken = "@", endToken = " " };
        Assert.Equal([(2, 6), (8, 11)], mention.SpansIn("a @bo b @c @open"));
        Assert.Empty(new TextTokenColorDefine { startToken = "@" }.SpansIn("@a b"));
    }

    void Open(LanguageCode language = LanguageCode.English)
    {
        LoadDemo(language);
        UIDialogManager.Instance.ShowDialog2ButtonsWithInput("Name", "Hint", "No", "Yes", null);
        // The lookups by name work only once the dialog's input is there.
        Play("wait iptContent");
    }
}
