namespace Orvin.Framework.LocalFile;

/// <summary>A set of files that are read and written by name, as text or bytes, wherever they live.</summary>
public interface ILocalFileGroup : IDestroyable
{
    /// <summary>Relative to the location.</summary>
    string Path { get; }

    FileAccess Access { get; }

    IFileLocation? Location { get; }

    bool ReadEnable { get; }

    bool WriteEnable { get; }

    bool MoveFile(string oldName, string newName, bool replaceOrigin);

    bool DeleteFile(string name);

    T? ReadFile<T>(string fileName) where T : class;

    Task<T?> ReadFileAsync<T>(string fileName) where T : class;

    bool WriteFile<T>(string fileName, T content) where T : class;

    Task<bool> WriteFileAsync<T>(string fileName, T content) where T : class;
}
