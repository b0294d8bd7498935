namespace Orvin.Foundation.FileCluster;

/// <summary>One stored file; the default value stands for no such file.</summary>
public readonly record struct FileInfo
{
    public FileInfo(string name, long offset, int length)
    {
        FrameworkException.ThrowIfEmpty(name, "Name is invalid.");
        FrameworkException.ThrowIf(offset < 0, "Offset is invalid.");
        FrameworkException.ThrowIf(length < 0, "Length is invalid.");
        Name = name;
        Offset = offset;
        Length = length;
    }

    public string? Name { get; }

    /// <summary>Where the data begins in the container file.</summary>
    public long Offset { get; }

    public int Length { get; }

    public bool IsValid => Name is not null;
}
