namespace Lumo.Engine;

/// <summary>The two colours, 0 to 255, between which the texels of one partition lie.</summary>
internal static class AstcEndpoints
{
    public static int NumbersFor(int mode) => (mode / 4 + 1) * 2;

    /// <summary>None for the modes of high dynamic range.</summary>
    public static (Vector4 From, Vector4 To)? Decode(int mode, Span<int> v)
    {
        if (mode is 5 or 9 or 13)
        {
            for (var i = 0; i < v.Length; i += 2)
            {
                (v[i], v[i + 1]) = (v[i] >> 1 | (v[i + 1] & 0x80), (v[i + 1] >> 1 & 31) - (v[i + 1] >> 1 & 32));
            }
        }

        switch (mode)
        {
            case 0:
                return (Grey(v[0], 255), Grey(v[1], 255));
            case 1:
                var low = v[0] >> 2 | (v[1] & 0xC0);
                return (Grey(low, 255), Grey(low + (v[1] & 63), 255));
            case 4:
                return (Grey(v[0], v[2]), Grey(v[1], v[3]));
            case 5:
                return (Grey(v[0], v[2]), Grey(v[0] + v[1], v[2] + v[3]));
            case 6 or 10:
                return (new Vector4(v[0] * v[3] >> 8, v[1] * v[3] >> 8, v[2] * v[3] >> 8, mode == 10 ? v[4] : 255),
                    new Vector4(v[0], v[1], v[2], mode == 10 ? v[5] : 255));
            case 8 or 9 or 12 or 13:
                var first = new Vector4(v[0], v[2], v[4], mode >= 12 ? v[6] : 255);
                var second = new Vector4(v[1], v[3], v[5], mode >= 12 ? v[7] : mode == 8 ? 255 : 0);
                if (mode is 9 or 13) second += first;
                return second.X + second.Y + second.Z >= first.X + first.Y + first.Z
                    ? (Clamped(first), Clamped(second))
                    : (TowardsBlue(second), TowardsBlue(first));
            default:
                return null;
        }
    }

    static Vector4 Grey(int light, int alpha) => Clamped(new Vector4(light, light, light, alpha));

    static Vector4 TowardsBlue(Vector4 c) =>
        Clamped(c with { X = MathF.Floor((c.X + c.Z) / 2), Y = MathF.Floor((c.Y + c.Z) / 2) });

    static Vector4 Clamped(Vector4 c) => Vector4.Clamp(c, default, new Vector4(255));
}
