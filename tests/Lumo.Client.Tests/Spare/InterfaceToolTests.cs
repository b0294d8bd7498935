/*
 * Checks helpers of the interface: cutting texts to a label's width, loading textures by name, and
 * the full-screen catcher that closes on a tap. Labels and catchers are placed under the shared
 * _canvas, which the constructor equips with a Canvas and a PointerGate. Catchers also share the
 * static currentScreenButton, which names the current one.
 */
using Lumo.App.Panel;
using Lumo.App.Tool;

namespace Lumo.Client.Tests;

public class InterfaceToolTests : ClientTest
{
    readonly SceneObject _canvas = new("canvas", rect: true);

    public InterfaceToolTests() => _canvas.Add<Canvas>().Add<PointerGate>();

    [Theory]
    [InlineData("Hi 😀", 400, "^Hi 😀$")]
    [InlineData("A name that is far too long for its label", 300, "^A name.{0,12}…$")]
    [InlineData("😀😀😀😀😀😀😀😀😀😀😀😀", 300, "^(😀){2,10}…$")]
    [InlineData("Wide", 1, "^…$")]
    public void Texts_are_cut_between_whole_characters(string text, float width, string pattern)
    {
        var label = new SceneObject("label", _canvas.Node).Add<Label>();
        (label.Size, label.Rect.SizeDelta) = (40, new Vector2(width, 60));
        // An emoji takes two chars, so a cut between them would leave half of one and miss the
        // pattern. At width 1 only the ellipsis remains.
        Assert.Matches(pattern, DataTool.SetTextWithEllipsis(label, text));
    }

    [Fact]
    public void Textures_by_name_come_later_and_go_with_their_provider()
    {
        var textures = new BasicTextureProvider();
        Assert.Null(textures.GetTextureByName("pat_colormask_00"));
        // The first call returns null, so the name is asked for again until the texture is there.
        // Upper and lower case don't matter.
        Until(() => textures.GetTextureByName("PAT_colormask_00"));
        var texture = textures.GetTextureByName("pat_colormask_00")!;
        textures.Cleanup();
        // The reference is still held here; it turns false once the texture itself is destroyed.
        Until(() => !texture);
    }

    [Fact]
    public void Closing_an_older_catcher_leaves_the_newer_one_current()
    {
        var older = FullScreenControl.Create(_canvas.Node, null)!;
        var newer = FullScreenControl.Create(_canvas.Node, null)!;
        older.DestroySelf();
        Assert.Same(newer, FullScreenControl.currentScreenButton);
        newer.DestroySelf();
        Assert.Null(FullScreenControl.currentScreenButton);
    }

    [Fact]
    public void Only_a_still_tap_closes_the_catcher()
    {
        var taps = 0;
        var catcher = FullScreenControl.Create(_canvas.Node, () => taps++)!;
        Frames();
        Input.Feed(TouchPhase.Began, new Vector2(500, 500));
        Frames();
        // One unit of movement between press and release is already enough not to count as a tap.
        Input.Feed(TouchPhase.Ended, new Vector2(501, 500));
        Frames();
        Assert.Equal((0, true), (taps, catcher.Alive));

        Input.Tap(new Vector2(500, 500));
        Frames(3);
        Assert.Equal((1, false), (taps, catcher.Alive));
    }
}
