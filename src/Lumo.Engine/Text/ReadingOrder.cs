using System.Text;

namespace Lumo.Engine;

/// <summary>
/// Arabic and Hebrew are read from the right, also within a line that as a whole is read from the left. Numbers in them
/// are read from the left again.
/// </summary>
internal static class ReadingOrder
{
    const byte FromRight = 1, NumberInside = 2;
    const string NumberSigns = ".,:";

    /// <summary>Sets the level of each letter, and answers whether some are read from the right.</summary>
    public static bool FindLevels(string text, Letter[] letters)
    {
        if (!text.AsSpan().ContainsAnyExceptInRange('\0', '\u058F') || !letters.Any(letter => IsFromRight(RuneOf(letter))))
            return false;
        var (last, rested) = (0, 0);
        for (var i = 0; i < letters.Length; i++)
        {
            if (LevelOf(letters[i], last) is not { } level) continue;

            // Blanks and signs go with what stands on both sides of them.
            var between = last > 0 && level > 0 ? FromRight : (byte)0;
            if (i - rested == 1 && last + level == 2 * NumberInside && NumberSigns.Contains(text[letters[rested].Index]))
                between = NumberInside;
            while (rested < i) letters[rested++].Level = between;
            letters[i].Level = level;
            (last, rested) = (level, i + 1);
        }

        return true;

        Rune RuneOf(in Letter letter) => Rune.TryGetRuneAt(text, letter.Index, out var rune) ? rune : Rune.ReplacementChar;

        byte? LevelOf(in Letter letter, int before)
        {
            var rune = RuneOf(letter);
            if (letter.Kind == LetterKind.NewLine) return 0;
            if (letter.Kind == LetterKind.Sprite) return null;
            if (IsFromRight(rune)) return FromRight;
            if (Rune.IsDigit(rune)) return before > 0 ? NumberInside : (byte)0;
            return Rune.IsLetter(rune) ? 0 : null;
        }
    }

    /// <summary>The numbers of the letters of a line as they stand from left to right.</summary>
    public static int[] FromLeft(Letter[] letters, int start, int end)
    {
        int[] order = [.. Enumerable.Range(start, end - start)];
        for (var level = NumberInside; level > 0; level--)
        {
            for (int from = start, to; from < end; from = to + 1)
            {
                for (to = from; to < end && letters[to].Level >= level; to++) ;
                order.AsSpan(from - start, to - from).Reverse();
            }
        }

        return order;
    }

    static bool IsFromRight(Rune rune) => !Rune.IsDigit(rune) && rune.Value is (>= 0x590 and <= 0x8FF)
        or (>= 0xFB1D and <= 0xFDFF) or (>= 0xFE70 and <= 0xFEFC) or (>= 0x10800 and <= 0x10FFF) or (>= 0x1E800 and <= 0x1EFFF);
}
