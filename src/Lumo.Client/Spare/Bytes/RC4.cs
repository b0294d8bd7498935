using System.Text;

namespace Lumo;

/// <summary>
/// Scrambles bytes with 256 bytes of RC4 keystream, used over and over. It hides data from a glance, not from an
/// attacker.
/// </summary>
public class RC4
{
    const int Size = 256;

    /// <summary>The state after the key schedule; none for an empty key.</summary>
    public static byte[]? initKey(string aKey)
    {
        var key = Encoding.ASCII.GetBytes(aKey);
        if (key.Length == 0) return null;
        byte[] state = [.. Enumerable.Range(0, Size).Select(i => (byte)i)];
        for (int i = 0, j = 0; i < Size; i++)
        {
            j = (j + state[i] + key[i % key.Length]) % Size;
            (state[i], state[j]) = (state[j], state[i]);
        }

        return state;
    }

    public static byte[] getComplexKey(string key)
    {
        var state = initKey(key) ?? throw new ArgumentException("The key is empty.", nameof(key));
        var stream = new byte[Size];
        for (int n = 0, y = 0; n < Size; n++)
        {
            var x = (n + 1) % Size;
            y = (y + state[x]) % Size;
            (state[x], state[y]) = (state[y], state[x]);
            stream[n] = state[(state[x] + state[y]) % Size];
        }

        return stream;
    }

    /// <summary>Scrambles or restores the first bytes in place, with the keystream from a position on.</summary>
    public static void RC4Custom(byte[] input, byte[] key, int pos, int len)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(key.Length, Size);
        foreach (ref var value in input.AsSpan(0, len)) value ^= key[(byte)pos++];
    }
}
