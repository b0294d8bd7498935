using Cysharp.Text;

namespace Orvin.Foundation.Common;

public static partial class Utility
{
    /// <summary>
    /// Composite formatting that allocates only its result, and the rules of half-width and full-width characters.
    /// </summary>
    public static class Text
    {
        const char IdeographicSpace = '\u3000';
        const int FullWidthShift = 0xFEE0;

        public static string Format<T1>(string format, T1 a) => ZString.Format(format, a);

        public static string Format<T1, T2>(string format, T1 a, T2 b) => ZString.Format(format, a, b);

        public static string Format<T1, T2, T3>(string format, T1 a, T2 b, T3 c) => ZString.Format(format, a, b, c);

        public static string Format<T1, T2, T3, T4>(string format, T1 a, T2 b, T3 c, T4 d) =>
            ZString.Format(format, a, b, c, d);

        public static string Format<T1, T2, T3, T4, T5>(string format, T1 a, T2 b, T3 c, T4 d, T5 e) =>
            ZString.Format(format, a, b, c, d, e);

        public static string Format<T1, T2, T3, T4, T5, T6>(string format, T1 a, T2 b, T3 c, T4 d, T5 e, T6 f) =>
            ZString.Format(format, a, b, c, d, e, f);

        public static int GetLengthInSBC(string input) => GetLengthInSBC(input, out _);

        /// <summary>The length in full-width units: two ASCII characters make one, an odd one is dropped.</summary>
        public static int GetLengthInSBC(string input, out int halfWidthCount)
        {
            halfWidthCount = input.Count(char.IsAscii);
            return input.Length - halfWidthCount + halfWidthCount / 2;
        }

        /// <summary>UTF-8 bytes with every code unit counted alone, so a surrogate pair counts 6.</summary>
        public static int GetLengthInDBC(string input) => input.Sum(Utf8Length);

        /// <summary>Half-width to full-width.</summary>
        public static string ToSBC(string input) => string.Concat(input.Select(Widen));

        /// <summary>Full-width to half-width.</summary>
        public static string ToDBC(string input) => string.Concat(input.Select(Narrow));

        static int Utf8Length(char c) => c switch
        {
            < '\u0080' => 1,
            < '\u0800' => 2,
            _ => 3,
        };

        static char Widen(char c) => c switch
        {
            ' ' => IdeographicSpace,
            <= '~' => (char)(c + FullWidthShift),
            _ => c,
        };

        static char Narrow(char c) => c switch
        {
            IdeographicSpace => ' ',
            >= '\uFF01' and <= '\uFF5E' => (char)(c - FullWidthShift),
            _ => c,
        };
    }
}
