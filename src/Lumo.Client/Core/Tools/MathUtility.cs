namespace Lumo;

public static class MathUtility
{
    const int LargestVarInt = (1 << 28) - 1;

    /// <summary>Carries a value from one range into another; clamping tests the lower bound first.</summary>
    public static float Map(float value, float from1, float to1, float from2, float to2, bool clamp = false)
    {
        var mapped = (value - from1) / (to1 - from1) * (to2 - from2) + from2;
        if (!clamp) return mapped;
        return mapped < from2 ? from2 : Math.Min(mapped, to2);
    }

    /// <summary>
    /// The hypotenuse of two legs or, with the flag, the other leg of a hypotenuse and a leg. 0 unless both are
    /// positive.
    /// </summary>
    public static float PythagoreanTheorem(float side1, float side2, bool resultIsLong = false)
    {
        if (side1 <= 0 || side2 <= 0) return 0;
        return resultIsLong ? MathF.Sqrt(MathF.Abs(side1 * side1 - side2 * side2)) : float.Hypot(side1, side2);
    }

    public static float CalculateAverage(List<float>? values)
    {
        if (values is null or []) return 0;
        var sum = 0f;
        foreach (var value in values) sum += value;
        return sum / values.Count;
    }

    /// <summary>The varint of protocol buffers, for values that fit four bytes.</summary>
    public static byte[] Int2VarInt(int input)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(input);
        ArgumentOutOfRangeException.ThrowIfGreaterThan(input, LargestVarInt);
        Span<byte> bytes = stackalloc byte[4];
        var count = 0;
        for (; input >= 0x80; input >>= 7) bytes[count++] = (byte)(input | 0x80);
        bytes[count++] = (byte)input;
        return bytes[..count].ToArray();
    }

    /// <summary>Exactly the same or the opposite direction; never for a zero vector.</summary>
    public static bool IsParallel(Vector3 a, Vector3 b) =>
        MathF.Abs(Vector3.Dot(Vector3.Normalize(a), Vector3.Normalize(b))) == 1;
}
