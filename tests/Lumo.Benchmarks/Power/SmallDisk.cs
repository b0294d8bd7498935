/*
 * Mounts a small file system in memory over a folder, so that running out of room can be tried
 * without filling the real disk. Fill takes the room with one file and Empty gives it back;
 * Dispose unmounts.
 */
using System.Diagnostics;

namespace Lumo.Benchmarks;

/// <summary>A disk of its own in an empty folder, which can be filled.</summary>
sealed class SmallDisk : IDisposable
{
    const int Megabytes = 64, BlockBytes = 65536;

    readonly string _folder;

    public SmallDisk(string folder)
    {
        _folder = folder;
        Run("mount", "-t", "tmpfs", "-o", $"size={Megabytes}m", "tmpfs", folder);
    }

    string Filler => Path.Combine(_folder, "filler");

    public void Fill(int leaving)
    {
        // Without a buffer each block reaches the disk at once, so the free space asked for is
        // current. Leaving 100,000 ends with up to 165,536 bytes free.
        using (var filler = new FileStream(Filler, FileMode.Create, FileAccess.Write, FileShare.None, bufferSize: 0))
        {
            var block = new byte[BlockBytes];
            while (new DriveInfo(_folder).AvailableFreeSpace > leaving + BlockBytes) filler.Write(block);
        }
    }

    public void Empty() => File.Delete(Filler);

    /// <summary>
    /// With -l the folder is detached even if a file on it is still open.
    /// </summary>
    public void Dispose() => Run("umount", "-l", _folder);

    static void Run(string program, params string[] arguments)
    {
        using var run = Process.Start(program, arguments);
        run.WaitForExit();
        if (run.ExitCode != 0) throw new IOException($"{program} ended with {run.ExitCode}.");
    }
}
