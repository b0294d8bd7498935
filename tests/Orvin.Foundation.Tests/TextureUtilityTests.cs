/*
 * Checks scaling, colour and neighbourhood filters and screen shots by comparing pixels. Small
 * grey textures make the expected values easy to work out, and only their red channel is read. The
 * scaling calls change the texture they are given, while the filters return their result.
 */
namespace Orvin.Foundation.Tests;

public class TextureUtilityTests() : EngineTest(options => options.Output = Output.Offscreen)
{
    [Fact]
    public void Scaling_changes_the_texture_itself()
    {
        var smooth = Grey(2, 0, 200, 40, 240);
        Utility.Texture.ScaleBilinear(smooth, 4, 2);
        // The step is (source size - 1) / target size: 1/4 of 200 across gives 50, and 1/2 of 40
        // down gives 20. The last column therefore stops at 150.
        Assert.Equal([0, 50, 100, 150, 20, 70, 120, 170], Reds(smooth));

        var blocky = Grey(2, 1, 2, 3, 4);
        Utility.Texture.ScalePoint(blocky, 4, 2);
        Assert.Equal([1, 1, 2, 2, 3, 3, 4, 4], Reds(blocky));

        var dot = Grey(1, 9);
        Utility.Texture.ScaleBilinear(dot, 2, 1);
        Assert.Equal([9, 9], Reds(dot));
    }

    [Fact]
    public void Colour_filters()
    {
        var pixel = Texture.FromPixels(1, 1, [255, 0, 45, 128]);
        Assert.Equal([81, 77, 67, 128], Utility.Texture.SetSepia(pixel).Pixels);
        // (255 + 0 + 45) / 3 = 100. Grey and negative set alpha to 255, whereas sepia keeps 128.
        Assert.Equal([100, 100, 100, 255], Utility.Texture.SetGrayscale(pixel).Pixels);
        Assert.Equal([0, 255, 210, 255], Utility.Texture.SetNegative(pixel).Pixels);
    }

    [Fact]
    public void Neighbourhood_filters()
    {
        var spot = Grey(3, 16, 16, 16, 16, 32, 16, 16, 16, 48);
        // Weights 1 2 1, 2 4 2, 1 2 1 over 16 give 16 + 4 + 2 = 22. The result lands in the first
        // pixel of the 3 by 3 block, and the others stay 0.
        Assert.Equal([22, 0, 0, 0, 0, 0, 0, 0, 0], Reds(Utility.Texture.SetSoft(spot)));
        // Nine times the centre less its eight neighbours: 288 - 160 = 128.
        Assert.Equal(128, Reds(Utility.Texture.SetSharp(spot))[0]);
        Assert.InRange(Reds(Utility.Texture.SetRelief(spot))[0], 111, 112);
        // Each block takes one sample, not its mean: the first shows the 32 at its far corner,
        // where the mean would be 20. Samples past the edge are clamped to it.
        Assert.Equal([32, 32, 16, 32, 32, 16, 16, 16, 48], Reds(Utility.Texture.SetPixelate(spot, 2)));
        Assert.Contains(Reds(Utility.Texture.SetFoggy(spot)).Sum(), new[] { 32, 48 });
        Refused("Size is invalid.", () => Utility.Texture.SetPixelate(spot, 0));
    }

    /// <summary>
    /// An asked size of zero keeps the rectangle's own size.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 200, 100)]
    [InlineData(40, 30, 40, 30)]
    public void A_screen_shot_shows_its_rectangle_of_the_virtual_screen(int askedWidth, int askedHeight, int width,
        int height)
    {
        Folder.Write("content/resources/Corner.xml",
            """<Box At="fill"><Use.Canvas/><Box At="bottomright" W="100" H="100" Back="#FF0000"/></Box>""");
        Restart();
        var canvas = EngineObject.Copy(Assets.Load<SceneObject>("Corner")!);
        canvas.Node.Run(Utility.Texture.SaveScreenShot(
            Folder["shot.jpg"], new RectF(880, 0, 200, 100), new Vector2(askedWidth, askedHeight)));
        Frames(2);

        var shot = Texture.Decode(File.ReadAllBytes(Folder["shot.jpg"]), readable: true)!;
        // JPEG is lossy, so red is accepted within a margin. The box fills the right half of the
        // rectangle, hence the checks at one and three quarters of the width.
        bool IsRed(int x) => shot.Pixels.AsSpan((height / 2 * width + x) * 4) is [> 240, < 20, < 20, ..];
        Assert.Equal((width, height, false, true), (shot.Width, shot.Height, IsRed(width / 4), IsRed(width * 3 / 4)));
    }

    static Texture Grey(int width, params byte[] values) =>
        Texture.FromPixels(
            width, values.Length / width, [.. values.SelectMany(value => new byte[] { value, value, value, 255 })]);

    static int[] Reds(Texture texture) => [.. texture.Pixels!.Chunk(4).Select(pixel => pixel[0])];
}
