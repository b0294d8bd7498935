namespace Lumo.Engine;

/// <summary>
/// ASTC's packed sequences: each number has some plain bits and, above them, may have a digit to the base 3 or 5.
/// </summary>
internal readonly struct AstcNumbers
{
    /// <summary>How many values a number can take, by the index that blocks use.</summary>
    public static ReadOnlySpan<int> Ranges =>
        [2, 3, 4, 5, 6, 8, 10, 12, 16, 20, 24, 32, 40, 48, 64, 80, 96, 128, 160, 192, 256];

    readonly int _range, _bits, _base;

    public AstcNumbers(int rangeIndex)
    {
        _range = Ranges[rangeIndex];
        _bits = BitOperations.TrailingZeroCount(_range);
        _base = _range >> _bits;
    }

    public int BitsFor(int count) =>
        count * _bits + _base switch { 3 => (8 * count + 4) / 5, 5 => (7 * count + 2) / 3, _ => 0 };

    /// <summary>Reads from the lowest bit on.</summary>
    public void Read(UInt128 source, Span<int> numbers)
    {
        source &= (UInt128.One << BitsFor(numbers.Length)) - 1;
        ReadOnlySpan<int> digitBits = _base switch { 3 => [2, 2, 1, 2, 1], 5 => [3, 2, 2], _ => [0] };
        Span<int> low = stackalloc int[5], high = stackalloc int[5];
        for (var first = 0; first < numbers.Length; first += digitBits.Length)
        {
            int packed = 0, filled = 0;
            for (var i = 0; i < digitBits.Length; filled += digitBits[i++])
            {
                low[i] = Take(ref source, _bits);
                packed |= Take(ref source, digitBits[i]) << filled;
            }

            if (_base == 3) UnpackTrits(packed, high);
            if (_base == 5) UnpackQuints(packed, high);
            for (var i = 0; i < digitBits.Length && first + i < numbers.Length; i++)
            {
                numbers[first + i] = high[i] << _bits | low[i];
            }
        }
    }

    /// <summary>To 0 ... 255.</summary>
    public int ToColor(int number) => _base == 1 ? Replicated(number, 8) : _range switch
    {
        6 => Scrambled(number, "000000000", 204),
        10 => Scrambled(number, "000000000", 113),
        12 => Scrambled(number, "b000b0bb0", 93),
        20 => Scrambled(number, "b0000bb00", 54),
        24 => Scrambled(number, "cb000cbcb", 44),
        40 => Scrambled(number, "cb0000cbc", 26),
        48 => Scrambled(number, "dcb000dcb", 22),
        80 => Scrambled(number, "dcb0000dc", 13),
        96 => Scrambled(number, "edcb000ed", 11),
        160 => Scrambled(number, "edcb0000e", 6),
        _ => Scrambled(number, "fedcb000f", 5)
    };

    /// <summary>To 0 ... 64.</summary>
    public int ToWeight(int number)
    {
        if (_bits == 0) return number * 64 / (_range - 1);
        var weight = _base == 1 ? Replicated(number, 6) : _range switch
        {
            6 => Scrambled(number, "0000000", 50),
            10 => Scrambled(number, "0000000", 28),
            12 => Scrambled(number, "b000b0b", 23),
            20 => Scrambled(number, "b0000b0", 13),
            _ => Scrambled(number, "cb000cb", 11)
        };
        return weight > 32 ? weight + 1 : weight;
    }

    static int Take(ref UInt128 source, int bits)
    {
        var taken = (int)(source & (uint)((1 << bits) - 1));
        source >>= bits;
        return taken;
    }

    static void UnpackTrits(int t, Span<int> digits)
    {
        var c = t & 31;
        if ((t >> 2 & 7) == 7) (c, digits[4], digits[3]) = (t >> 5 << 2 | t & 3, 2, 2);
        else (digits[4], digits[3]) = (t >> 5 & 3) == 3 ? (2, t >> 7) : (t >> 7, t >> 5 & 3);

        (digits[2], digits[1], digits[0]) = (c & 3) == 3 ? (2, c >> 4, (c >> 2 & 2) | (c >> 2 & ~(c >> 3) & 1))
            : (c >> 2 & 3) == 3 ? (2, 2, c & 3)
            : (c >> 4, c >> 2 & 3, (c & 2) | (c & ~(c >> 1) & 1));
    }

    static void UnpackQuints(int q, Span<int> digits)
    {
        if ((q >> 1 & 3) == 3 && (q >> 5 & 3) == 0)
        {
            (digits[2], digits[1], digits[0]) = ((q & 1) == 1 ? 4 : q >> 3 & 3, 4, 4);
            return;
        }

        (digits[2], var c) = (q >> 1 & 3) == 3 ? (4, (q & 24) | (~q >> 5 & 3) << 1 | (q & 1)) : (q >> 5 & 3, q & 31);
        (digits[1], digits[0]) = (c & 7) == 5 ? (4, c >> 3) : (c >> 3, c & 7);
    }

    int Replicated(int number, int width)
    {
        var result = 0;
        for (var shift = width - _bits; shift > -_bits; shift -= _bits)
        {
            result |= shift >= 0 ? number << shift : number >> -shift;
        }

        return result;
    }

    /// <summary>The pattern names plain bits by letter, a for the lowest.</summary>
    int Scrambled(int number, string pattern, int step)
    {
        var spread = 0;
        foreach (var letter in pattern) spread = spread << 1 | (letter == '0' ? 0 : number >> (letter - 'a') & 1);
        var mirror = (number & 1) * ((1 << pattern.Length) - 1);
        return (mirror & (1 << (pattern.Length - 2))) | (((number >> _bits) * step + spread) ^ mirror) >> 2;
    }
}
