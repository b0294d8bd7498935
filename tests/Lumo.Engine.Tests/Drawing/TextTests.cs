namespace Lumo.Engine.Tests.Drawing;

public class TextTests : CanvasTest
{
    [Theory]
    [InlineData("hello brave world", 230, "hello brave |world")]
    [InlineData("今天天气真好", 160, "今天天气|真好")]
    [InlineData("今天天气，真好", 160, "今天天|气，真好")]
    [InlineData("今天天（真好）", 160, "今天天|（真好）")]
    [InlineData("你好Lumo", 140, "你好|Lumo")]
    [InlineData("0000000000", 115, "00000|00000")]
    [InlineData("a\n\nb\n", 500, "a\n|\n|b\n|")]
    [InlineData("<b>今天</b><color=red>天气真</color>", 160, "今天天气|真")]
    public void Lines_break_where_a_reader_expects(string text, float width, string expected)
    {
        var label = Text(text, width);
        Assert.Equal(expected, LinesOf(label));
        Assert.Equal(label.LineCount * 48, label.PreferredHeight);
    }

    [Theory]
    [InlineData("今天天气真好啊", 240, "今天天气|真好啊")]
    [InlineData("Then it is yours for good", 400, "Then it is |yours for good")]
    [InlineData("a extraordinarily", 290, "a |extraordinarily")]
    [InlineData("one", 400, "one")]
    public void Even_lines_leave_no_single_word_behind(string text, float width, string expected)
    {
        var label = Text(text, width);
        label.Even = true;
        Assert.Equal(expected, LinesOf(label));
        Assert.True(float.IsFinite(label.PreferredWidth));
    }

    [Fact]
    public void Quotation_marks_are_as_wide_as_the_Chinese_around_them()
    {
        Assert.Equal(160, Text("“今天”").PreferredWidth);
        Assert.InRange(Text("“it’s”").PreferredWidth, 1, 130);
    }

    [Theory]
    [InlineData("محمد", "د|م|ح|م")]
    [InlineData("Mo, שלום 12:30 לך! 7", "M|o|,| |7| |!|ך|ל| |1|2|:|3|0| |ם|ו|ל|ש")]
    public void Arabic_and_Hebrew_are_read_from_the_right(string text, string fromLeft)
    {
        var letters = Text(text, 2000).Info.Chars.OrderBy(letter => letter.TopLeft.X);
        Assert.Equal(fromLeft, string.Join('|', letters.Select(letter => text[letter.StringIndex])));
    }

    [Theory]
    [InlineData("<b><i>a</i></b><size=60>b</size><s>c</s>", 3)]
    [InlineData("<color=#FF000080>a</color><font=\"SourceHanSansSC-Bold SDF\">b</font>", 2)]
    [InlineData("<u>a", 4)]
    [InlineData("<color=nonsense>", 16)]
    [InlineData("1<2<b>3", 4)]
    [InlineData("<noparse><b></noparse><b>", 3)]
    [InlineData("</color></size><size=>", 7)]
    [InlineData("<sprite=3183>5", 2)]
    [InlineData("😀👨‍👩‍👧e\u0301", 3)]
    public void Tags_take_no_place_and_anything_else_shows(string text, int characters) =>
        Assert.Equal(characters, Text(text).Info.Chars.Count);

    [Fact]
    public void A_label_of_its_preferred_width_needs_one_line_and_an_empty_one_none()
    {
        var label = Text("");
        Assert.Equal((0, 0), (label.PreferredHeight, label.LineCount));
        foreach (var text in (string[])["Don’t wait, AVATAR", "海港 😀 <b>bold</b>", "<sprite=3184>12,480 "])
        {
            label.Text = text;
            label.Rect.SetSize(Axis.Horizontal, label.PreferredWidth);
            Assert.Equal(1, label.LineCount);
            label.Rect.SetSize(Axis.Horizontal, label.PreferredWidth - 2);
            Assert.Equal(2, label.LineCount);
        }
    }

    static string LinesOf(RichLabel label)
    {
        var info = label.Info;
        return string.Join('|', info.Lines.Select((_, n) =>
            string.Concat(info.Chars.Where(c => c.Line == n).Select(c => label.Text[c.StringIndex]))));
    }

    [Fact]
    public void Cut_text_ends_inside_its_box()
    {
        var label = Text("一二三四五六七八九十一二三四五", 200);
        (label.MaxLines, label.Cut, label.LineSpacing) = (2, TextCut.Ellipsis, -10);
        Assert.Equal(92, label.PreferredHeight);
        Assert.Equal(9, label.Info.Chars.Count);
        Assert.InRange(label.Info.Lines[1].Extents.Width, 161, 200);
        Assert.Equal(5, label.CountThatFits(label.Text, new Vector2(200, 60)));
        label.Wrap = false;
        Assert.Equal(3, label.CountThatFits("一 二三", new Vector2(100, 60)));
    }

    [Fact]
    public void Links_are_found_on_every_line_they_cover()
    {
        var label = Text("你好<link=\"user: a=😀\">米拉同学</link>早", 160);
        Assert.Equal([new TextLink("user: a=😀", "米拉同学")], label.Info.Links);
        Vector2[] points = [new(20, 380), new(100, 380), new(60, 330), new(100, 330), new(100, 100)];
        Assert.Equal([-1, 0, 0, -1, -1], points.Select(label.LinkAt));
    }

    [Fact]
    public void A_missing_font_is_named_at_the_start()
    {
        Directory.CreateDirectory(Options.Style = Folder["style"]);
        Assert.Contains("regular.otf", Assert.Throws<StartFailure>(Restart).Message);
    }
}
