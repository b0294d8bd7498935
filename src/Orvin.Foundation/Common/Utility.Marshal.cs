using Native = System.Runtime.InteropServices.Marshal;

namespace Orvin.Foundation.Common;

public static partial class Utility
{
    /// <summary>Records in their native layout, through one scratch block that only grows. For one thread.</summary>
    public static class Marshal
    {
        public const int BlockSize = 4096;

        static nint _cachedHGlobal;

        public static int CachedHGlobalSize { get; private set; }

        public static void EnsureCachedHGlobalSize(int ensureSize)
        {
            FrameworkException.ThrowIf(ensureSize < 0, "Ensure size is invalid.");
            if (CachedHGlobalSize >= ensureSize) return;
            var size = checked(ensureSize + BlockSize - 1) / BlockSize * BlockSize;
            FreeCachedHGlobal();
            _cachedHGlobal = Native.AllocHGlobal(size);
            CachedHGlobalSize = size;
        }

        public static void FreeCachedHGlobal()
        {
            Native.FreeHGlobal(_cachedHGlobal);
            _cachedHGlobal = 0;
            CachedHGlobalSize = 0;
        }

        public static byte[] StructureToBytes<T>(T structure) where T : struct =>
            StructureToBytes(structure, Native.SizeOf<T>());

        public static byte[] StructureToBytes<T>(T structure, int structureSize) where T : struct
        {
            CheckSize<T>(structureSize);
            var result = new byte[structureSize];
            StructureToBytes(structure, structureSize, result);
            return result;
        }

        public static void StructureToBytes<T>(T structure, byte[] result, int startIndex = 0) where T : struct =>
            StructureToBytes(structure, Native.SizeOf<T>(), result, startIndex);

        /// <summary>A size beyond that of the record is filled with zeros; a smaller one is refused.</summary>
        public static void StructureToBytes<T>(T structure, int structureSize, byte[] result, int startIndex = 0)
            where T : struct
        {
            CheckSize<T>(structureSize);
            FrameworkException.ThrowIfNull(result, "Result is invalid.");
            FrameworkException.ThrowIf(startIndex < 0, "Start index is invalid.");
            FrameworkException.ThrowIfOutside(startIndex, structureSize, result.Length, "Result length is not enough.");
            EnsureCachedHGlobalSize(structureSize);

            // Padding must not carry what an earlier record left in the block.
            Array.Clear(result, startIndex, structureSize);
            Native.Copy(result, startIndex, _cachedHGlobal, structureSize);
            Native.StructureToPtr(structure, _cachedHGlobal, fDeleteOld: false);
            Native.Copy(_cachedHGlobal, result, startIndex, structureSize);
        }

        public static T BytesToStructure<T>(byte[] buffer, int startIndex = 0) where T : struct =>
            BytesToStructure<T>(Native.SizeOf<T>(), buffer, startIndex);

        public static T BytesToStructure<T>(int structureSize, byte[] buffer, int startIndex = 0) where T : struct
        {
            CheckSize<T>(structureSize);
            FrameworkException.ThrowIfNull(buffer, "Buffer is invalid.");
            FrameworkException.ThrowIf(startIndex < 0, "Start index is invalid.");
            FrameworkException.ThrowIfOutside(startIndex, structureSize, buffer.Length, "Buffer length is not enough.");
            EnsureCachedHGlobalSize(structureSize);
            Native.Copy(buffer, startIndex, _cachedHGlobal, structureSize);
            return Native.PtrToStructure<T>(_cachedHGlobal);
        }

        static void CheckSize<T>(int structureSize) =>
            FrameworkException.ThrowIf(structureSize < Native.SizeOf<T>(), "Structure size is invalid.");
    }
}
