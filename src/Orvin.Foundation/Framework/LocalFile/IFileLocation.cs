/*
 * Defines a location as a base path with two switches, and its abilities as small separate
 * interfaces. FileLocationExtension tests for these at run time, so a new location gains an
 * operation by implementing the interface and turning on the matching switch.
 */
namespace Orvin.Framework.LocalFile;

/// <summary>
/// A root for files. It can do exactly what the capability interfaces it implements offer; all of them take full paths.
/// </summary>
public interface IFileLocation
{
    bool ReadEnable { get; }

    bool WriteEnable { get; }

    string BasePath { get; }
}

public abstract class AbstractFileLocation : IFileLocation
{
    public abstract bool ReadEnable { get; }

    public abstract bool WriteEnable { get; }

    public abstract string BasePath { get; }

    /// <summary>
    /// Names the concrete class, with a plus sign for nesting, as in
    /// "Orvin.Framework.LocalFile.FileLocations+PersistentData".
    /// </summary>
    public string TypeName => GetType().FullName!;
}

public interface IFileRead;

public interface IFileWrite;

public interface IFileRead<T> : IFileRead where T : class
{
    T? Read(string path);
}

/// <summary>
/// FileLocationExtension does not look for the forms with extra arguments; a caller has to cast to
/// them.
/// </summary>
public interface IFileRead<T, in TArg> : IFileRead where T : class
{
    T? Read(string path, TArg arg);
}

public interface IFileRead<T, in TArg1, in TArg2> : IFileRead where T : class
{
    T? Read(string path, TArg1 arg1, TArg2 arg2);
}

public interface IFileReadAsync<T> : IFileRead where T : class
{
    Task<T?> ReadAsync(string path);
}

public interface IFileReadAsync<T, in TArg> : IFileRead where T : class
{
    Task<T?> ReadAsync(string path, TArg arg);
}

public interface IFileReadAsync<T, in TArg1, in TArg2> : IFileRead where T : class
{
    Task<T?> ReadAsync(string path, TArg1 arg1, TArg2 arg2);
}

public interface IFileWrite<T> : IFileWrite where T : class
{
    bool Write(string path, T content);
}

public interface IFileWriteAsync<T> : IFileWrite where T : class
{
    Task<bool> WriteAsync(string path, T content);
}

public interface IFileCheck
{
    CheckRet CheckFileExist(string name);
}

public interface IFileOperation
{
    /// <summary>
    /// PersistentData answers false when the source is missing or an unwanted target exists.
    /// </summary>
    bool MoveFile(string oldName, string newName, bool replaceOrigin);

    bool DeleteFile(string name);
}
