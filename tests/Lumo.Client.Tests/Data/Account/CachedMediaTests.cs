/*
 * Checks how downloaded pictures are kept on disk and in memory, and what cleaning the data folder
 * removes. Serve puts a picture on the test server and Fetch loads it through DataManager; request
 * counts then tell a download from a cached copy. The own picture is also held as a texture, apart
 * from the files.
 */
using Lumo.Server;

namespace Lumo.Client.Tests;

public class CachedMediaTests : AccountTest
{
    const string Host = "https://img.lumo.test";

    void Serve(string path)
    {
        // The picture is two pixels wide, so a width of 2 proves it was decoded.
        var png = Texture.FromPixels(2, 1, [1, 2, 3, 255, 4, 5, 6, 255]).ToPng();
        Server.Switches.Map("GET", path, http => http.Response.Body.WriteAsync(png).AsTask());
    }

    static Texture? Fetch(string path, PhotoType type = PhotoType.Head, bool own = false) =>
        Finish(Data.DownloadProfilePicture(Host + path, type, own));

    [Fact]
    public void A_picture_is_downloaded_once_unless_its_copy_is_damaged()
    {
        Serve("/a/face.png");
        Assert.Equal((2, 2), (Fetch("/a/face.png?w=2")!.Width, Fetch("/a/face.png?w=2")!.Width));
        Assert.Equal((1, null), (Requests("/a/face.png"), Data.profileHead));

        // A copy that can't be decoded is downloaded again and replaced. The first fetch makes
        // request number two, and the second reads the repaired file.
        File.WriteAllText(Assert.Single(Directory.GetFiles(Path.Combine(Folders.Data, "ProfileHead"))), "torn");
        Assert.Equal((2, 2), (Fetch("/a/face.png?w=2")!.Width, Fetch("/a/face.png?w=2")!.Width));
        Assert.Equal(2, Requests("/a/face.png"));
    }

    [Fact]
    public void The_own_picture_is_held_until_it_is_released()
    {
        Serve("/me.png");
        var own = Fetch("/me.png", PhotoType.Half, own: true);
        // Nothing is served at this address; the held texture is returned whatever address is
        // asked for, until it is destroyed.
        Assert.Same(own, Fetch("/other.png", PhotoType.Half, own: true));

        EngineObject.DestroyNow(own);
        Assert.True(Fetch("/me.png", PhotoType.Half, own: true)!.Alive);
        Fault("/gone.png", Outcome.Fail, "404");
        Assert.Null(Fetch("/gone.png", own: true));
    }

    [Fact]
    public void An_address_cannot_choose_what_is_overwritten()
    {
        // Creates the preferences file before the snapshot, so that a download named like it would
        // show up as a change.
        Prefs.Set("volume", 3);
        var before = AllFiles();
        (string Path, PhotoType Type)[] cases =
        [
            ("/preferences.json", PhotoType.Whole), ("/folder/", PhotoType.Head),
            ("/" + new string('x', 300), PhotoType.Half),
        ];

        // The names are one already in use, an empty one and one of 300 characters. Each picture
        // is still shown, yet no file is added or altered.
        foreach (var (path, type) in cases)
        {
            Serve(path);
            Assert.Equal(2, Fetch(path, type)!.Width);
        }

        Assert.Equal(before, AllFiles());

        static Dictionary<string, byte[]> AllFiles() =>
            Directory.GetFiles(Folders.Data, "*", SearchOption.AllDirectories)
                .ToDictionary(file => file, File.ReadAllBytes);
    }

    [Fact]
    public void A_picture_is_shown_even_when_it_cannot_be_kept()
    {
        Serve("/face.png");
        // A folder in the place of the cache file makes the write fail.
        Directory.CreateDirectory(Path.Combine(Folders.Data, "ProfileHead", "face.png"));
        Assert.Equal(2, Fetch("/face.png")!.Width);
    }

    [Fact]
    public void Cleaning_deletes_loose_media_and_counts_it()
    {
        Assert.True(Finish(Data.CleanLocalData()) is { success: true, data: 0 });
        // Cleaning takes jpg and mp4 files at the top of the folder and jpg files in webTextures.
        // Seven files of 1000 bytes are written and three go, hence 3000.
        string[] loose = ["a.jpg", "b.mp4", "webTextures/c.jpg"];
        string[] kept = ["d.png", "draftPhoto/e.jpg", "webTextures/f.mp4", "ProfileHead/g.jpg"];
        foreach (var name in loose.Concat(kept))
        {
            SafeFile.Write(Path.Combine(Folders.Data, name), new byte[1000], durable: false);
        }

        Assert.True(Finish(Data.CleanLocalData()) is { success: true, data: 3000 });
        Assert.Equal(kept, loose.Concat(kept).Where(name => File.Exists(Path.Combine(Folders.Data, name))));
    }
}
