using System.Diagnostics.CodeAnalysis;

namespace Orvin.Foundation.Common;

public static partial class Utility
{
    /// <summary>Repeating-key XOR: it scrambles, it does not protect. Coding twice restores the input.</summary>
    public static class Encryption
    {
        /// <summary>The quick forms code exactly this many leading bytes and refuse a shorter input.</summary>
        public const int QuickEncryptLength = 220;

        public static void GetQuickSelfXorBytes(byte[]? bytes, byte[] code) =>
            GetSelfXorBytes(bytes, 0, QuickEncryptLength, code);

        public static void GetSelfXorBytes(byte[]? bytes, byte[] code) =>
            GetSelfXorBytes(bytes, 0, bytes?.Length ?? 0, code);

        /// <summary>In place. The key position counts from the start of the array, not of the range.</summary>
        public static void GetSelfXorBytes(byte[]? bytes, int startIndex, int length, byte[] code)
        {
            if (bytes is null) return;
            FrameworkException.ThrowIfNull(code, "Code is invalid.");
            FrameworkException.ThrowIf(code.Length == 0, "Code length is invalid.");
            FrameworkException.ThrowIfOutside(startIndex, length, bytes.Length, "Start index or length is invalid.");
            for (var i = startIndex; i < startIndex + length; i++) bytes[i] ^= code[i % code.Length];
        }

        [return: NotNullIfNotNull(nameof(bytes))]
        public static byte[]? GetQuickXorBytes(byte[]? bytes, byte[] code) =>
            GetXorBytes(bytes, 0, QuickEncryptLength, code);

        [return: NotNullIfNotNull(nameof(bytes))]
        public static byte[]? GetXorBytes(byte[]? bytes, byte[] code) =>
            GetXorBytes(bytes, 0, bytes?.Length ?? 0, code);

        /// <summary>A copy of the whole input in which the range is coded.</summary>
        [return: NotNullIfNotNull(nameof(bytes))]
        public static byte[]? GetXorBytes(byte[]? bytes, int startIndex, int length, byte[] code)
        {
            var copy = bytes?.ToArray();
            GetSelfXorBytes(copy, startIndex, length, code);
            return copy;
        }
    }
}
