using System.Text;

namespace Orvin.Framework.LocalFile;

public static class FileLocations
{
    /// <summary>The user's data folder. Writing does not create missing folders.</summary>
    public class PersistentData : AbstractFileLocation, IFileOperation, IFileCheck,
        IFileRead<byte[]>, IFileRead<string>, IFileReadAsync<byte[]>, IFileReadAsync<string>,
        IFileWrite<byte[]>, IFileWrite<string>, IFileWriteAsync<byte[]>, IFileWriteAsync<string>
    {
        public override bool ReadEnable => true;

        public override bool WriteEnable => true;

        public override string BasePath => Folders.Data;

        byte[]? IFileRead<byte[]>.Read(string path) => File.Exists(path) ? File.ReadAllBytes(path) : null;

        string? IFileRead<string>.Read(string path) => File.Exists(path) ? File.ReadAllText(path) : null;

        async Task<byte[]?> IFileReadAsync<byte[]>.ReadAsync(string path) =>
            File.Exists(path) ? await File.ReadAllBytesAsync(path) : null;

        async Task<string?> IFileReadAsync<string>.ReadAsync(string path) =>
            File.Exists(path) ? await File.ReadAllTextAsync(path) : null;

        public bool Write(string path, byte[] content)
        {
            if (!Directory.Exists(Path.GetDirectoryName(path)))
            {
                throw new DirectoryNotFoundException($"There is no folder for '{path}'.");
            }
            SafeFile.Write(path, content);
            return true;
        }

        public bool Write(string path, string content) => Write(path, Encoding.UTF8.GetBytes(content));

        public Task<bool> WriteAsync(string path, byte[] content) => Wait.OnWorker(() => Write(path, content));

        public Task<bool> WriteAsync(string path, string content) => Wait.OnWorker(() => Write(path, content));

        /// <summary>The target is only touched when the source is there to take its place.</summary>
        public bool MoveFile(string oldName, string newName, bool replaceOrigin)
        {
            if (!File.Exists(oldName) || (!replaceOrigin && File.Exists(newName))) return false;
            if (Path.GetFullPath(oldName) != Path.GetFullPath(newName)) File.Move(oldName, newName, overwrite: true);
            return true;
        }

        public bool DeleteFile(string name)
        {
            if (!File.Exists(name)) return false;
            File.Delete(name);
            return true;
        }

        public CheckRet CheckFileExist(string name) => File.Exists(name) ? CheckRet.Yes : CheckRet.No;
    }

    /// <summary>The files packaged with the program; they can only be read asynchronously.</summary>
    public class StreamingAssets : AbstractFileLocation, IFileReadAsync<byte[]>, IFileReadAsync<string>
    {
        public override bool ReadEnable => true;

        public override bool WriteEnable => false;

        public override string BasePath => Folders.Packaged;

        Task<byte[]?> IFileReadAsync<byte[]>.ReadAsync(string path) => Folders.ReadPackaged(path);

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

        EngineObject? IFileRead<EngineObject>.Read(string path) => ResourceLoad<EngineObject>(path);

        Task<EngineObject?> IFileReadAsync<EngineObject>.ReadAsync(string path) =>
            ResourceLoadAsync<EngineObject>(path);

        static T? Take<T>(TextAsset? asset, Func<TextAsset, T> read) where T : class
        {
            if (asset == null) return null;
            var content = read(asset);
            Assets.Unload(asset);
            return content;
        }
    }
}
