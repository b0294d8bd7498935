/*
 * Runs short scripts through a ScriptDriver against widgets built on an offscreen canvas and
 * checks what the widgets heard, where they ended up and how a failing line is reported. The
 * helpers inherited from WidgetTest build the widgets, and buttons add their names to Heard, so
 * the order of the words shows the order of the clicks.
 */
namespace Lumo.Engine.Tests.Widgets;

public class ScriptTests() : WidgetTest(Output.Offscreen)
{
    /// <summary>
    /// Shorter than the 0.5 that the save button takes to go, so the long script has to raise it
    /// with its own patience line, while lines meant to fail give up soon.
    /// </summary>
    readonly ScriptDriver _driver = new() { Patience = 0.05 };

    [Fact]
    public void A_script_fills_a_form_and_waits_for_what_follows()
    {
        var field = NewField(y: 1200);
        field.Name = "name";
        var save = NewButton("save", 0, 1500);
        // Contains "Save now" as well: a tap that took any partial match could land here and
        // "question" would be heard.
        Text("Do you want to Save now?", 200, NewButton("question", 300, 1500).Node).Rect.SizeDelta = new Vector2(200);
        Text("Save now", 200, save.Node).Rect.SizeDelta = new Vector2(200);
        var area = NewArea(1000, 5000);
        area.Name = "Page(Clone)";
        NewButton("row", 0, 4800, parent: area.Content);
        // Runs after the handler from NewButton, so a tap on this row is heard as "row, second"
        // and one on the other row as "row" alone.
        NewButton("row", 0, 4400, parent: area.Content).Clicked.Add(() => Heard.Add("second"));
        save.Clicked.Add(() => save.After(0.5f, () => save.Object.Active = false));
        _driver.AddVerb("say", line => Heard.Add(line.Word("the word")));
        _driver.PictureFolder = Folder["pictures"];

        _driver.Run("""
            patience 5
            # the form
            tap name
            compose ni hao
            type "你好 \"x\""
            tap text "Save now"
            wait gone save
            say gone
            tap Page/row[2]
            drag Page by 0 300 in 0.1
            wheel 500 500 1
            wait 0.6
            picture end
            """);

        Assert.Equal("你好 \"x\"", field.Text);
        AssertHeard("save, gone, row, second");
        // The drag gives 300 and one notch of the wheel 240.
        Assert.Equal(540, area.Offset.Y, 2.0);
        Assert.Equal(1170, Texture.Decode(File.ReadAllBytes(Path.Combine(Folder["pictures"], "end.png")))!.Height);
    }

    [Fact]
    public void Words_on_the_button_of_their_card_are_tapped_like_it()
    {
        var card = Box(0, 0, 400, 400);
        NewButton("details", 0, 0, 400, card);
        Text("Life jacket", 200, card).Rect.SizeDelta = new Vector2(200);
        _driver.Run("tap text \"Life jacket\"");
        AssertHeard("details");
    }

    [Theory]
    [InlineData("tap covered", "\"covered\" is covered by Canvas/cover")]
    [InlineData("tap locked", "\"locked\" is disabled")]
    [InlineData("tap away", "\"away\" is out of sight")]
    [InlineData("wait nothing", "\"nothing\" is not there, or switched off")]
    [InlineData("wait gone cover", "\"cover\" is still shown")]
    [InlineData("type hello", "no text field is being edited")]
    [InlineData("tap 10 up", "y must be a number, not \"up\"")]
    [InlineData("key ctrl+7", "there is no key \"7\"")]
    [InlineData("wait 0 seconds", "\"seconds\" is not understood")]
    [InlineData("type \"open", "a quotation mark is not closed")]
    [InlineData("jump", "unknown verb")]
    public void A_failing_line_says_where_and_why(string line, string reason)
    {
        // Stands at the same place as the next button, which is made later and so lies on top of
        // it.
        NewButton("covered", 0, 0);
        NewButton("cover", 0, 0);
        NewButton("locked", 300, 0).Interactable = false;
        NewButton("away", 5000, 0);
        // The leading line break puts the tested line second. The tap behind it would be heard if
        // the script went on after a failure.
        var failure = Assert.Throws<ScriptException>(() => _driver.Run($"\n{line}\ntap cover"));
        Assert.StartsWith($"script:2: {line}: {reason}", failure.Message);
        AssertHeard("");
    }
}
