namespace Lumo.Engine;

/// <summary>The alpha of a square picture, as far as it decides whether a triangle is worth drawing.</summary>
readonly ref struct Mask(ReadOnlySpan<byte> rgba, int side)
{
    /// <summary>Texels between the places that are looked at.</summary>
    const float Step = 2;

    readonly ReadOnlySpan<byte> _rgba = rgba;

    public bool Hides(Vector2 a, Vector2 b, Vector2 c)
    {
        var longest = Math.Max(Vector2.Distance(a, b), Math.Max(Vector2.Distance(b, c), Vector2.Distance(c, a)));
        var steps = (int)(Math.Min(longest, 1) * side / Step) + 1;
        for (var i = 0; i <= steps; i++)
        {
            for (var k = 0; i + k <= steps; k++)
            {
                if (Shows(a + ((b - a) * i + (c - a) * k) / steps)) return false;
            }
        }

        return true;
    }

    bool Shows(Vector2 uv)
    {
        var (x, y) = (Math.Clamp((int)(uv.X * side), 0, side - 1), Math.Clamp((int)(uv.Y * side), 0, side - 1));
        return _rgba[(y * side + x) * 4 + 3] > 32;
    }
}
