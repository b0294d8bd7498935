namespace Orvin.Foundation.FileCluster;

[Flags]
public enum FileClusterAccess : byte { Unspecified = 0, Read = 1, Write = 2, ReadWrite = 3 }

/// <summary>
/// Many named files inside one. Names are case-sensitive and at most 255 bytes of UTF-8. An unknown name reads as none
/// or 0, a full container answers a write with false and stays as it was. Shorter forms:
/// <see cref="FileClusterExtensions"/>.
/// </summary>
public interface IFileCluster
{
    string FullPath { get; }

    FileClusterAccess Access { get; }

    int FileCount { get; }

    int MaxFileCount { get; }

    /// <summary>The default value for an unknown name.</summary>
    FileInfo GetFileInfo(string name);

    FileInfo[] GetAllFileInfos();

    bool HasFile(string name);

    /// <summary>Offset and length are cut to what the file holds.</summary>
    byte[]? ReadFileSegment(string name, int offset, int length);

    int ReadFileSegment(string name, int offset, byte[] buffer, int startIndex, int length);

    int ReadFileSegment(string name, int offset, Stream stream, int length);

    bool WriteFile(string name, byte[] buffer, int startIndex, int length);

    /// <summary>Stores the rest of the stream; false when it ends before its length.</summary>
    bool WriteFile(string name, Stream stream);

    /// <summary>False on any failure; a file that was at the path is then still there.</summary>
    bool SaveAsFile(string name, string filePath);

    /// <summary>False when the old name is unknown or the new one is taken.</summary>
    bool RenameFile(string oldName, string newName);

    bool DeleteFile(string name);
}
