/*
 * Checks the group's own rights, then hands the call to FileLocationExtension with Path as the
 * parent folder. Once the group is destroyed its Location is null, so both rights are false and
 * the calls answer null or false.
 */
namespace Orvin.Framework.LocalFile;

/// <summary>Files in a folder. Moving and deleting need a readable group and a writable location.</summary>
public class DirectoryFileGroup(string path, FileAccess access, IFileLocation location)
    : LocalFileGroup(path, access, location), ILocalFileGroup
{
    public bool MoveFile(string oldName, string newName, bool replaceOrigin) =>
        ReadEnable && Location.MoveFile(Path, oldName, newName, replaceOrigin);

    public bool DeleteFile(string name) => ReadEnable && Location.DeleteFile(Path, name);

    public T? ReadFile<T>(string fileName) where T : class => ReadEnable ? Location.ReadFile<T>(Path, fileName) : null;

    public async Task<T?> ReadFileAsync<T>(string fileName) where T : class =>
        ReadEnable ? await Location.ReadFileAsync<T>(Path, fileName) : null;

    /// <summary>
    /// T selects the writer: string and byte[] work with PersistentData, while a type without a
    /// writer gives false.
    /// </summary>
    public bool WriteFile<T>(string fileName, T content) where T : class =>
        WriteEnable && Location.WriteFile(Path, fileName, content);

    public async Task<bool> WriteFileAsync<T>(string fileName, T content) where T : class =>
        WriteEnable && await Location.WriteFileAsync(Path, fileName, content);
}
