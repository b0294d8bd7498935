/*
 * Exercises the file group manager and the container manager beneath it against a per-test folder,
 * which holds what the groups leave under data/. The constructor starts the context before each
 * test body, and the groups are then made through the shared manager, all on one location object.
 * Directory groups and container groups face the same expectations where they agree, and separate
 * ones where they differ. The last test skips the groups and drives the container manager with
 * full paths.
 */
using Orvin.Foundation.FileCluster;
using Orvin.Framework.LocalFile;

namespace Orvin.Foundation.Tests;

public class LocalFileTests : ContextTest
{
    readonly FileLocations.PersistentData _data = new();

    public LocalFileTests() => Start();

    /// <summary>
    /// Looked up at each use, so nothing asks for the instance before the constructor has called
    /// Start.
    /// </summary>
    static LocalFileManager Files => LocalFileManager.Instance;

    [Theory]
    [InlineData(FileGroupType.Directory)]
    [InlineData(FileGroupType.FileCluster)]
    public void Moving_never_loses_a_file(FileGroupType kind)
    {
        // A container is itself the file at the group's path, so only the directory kind gets a
        // folder there.
        if (kind == FileGroupType.Directory) Directory.CreateDirectory(Folder["data/saves"]);
        var group = Files.CreateFileGroup(kind, "saves/", FileAccess.ReadWrite, _data);
        group.WriteFile<byte[]>("a", [1]);
        Assert.True(Finish(group.WriteFileAsync<byte[]>("b", [2])));

        // Three moves that must leave "b" intact: a missing source fails before the target is
        // replaced, a move onto itself succeeds without deleting, and an occupied target refuses
        // without replaceOrigin.
        Assert.False(group.MoveFile("missing", "b", replaceOrigin: true));
        Assert.True(group.MoveFile("b", "b", replaceOrigin: true));
        Assert.False(group.MoveFile("a", "b", replaceOrigin: false));
        Assert.Equal([2], Finish(group.ReadFileAsync<byte[]>("b")));

        Assert.True(group.MoveFile("a", "b", replaceOrigin: true));
        Assert.False(group.DeleteFile("a"));

        // Deleting a group only forgets it: the second call finds none, yet a new group at the
        // same path still reads the moved bytes.
        Assert.True(Files.DeleteFileGroup("saves/"));
        Assert.False(Files.DeleteFileGroup("saves/"));
        Assert.Equal([1], Files.CreateFileGroup(kind, "saves/", FileAccess.Read, _data).ReadFile<byte[]>("b"));
    }

    [Fact]
    public void Of_writes_at_the_same_time_the_last_one_stays()
    {
        Directory.CreateDirectory(Folder["data/saves"]);
        var group = Files.CreateFileGroup(FileGroupType.Directory, "saves/", FileAccess.ReadWrite, _data);
        for (var round = 0; round < 60; round++)
        {
            // ToArray starts all eight writes in order before anything is awaited, so the text
            // ending in 7 is the last one issued.
            var writes = Enumerable.Range(0, 8).Select(i => group.WriteFileAsync("a", $"{round} {i}")).ToArray();
            // Odd rounds add a synchronous write that overlaps the pending ones; it carries the
            // same final text, so both kinds of round expect one result.
            if (round % 2 == 1) group.WriteFile("a", $"{round} 7");
            Finish(Task.WhenAll(writes));
            Assert.Equal($"{round} 7", group.ReadFile<string>("a"));
        }
    }

    [Fact]
    public void Groups_do_only_what_access_and_kind_allow()
    {
        Folder.Write("data/d/file", "text");
        var reader = Files.CreateFileGroup(FileGroupType.Directory, "d", FileAccess.Read, _data);
        var writer = Files.CreateFileGroup(FileGroupType.Directory, "d/", FileAccess.Write, _data);
        var cluster = Files.CreateFileGroup(FileGroupType.FileCluster, "c", FileAccess.ReadWrite, _data);
        var composite = CompositeLocation.Create<FileLocations.ResourceFolder, FileLocations.PersistentData>();

        // The name alone finds an existing group, and the kind and access asked for here are
        // ignored. "d" and "d/" count as two names, which lets a reader and a writer share a
        // folder.
        Assert.Same(reader, Files.CreateFileGroup(FileGroupType.FileCluster, "d", FileAccess.Write, _data));
        Assert.False(reader.WriteFile("file", "other"));
        Assert.Null(writer.ReadFile<string>("file"));
        Assert.False(cluster.WriteFile("file", "text"));
        Assert.Equal(CheckRet.Yes, composite.CheckFileExist("d", "file"));
        // Read access blocks writing but not deletion.
        Assert.True(reader.DeleteFile("file"));
        Assert.Equal((CheckRet.No, CheckRet.None),
            (_data.CheckFileExist("d", "file"), composite.CheckFileExist("d", "file")));
    }

    [Fact]
    public void A_group_that_cannot_be_made_is_logged_and_its_file_kept()
    {
        Folder.Write("data/damaged", "not a container");
        Assert.Throws<FrameworkException>(() =>
            Files.CreateFileGroup(FileGroupType.FileCluster, "damaged", FileAccess.ReadWrite, _data));
        // The cast yields a kind outside the two that the groups support.
        Assert.Throws<NotSupportedException>(() =>
            Files.CreateFileGroup((FileGroupType)2, "odd", FileAccess.Read, _data));

        ExpectLogged("damaged' is invalid.");
        ExpectLogged("FileGroupType 2 is Not Supported...");
        Assert.False(Files.HasFileGroup("damaged"));
        Assert.Equal("not a container", File.ReadAllText(Folder["data/damaged"]));
    }

    [Fact]
    public void A_container_is_open_once_however_its_path_is_spelled()
    {
        var manager = FileClusterManager.Instance;
        var path = Folder["data/box"];
        Refused("Access read is invalid.", () => manager.CreateFileCluster(path, FileClusterAccess.Read, 1, 1));
        var first = manager.CreateFileCluster(path.Replace('/', '\\'), FileClusterAccess.ReadWrite, 1, 1);
        // The message quotes the path with forward slashes although the container was opened with
        // backslashes, so both spellings lead to one entry.
        Refused($"File system '{path}' is already exist.", () => manager.LoadFileCluster(path, FileClusterAccess.Read));

        manager.DestroyFileCluster(first, deletePhysicalFile: false);
        Assert.Throws<NotSupportedException>(() => manager.LoadFileCluster(path, FileClusterAccess.Write));
        var second = manager.LoadFileCluster(path, FileClusterAccess.Read);
        Refused("File system is not writable.", () => second.DeleteFile("a"));
        // Destroying a container a second time must not unlist the one since loaded from the same
        // path.
        manager.DestroyFileCluster(first, deletePhysicalFile: true);
        Assert.Equal([second], manager.GetAllFileClusters());

        manager.DestroyFileCluster(second, deletePhysicalFile: true);
        Assert.False(File.Exists(path));
        Assert.Equal(0, manager.Count);
    }
}
