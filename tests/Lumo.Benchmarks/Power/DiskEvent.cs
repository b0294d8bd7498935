namespace Lumo.Benchmarks;

/// <summary>What a program did to a disk, in the order in which it was done.</summary>
abstract record DiskEvent
{
    public sealed record Write(string Path, long Offset, byte[] Bytes) : DiskEvent;

    /// <summary>Within the system, without the program seeing the bytes.</summary>
    public sealed record Copy(string From, long FromOffset, string To, long ToOffset, int Count) : DiskEvent;

    public sealed record Resize(string Path, long Length) : DiskEvent;

    public sealed record Create(string Path, bool IsFolder) : DiskEvent;

    public sealed record Remove(string Path) : DiskEvent;

    public sealed record Rename(string From, string To) : DiskEvent;

    /// <summary>Of a file or a folder.</summary>
    public sealed record Flush(string Path) : DiskEvent;

    /// <summary>A line of the program's output: what it tells its user.</summary>
    public sealed record Said(string Text) : DiskEvent;
}
