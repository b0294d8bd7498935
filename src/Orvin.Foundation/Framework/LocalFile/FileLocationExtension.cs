/*
 * Builds the full path and passes it to the capability interface that the location implements for
 * the requested content type. A composite goes to CompositeLocationExtension instead, which calls
 * back here for each member, so every member works below its own BasePath. The ability switch is
 * checked together with the interface, and both must agree.
 */
namespace Orvin.Framework.LocalFile;

/// <summary>Operations on any location; one that it does not offer answers none or false.</summary>
public static class FileLocationExtension
{
    /// <summary>
    /// "/data", "Configs/" and "a.bytes" give "/data/Configs/a.bytes". Path.Combine drops
    /// everything before a rooted part, so the parent path and the name have to be relative.
    /// </summary>
    public static string FullFilePath(this IFileLocation location, string parentPath, string fileName) =>
        Path.Combine(location.BasePath, parentPath, fileName);

    /// <summary>
    /// The interfaces are invariant, so T must match exactly: ResourceFolder answers EngineObject
    /// but gives null for TextAsset.
    /// </summary>
    public static T? ReadFile<T>(this IFileLocation location, string parentPath, string fileName) where T : class =>
        location switch
        {
            // Binds to CompositeLocationExtension because its receiver type is more specific.
            // Without that overload the call would come back to this method and recurse without
            // end.
            CompositeLocation composite => composite.ReadFile<T>(parentPath, fileName),
            IFileRead<T> reader when location.ReadEnable => reader.Read(location.FullFilePath(parentPath, fileName)),
            _ => null,
        };

    /// <summary>
    /// Looks for the asynchronous interface only and does not fall back to a synchronous reader.
    /// </summary>
    public static async Task<T?> ReadFileAsync<T>(this IFileLocation location, string parentPath, string fileName)
        where T : class => location switch
        {
            CompositeLocation composite => await composite.ReadFileAsync<T>(parentPath, fileName),
            IFileReadAsync<T> reader when location.ReadEnable =>
                await reader.ReadAsync(location.FullFilePath(parentPath, fileName)),
            _ => null,
        };

    /// <summary>
    /// T is usually inferred from the static type of the argument, so a string held in an object
    /// variable finds no string writer and gives false.
    /// </summary>
    public static bool WriteFile<T>(this IFileLocation location, string parentPath, string fileName, T content)
        where T : class => location switch
        {
            CompositeLocation composite => composite.WriteFile(parentPath, fileName, content),
            IFileWrite<T> writer when location.WriteEnable =>
                writer.Write(location.FullFilePath(parentPath, fileName), content),
            _ => false,
        };

    public static async Task<bool> WriteFileAsync<T>(
        this IFileLocation location, string parentPath, string fileName, T content)
        where T : class =>
        location switch
        {
            CompositeLocation composite => await composite.WriteFileAsync(parentPath, fileName, content),
            IFileWriteAsync<T> writer when location.WriteEnable =>
                await writer.WriteAsync(location.FullFilePath(parentPath, fileName), content),
            _ => false,
        };

    /// <summary>
    /// None means that the location cannot tell, which is different from a certain No.
    /// </summary>
    public static CheckRet CheckFileExist(this IFileLocation location, string parentPath, string fileName) =>
        location switch
        {
            CompositeLocation composite => composite.CheckFileExist(parentPath, fileName),
            IFileCheck check when location.WriteEnable =>
                check.CheckFileExist(location.FullFilePath(parentPath, fileName)),
            _ => CheckRet.None,
        };

    /// <summary>
    /// Both names are joined to the same parent path, so the file stays within one location.
    /// </summary>
    public static bool MoveFile(
        this IFileLocation location, string parentPath, string oldName, string newName, bool replaceOrigin) =>
        location switch
        {
            CompositeLocation composite => composite.MoveFile(parentPath, oldName, newName, replaceOrigin),
            IFileOperation files when location.WriteEnable =>
                files.MoveFile(
                    location.FullFilePath(parentPath, oldName), location.FullFilePath(parentPath, newName),
                    replaceOrigin),
            _ => false,
        };

    public static bool DeleteFile(this IFileLocation location, string parentPath, string name) => location switch
    {
        CompositeLocation composite => composite.DeleteFile(parentPath, name),
        IFileOperation files when location.WriteEnable => files.DeleteFile(location.FullFilePath(parentPath, name)),
        _ => false,
    };
}
