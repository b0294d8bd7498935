using Silk.NET.OpenGL;

namespace Lumo.Engine.Tests.Drawing;

public class TextureTests() : CanvasTest(Output.Offscreen)
{
    [Fact]
    public void Files_keep_rows_and_alpha_also_after_the_driver_has_taken_the_pixels()
    {
        byte[] pixels = [255, 0, 0, 255, 10, 200, 30, 7, 0, 0, 255, 128, 1, 2, 3, 0];
        var file = Texture.FromPixels(1, 4, pixels).ToPng();
        using (var seen = SkiaSharp.SKBitmap.Decode(file)) Assert.Equal(SkiaSharp.SKColors.Red, seen.GetPixel(0, 3));

        var shown = Box(0, 0, 10, 10).Add<RawImage>().Texture = Texture.Decode(file)!;
        Frames();
        Assert.Null(shown.Pixels);
        Assert.Equal(pixels, Texture.Decode(shown.ToPng(), readable: true)!.Pixels);
    }

    [Fact]
    public void Large_pictures_are_scaled_and_other_files_refused()
    {
        var file = Texture.FromPixels(400, 100, Enumerable.Repeat((byte)255, 160_000).ToArray()).ToJpeg(90);
        var small = Texture.Decode(file, longestSide: 80, readable: true)!;
        Assert.Equal((80, 20), (small.Width, small.Height));
        Assert.All(small.Pixels!, channel => Assert.Equal(255, channel));
        Assert.All((byte[][])[[], "GIF89a"u8.ToArray(), file[..(file.Length / 2)]],
            other => Assert.Null(Texture.Decode(other)));

        EngineObject.DestroyNow(Texture.White);
        Assert.True(Texture.White.Alive);
    }

    [Theory]
    [InlineData(4, InternalFormat.CompressedRgbaAstc4x4)]
    [InlineData(5, InternalFormat.CompressedRgbaAstc5x5)]
    [InlineData(8, InternalFormat.CompressedRgbaAstc8x8)]
    [InlineData(12, InternalFormat.CompressedRgbaAstc12x12)]
    public void Blocks_decode_as_the_driver_decodes_them(int side, InternalFormat format)
    {
        Assert.SkipUnless(
            Display.HasExtension("GL_KHR_texture_compression_astc_ldr"), "The driver has no decoder to compare with.");
        var size = 48 * side - 1;
        var blocks = new byte[48 * 48 * 16];
        var random = new Random(side);
        for (var at = 0; at < blocks.Length; at += 16)
        {
            var block = new byte[16];
            do random.NextBytes(block);
            while (AstcDecoder.Decode(1, 1, side, block) is [255, 0, 255, 255]
                || (block[0] == 0xFC && block[1] % 2 == 1));
            block.CopyTo(blocks, at);
        }

        var ours = Texture.FromBlocks(size, size, side, blocks).ReadPixels();
        var drivers = DecodeByDriver(size, format, blocks);
        Assert.Equal(0, Enumerable.Range(0, ours.Length).Count(i => Math.Abs(ours[i] - drivers[i]) > 1));
        Assert.Throws<ArgumentException>(() => Texture.FromBlocks(size + 2, size, side, blocks));
    }

    static byte[] DecodeByDriver(int size, InternalFormat format, byte[] blocks)
    {
        var target = new RenderTexture(size, size, TextureForm.Color8);
        var gl = Display.Gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.Framebuffer);
        gl.BindTexture(TextureTarget.Texture2D, gl.GenTexture());
        gl.CompressedTexImage2D(TextureTarget.Texture2D, 0, format, (uint)size, (uint)size, 0, (uint)blocks.Length,
            (ReadOnlySpan<byte>)blocks);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.Nearest);
        var program = gl.CreateProgram();
        Attach(ShaderType.VertexShader,
            "void main() { gl_Position = vec4(gl_VertexID % 2 * 4 - 1, gl_VertexID / 2 * 4 - 1, 0, 1); }");
        Attach(ShaderType.FragmentShader,
            "uniform sampler2D t; out highp vec4 c; void main() { c = texelFetch(t, ivec2(gl_FragCoord.xy), 0); }");
        gl.LinkProgram(program);
        Display.ResetGlState();
        gl.UseProgram(program);
        gl.Viewport(0, 0, (uint)size, (uint)size);
        gl.DrawArrays(PrimitiveType.Triangles, 0, 3);
        var pixels = new byte[size * size * 4];
        gl.ReadPixels(0, 0, (uint)size, (uint)size, PixelFormat.Rgba, PixelType.UnsignedByte, pixels.AsSpan());
        return pixels;

        void Attach(ShaderType type, string source)
        {
            var shader = gl.CreateShader(type);
            gl.ShaderSource(shader, "#version 300 es\n" + source);
            gl.CompileShader(shader);
            gl.AttachShader(program, shader);
        }
    }
}
