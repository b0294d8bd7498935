namespace Lumo.Engine;

/// <summary>What the sun sees of the figures. It is fitted closely round them, so one avatar gets all of it.</summary>
sealed class ShadowMap : Resident
{
    /// <summary>A low sun would stretch shadows over the whole map.</summary>
    const float LowestSun = 0.35f;

    /// <summary>How far behind the figures their shadows still show, in metres.</summary>
    const float Depth = 7;

    /// <summary>How far below a figure the ground may lie, as in a jump, in metres.</summary>
    const float Drop = 1.2f;

    /// <summary>Width of the soft edge, in metres.</summary>
    const float Softness = 0.012f;

    static ShadowMap? _current;

    ShadowMap(int side)
    {
        Side = side;
        (Texture, Framebuffer) = Gpu.MakeDepth(side, side, colors: 0);
    }

    public int Side { get; }

    public uint Texture { get; }

    public uint Framebuffer { get; }

    public static ShadowMap Get()
    {
        if (_current is not { Present: true } || _current.Side != RenderQuality.ShadowSide)
        {
            _current?.Free();
            _current = new ShadowMap(RenderQuality.ShadowSide);
        }

        _current.Touch();
        return _current;
    }

    /// <summary>The box with all the room in which its shadow can fall, down to the ground.</summary>
    public static Hull Swept(Hull box, Vector4 sun)
    {
        var toSun = Raised(sun);
        var way = (toSun * ((box.Max.Y - box.Min.Y + Drop) / -toSun.Y)) with { Y = -Drop };
        return box.With(new Hull(box.Min + way, box.Max + way));
    }

    /// <summary>The lowest ground on which shadows of these figures are looked for.</summary>
    public static float Lowest(Hull casters) => casters.Min.Y - Drop;

    /// <summary>Where the shadow of a box can fall between two heights, soft edge included.</summary>
    public static Hull Falling(Hull box, float low, float high, Vector4 sun)
    {
        const float Edge = 0.1f;
        high = Math.Min(high, box.Max.Y);
        if (low > high) return Hull.Empty;
        var toSun = Raised(sun);
        var (least, most) =
            (toSun * (Math.Max(box.Min.Y - high, 0) / -toSun.Y), toSun * ((box.Max.Y - low) / -toSun.Y));
        var swept = new Hull(box.Min + least, box.Max + least)
            .With(new Hull(box.Min + most, box.Max + most)).Grown(Edge);
        return new Hull(swept.Min with { Y = low }, swept.Max with { Y = high });
    }

    /// <summary>
    /// From the world into the map's clip space. Its size changes in steps and it moves by whole texels, so edges never
    /// crawl.
    /// </summary>
    public Matrix4x4 Fit(Hull casters, ref FrameValues frame)
    {
        var toSun = Matrix4x4.CreateFromQuaternion(Quaternion.Conjugate(Maths.Look(-Raised(frame.Sun), Vector3.UnitZ)));
        var seen = casters.Moved(toSun);
        var size = seen.Max - seen.Min;
        var width = MathF.Pow(1.4f, MathF.Ceiling(MathF.Log(Math.Max(size.X, size.Y) * 1.05f + 0.1f, 1.4f)));
        var texel = width / Side;
        var middle = (Vector3.Round(seen.Center / texel) * texel) with { Z = seen.Center.Z + Depth / 2 };
        var toMap = toSun * Matrix4x4.CreateTranslation(-middle)
            * Matrix4x4.CreateScale(2 / width, 2 / width, 2 / (size.Z + Depth + 0.1f));
        frame.ToShadow = frame.ToWorld * toMap * Matrix4x4.CreateTranslation(Vector3.One) * Matrix4x4.CreateScale(0.5f);
        frame.ShadowTint.W = Math.Clamp(Softness / texel, 0.7f, 2) / Side;
        return toMap;
    }

    protected override void Delete()
    {
        Display.Gl.DeleteFramebuffer(Framebuffer);
        Display.Gl.DeleteTexture(Texture);
    }

    static Vector3 Raised(Vector4 sun) =>
        Vector3.Normalize(new Vector3(sun.X + 1e-4f, Math.Max(sun.Y, LowestSun), sun.Z));
}
