/*
 * Provides three roots: the user's data folder, the packaged files and the engine's resources.
 * FileLocationExtension finds their abilities through the interfaces and passes full paths. Writes
 * to the data folder share static state: a counter numbers each call, and a box for each path
 * holds the number of the content last written, so that a late worker does not put older content
 * over newer.
 */
using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Text;

namespace Orvin.Framework.LocalFile;

public static class FileLocations
{
    /// <summary>The user's data folder. Writing does not create missing folders.</summary>
    public class PersistentData : AbstractFileLocation, IFileOperation, IFileCheck,
        IFileRead<byte[]>, IFileRead<string>, IFileReadAsync<byte[]>, IFileReadAsync<string>,
        IFileWrite<byte[]>, IFileWrite<string>, IFileWriteAsync<byte[]>, IFileWriteAsync<string>
    {
        /// <summary>By path, the number of the call whose content it holds; later calls have higher ones.</summary>
        static readonly ConcurrentDictionary<string, StrongBox<long>> _written = [];

        /// <summary>
        /// Static because each composite creates its own instances. The first number is 1, above
        /// the 0 of a new box, so the first write to a path goes through.
        /// </summary>
        static long _calls;

        /// <summary>
        /// Only the map is emptied; the counter runs on, so numbers keep rising after a reset.
        /// </summary>
        static PersistentData() => Loop.OnReset(_written.Clear);

        public override bool ReadEnable => true;

        public override bool WriteEnable => true;

        public override string BasePath => Folders.Data;

        /// <summary>
        /// The readers are explicit implementations because methods cannot differ in their return
        /// type alone.
        /// </summary>
        byte[]? IFileRead<byte[]>.Read(string path) => File.Exists(path) ? File.ReadAllBytes(path) : null;

        /// <summary>
        /// ReadAllText assumes UTF-8 when there is no byte order mark, which fits the bytes that
        /// Write produces.
        /// </summary>
        string? IFileRead<string>.Read(string path) => File.Exists(path) ? File.ReadAllText(path) : null;

        async Task<byte[]?> IFileReadAsync<byte[]>.ReadAsync(string path) =>
            File.Exists(path) ? await File.ReadAllBytesAsync(path) : null;

        async Task<string?> IFileReadAsync<string>.ReadAsync(string path) =>
            File.Exists(path) ? await File.ReadAllTextAsync(path) : null;

        public bool Write(string path, byte[] content) => Write(path, content, Interlocked.Increment(ref _calls));

        public bool Write(string path, string content) => Write(path, Encoding.UTF8.GetBytes(content));

        /// <summary>Of several writes at the same time the one that was asked for last stays.</summary>
        public Task<bool> WriteAsync(string path, byte[] content)
        {
            // Taken before the work is queued, so the number follows the order of the calls and
            // not the order in which workers start.
            var call = Interlocked.Increment(ref _calls);
            // The worker holds the caller's array itself, so the array must not change until the
            // task has ended.
            return Wait.OnWorker(() => Write(path, content, call));
        }

        /// <inheritdoc cref="WriteAsync(string, byte[])"/>
        public Task<bool> WriteAsync(string path, string content) => WriteAsync(path, Encoding.UTF8.GetBytes(content));

        /// <summary>The target is only touched when the source is there to take its place.</summary>
        public bool MoveFile(string oldName, string newName, bool replaceOrigin)
        {
            // Without replaceOrigin an existing target refuses the move, even when both names are
            // the same.
            if (!File.Exists(oldName) || (!replaceOrigin && File.Exists(newName))) return false;
            // Full paths are compared so that two spellings of one file count as equal; nothing is
            // moved then, and the answer is still true.
            if (Path.GetFullPath(oldName) != Path.GetFullPath(newName)) File.Move(oldName, newName, overwrite: true);
            return true;
        }

        public bool DeleteFile(string name)
        {
            // File.Delete is silent about a missing file, so this test is what yields false.
            if (!File.Exists(name)) return false;
            File.Delete(name);
            return true;
        }

        public CheckRet CheckFileExist(string name) => File.Exists(name) ? CheckRet.Yes : CheckRet.No;

        static bool Write(string path, byte[] content, long call)
        {
            // Throws instead of answering false, so a composite stops here and does not try its
            // next member.
            if (!Directory.Exists(Path.GetDirectoryName(path)))
            {
                throw new DirectoryNotFoundException($"There is no folder for '{path}'.");
            }

            // Racing callers get the same box, so the lock holds back writers of this path only.
            var written = _written.GetOrAdd(path, _ => new());
            lock (written)
            {
                // Calls 7 and 8 write the same path and 8 gets the lock first: the box holds 8,
                // and 7 then returns true without touching the file.
                if (call < written.Value) return true;
                SafeFile.Write(path, content);
                // Set after the write, so a write that throws leaves the old number and does not
                // shut out an earlier call still waiting.
                written.Value = call;
            }

            return true;
        }
    }

    /// <summary>The files packaged with the program; they can only be read asynchronously.</summary>
    public class StreamingAssets : AbstractFileLocation, IFileReadAsync<byte[]>, IFileReadAsync<string>
    {
        public override bool ReadEnable => true;

        public override bool WriteEnable => false;

        public override string BasePath => Folders.Packaged;

        Task<byte[]?> IFileReadAsync<byte[]>.ReadAsync(string path) => Folders.ReadPackaged(path);

        /// <summary>
        /// GetString keeps a byte order mark as a character, which a JSON parser would reject, so
        /// it is trimmed.
        /// </summary>
        async Task<string?> IFileReadAsync<string>.ReadAsync(string path) =>
            await Folders.ReadPackaged(path) is { } bytes ? Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF') : null;
    }

    /// <summary>The engine's resources; the extension of a path is dropped.</summary>
    public class ResourceFolder : AbstractFileLocation,
        IFileRead<string>, IFileRead<byte[]>, IFileRead<EngineObject>,
        IFileReadAsync<string>, IFileReadAsync<byte[]>, IFileReadAsync<EngineObject>
    {
        public override bool ReadEnable => true;

        public override bool WriteEnable => false;

        public override string BasePath => "";

        /// <summary>
        /// "Configs/Main.bytes" is requested as "Configs/Main".
        /// </summary>
        public static T? ResourceLoad<T>(string path) where T : EngineObject =>
            Assets.Load<T>(Utility.Path.RemoveFileExtension(path));

        public static Task<T?> ResourceLoadAsync<T>(string path) where T : EngineObject =>
            Assets.LoadAsync<T>(Utility.Path.RemoveFileExtension(path));

        string? IFileRead<string>.Read(string path) => Take(ResourceLoad<TextAsset>(path), asset => asset.Text);

        async Task<string?> IFileReadAsync<string>.ReadAsync(string path) =>
            Take(await ResourceLoadAsync<TextAsset>(path), asset => asset.Text);

        byte[]? IFileRead<byte[]>.Read(string path) => Take(ResourceLoad<TextAsset>(path), asset => asset.Bytes);

        async Task<byte[]?> IFileReadAsync<byte[]>.ReadAsync(string path) =>
            Take(await ResourceLoadAsync<TextAsset>(path), asset => asset.Bytes);

        /// <summary>
        /// Hands out the loaded object itself, so it is not unloaded here as the text assets are.
        /// </summary>
        EngineObject? IFileRead<EngineObject>.Read(string path) => ResourceLoad<EngineObject>(path);

        Task<EngineObject?> IFileReadAsync<EngineObject>.ReadAsync(string path) =>
            ResourceLoadAsync<EngineObject>(path);

        static T? Take<T>(TextAsset? asset, Func<TextAsset, T> read) where T : class
        {
            if (asset == null) return null;
            // Has to come before the unloading; the delegate must return finished content, nothing
            // that reads the asset later.
            var content = read(asset);
            Assets.Unload(asset);
            return content;
        }
    }
}
