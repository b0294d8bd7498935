using Silk.NET.OpenGL;

namespace Lumo.Engine;

/// <summary>The layers of a material laid into one picture, so that a face with ten of them costs one lookup a pixel.</summary>
sealed class LayerPicture(int side) : Resident
{
    const int LeastSide = 4, MostSide = 1024;

    readonly GpuTexture _texture = new(side, side, SizedInternalFormat.Rgba8, mipmaps: true);
    int? _stamp;

    public uint Name => _texture.Name;

    int Side => side;

    public static void Update(ref LayerPicture? picture, Material material, ShaderProgram program)
    {
        var stamp = material.Stamp();
        if (picture is not { Present: true } || picture._stamp != stamp)
        {
            var side = SideFor(material);
            if (picture is not { Present: true } || picture.Side != side)
            {
                picture?.Free();
                picture = new LayerPicture(side);
            }

            picture.Draw(material, program);
            picture._stamp = stamp;
        }

        picture.Touch();
    }

    protected override void Delete() => _texture.Dispose();

    /// <summary>As fine as its finest layer, tiling included.</summary>
    static int SideFor(Material material)
    {
        var side = 0f;
        foreach (var property in material.File.Pictures)
        {
            if (material.Textures[property.Picture].OrNull() is not { } texture) continue;
            var pixels = new Vector2(texture.Width, texture.Height) * Vector2.Abs(material.GetTextureScale(property.Name));
            side = Math.Max(side, Math.Max(pixels.X, pixels.Y));
        }

        return (int)BitOperations.RoundUpToPowerOf2((uint)Math.Clamp(side, LeastSide, MostSide >> Math.Clamp(RenderQuality.TextureLimit, 0, 2)));
    }

    void Draw(Material material, ShaderProgram program)
    {
        Gpu.BeginPass(program, _texture.Framebuffer, side, side);
        material.Bind(program, 1);
        Gpu.DrawPass();
        Gpu.Bind(0, Name, Sampling.Clamped);
        Display.Gl.GenerateMipmap(TextureTarget.Texture2D);
    }
}
