namespace Orvin.Foundation.Common;

public static partial class Utility
{
    /// <summary>
    /// Checks arguments and wraps failures for a helper that the program installs. A refusal of the helper is none or
    /// false.
    /// </summary>
    public static class Compression
    {
        static readonly Direction Packing = new("compress", "Compressed stream is invalid.",
            (helper, bytes, offset, length, output) => helper.Compress(bytes, offset, length, output),
            (helper, input, output) => helper.Compress(input, output));

        static readonly Direction Unpacking = new("decompress", "Decompressed stream is invalid.",
            (helper, bytes, offset, length, output) => helper.Decompress(bytes, offset, length, output),
            (helper, input, output) => helper.Decompress(input, output));

        static ICompressionHelper? _compressionHelper;

        static Compression() => Loop.OnReset(() => _compressionHelper = null);

        public interface ICompressionHelper
        {
            bool Compress(byte[] bytes, int offset, int length, Stream compressedStream);

            bool Compress(Stream stream, Stream compressedStream);

            bool Decompress(byte[] bytes, int offset, int length, Stream decompressedStream);

            bool Decompress(Stream stream, Stream decompressedStream);
        }

        static ICompressionHelper Helper =>
            _compressionHelper ?? throw new FrameworkException("Compressed helper is invalid.");

        public static void SetCompressionHelper(ICompressionHelper? helper) => _compressionHelper = helper;

        public static byte[]? Compress(byte[] bytes) => Compress(bytes, 0, LengthOf(bytes));

        public static byte[]? Compress(byte[] bytes, int offset, int length) =>
            Collect(output => Compress(bytes, offset, length, output));

        public static bool Compress(byte[] bytes, Stream output) => Compress(bytes, 0, LengthOf(bytes), output);

        public static bool Compress(byte[] bytes, int offset, int length, Stream output) =>
            Packing.Run(bytes, offset, length, output);

        public static byte[]? Compress(Stream stream) => Collect(output => Compress(stream, output));

        public static bool Compress(Stream stream, Stream output) => Packing.Run(stream, output);

        public static byte[]? Decompress(byte[] bytes) => Decompress(bytes, 0, LengthOf(bytes));

        public static byte[]? Decompress(byte[] bytes, int offset, int length) =>
            Collect(output => Decompress(bytes, offset, length, output));

        public static bool Decompress(byte[] bytes, Stream output) => Decompress(bytes, 0, LengthOf(bytes), output);

        public static bool Decompress(byte[] bytes, int offset, int length, Stream output) =>
            Unpacking.Run(bytes, offset, length, output);

        public static byte[]? Decompress(Stream stream) => Collect(output => Decompress(stream, output));

        public static bool Decompress(Stream stream, Stream output) => Unpacking.Run(stream, output);

        static int LengthOf(byte[] bytes) => bytes?.Length ?? throw new FrameworkException("Bytes is invalid.");

        static byte[]? Collect(Func<Stream, bool> write)
        {
            using var output = new MemoryStream();
            return write(output) ? output.ToArray() : null;
        }

        sealed record Direction(
            string Verb,
            string NoOutput,
            Func<ICompressionHelper, byte[], int, int, Stream, bool> FromBytes,
            Func<ICompressionHelper, Stream, Stream, bool> FromStream)
        {
            public bool Run(byte[] bytes, int offset, int length, Stream output)
            {
                var helper = Helper;
                FrameworkException.ThrowIfOutside(offset, length, LengthOf(bytes), "Offset or length is invalid.");
                return Guarded(output, () => FromBytes(helper, bytes, offset, length, output));
            }

            public bool Run(Stream input, Stream output)
            {
                var helper = Helper;
                FrameworkException.ThrowIfNull(input, "Stream is invalid.");
                return Guarded(output, () => FromStream(helper, input, output));
            }

            bool Guarded(Stream output, Func<bool> work)
            {
                FrameworkException.ThrowIfNull(output, NoOutput);
                try
                {
                    return work();
                }
                catch (Exception e)
                {
                    throw new FrameworkException($"Can not {Verb} with exception '{e}'.", e);
                }
            }
        }
    }
}
