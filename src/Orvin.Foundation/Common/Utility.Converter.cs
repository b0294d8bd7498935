using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Orvin.Foundation.Common;

public static partial class Utility
{
    /// <summary>
    /// Values to bytes and back, in the machine's byte order; texts as UTF-8 unless told otherwise; pixels to lengths.
    /// </summary>
    public static class Converter
    {
        public const float InchesToCentimeters = 2.54f;
        public const float CentimetersToInches = 1 / InchesToCentimeters;

        static Converter() => Loop.OnReset(() => ScreenDpi = 0);

        public static bool IsLittleEndian => BitConverter.IsLittleEndian;

        /// <summary>Must be set before any length is converted.</summary>
        public static float ScreenDpi { get; set; }

        static float Dpi => ScreenDpi > 0 ? ScreenDpi : throw new FrameworkException("You must set screen DPI first.");

        public static float GetCentimetersFromPixels(float pixels) => pixels * InchesToCentimeters / Dpi;

        public static float GetPixelsFromCentimeters(float centimeters) => centimeters * CentimetersToInches * Dpi;

        public static float GetInchesFromPixels(float pixels) => pixels / Dpi;

        public static float GetPixelsFromInches(float inches) => Dpi * inches;

        /// <summary>The bits of a flag, character or number.</summary>
        public static byte[] GetBytes<T>(T value) where T : unmanaged
        {
            var buffer = new byte[Unsafe.SizeOf<T>()];
            GetBytes(value, buffer);
            return buffer;
        }

        public static void GetBytes<T>(T value, byte[] buffer, int startIndex = 0) where T : unmanaged
        {
            FrameworkException.ThrowIfNull(buffer, "Buffer is invalid.");
            FrameworkException.ThrowIfOutside(startIndex, Unsafe.SizeOf<T>(), buffer.Length, "Start index is invalid.");
            MemoryMarshal.Write(buffer.AsSpan(startIndex), in value);
        }

        public static bool GetBoolean(byte[] value, int startIndex = 0) => BitConverter.ToBoolean(value, startIndex);

        public static char GetChar(byte[] value, int startIndex = 0) => BitConverter.ToChar(value, startIndex);

        public static short GetInt16(byte[] value, int startIndex = 0) => BitConverter.ToInt16(value, startIndex);

        public static ushort GetUInt16(byte[] value, int startIndex = 0) => BitConverter.ToUInt16(value, startIndex);

        public static int GetInt32(byte[] value, int startIndex = 0) => BitConverter.ToInt32(value, startIndex);

        public static uint GetUInt32(byte[] value, int startIndex = 0) => BitConverter.ToUInt32(value, startIndex);

        public static long GetInt64(byte[] value, int startIndex = 0) => BitConverter.ToInt64(value, startIndex);

        public static ulong GetUInt64(byte[] value, int startIndex = 0) => BitConverter.ToUInt64(value, startIndex);

        public static float GetSingle(byte[] value, int startIndex = 0) => BitConverter.ToSingle(value, startIndex);

        public static double GetDouble(byte[] value, int startIndex = 0) => BitConverter.ToDouble(value, startIndex);

        public static byte[] GetBytes(string value) => GetBytes(value, Encoding.UTF8);

        public static byte[] GetBytes(string value, Encoding encoding) => Checked(value, encoding).GetBytes(value);

        /// <summary>Answers the number of bytes written.</summary>
        public static int GetBytes(string value, byte[] buffer, int startIndex = 0) =>
            GetBytes(value, Encoding.UTF8, buffer, startIndex);

        public static int GetBytes(string value, Encoding encoding, byte[] buffer, int startIndex = 0) =>
            Checked(value, encoding).GetBytes(value, 0, value.Length, buffer, startIndex);

        public static string GetString(byte[] value) => GetString(value, Encoding.UTF8);

        public static string GetString(byte[] value, Encoding encoding) => Checked(value, encoding).GetString(value);

        public static string GetString(byte[] value, int startIndex, int length) =>
            GetString(value, startIndex, length, Encoding.UTF8);

        public static string GetString(byte[] value, int startIndex, int length, Encoding encoding) =>
            Checked(value, encoding).GetString(value, startIndex, length);

        static Encoding Checked(object value, Encoding encoding)
        {
            FrameworkException.ThrowIfNull(value, "Value is invalid.");
            return encoding ?? throw new FrameworkException("Encoding is invalid.");
        }
    }
}
