namespace Lumo.Benchmarks;

/// <summary>What happens to good bytes on a bad day.</summary>
static class Damage
{
    public static T Pick<T>(this Random random, params IReadOnlyList<T> choices) => choices[random.Next(choices.Count)];

    public static byte[] Noise(this Random random, int most)
    {
        var bytes = new byte[random.Next(1, most + 1)];
        random.NextBytes(bytes);
        return bytes;
    }

    public static byte[] Spoil(this Random random, byte[] good)
    {
        if (good.Length == 0) return random.Noise(8);

        var at = random.Next(good.Length);
        return random.Next(6) switch
        {
            0 => good[..at],
            1 => [.. good[..at], (byte)(good[at] ^ (1 << random.Next(8))), .. good[(at + 1)..]],
            2 => [.. good[..at], .. random.Noise(8), .. good[at..]],
            3 => [.. good[..at], .. good[random.Next(at, good.Length)..]],

            // Runs of these open groups, arrays and numbers that never end.
            4 => [.. good[..at], .. Enumerable.Repeat(random.Pick<byte>(0x0B, 0xFF, 0x5B, 0x39), random.Next(1, 2000)),
                .. good[at..]],
            _ => random.Noise(64),
        };
    }
}
