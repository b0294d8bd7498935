using Lumo.Server;

namespace Lumo.Client.Tests;

public class CachedMediaTests : AccountTest
{
    const string Host = "https://img.lumo.test";

    void Serve(string path)
    {
        var png = Texture.FromPixels(2, 1, [1, 2, 3, 255, 4, 5, 6, 255]).ToPng();
        Server.Switches.Map("GET", path, http => http.Response.Body.WriteAsync(png).AsTask());
    }

    static Texture? Fetch(string path, PhotoType type = PhotoType.Head, bool own = false) =>
        Finish(Data.DownloadProfilePicture(Host + path, type, own));

    [Fact]
    public void APictureIsDownloadedOnceUnlessItsCopyIsDamaged()
    {
        Serve("/a/face.png");
        Assert.Equal((2, 2), (Fetch("/a/face.png?w=2")!.Width, Fetch("/a/face.png?w=2")!.Width));
        Assert.Equal((1, null), (Requests("/a/face.png"), Data.profileHead));

        File.WriteAllText(Assert.Single(Directory.GetFiles(Path.Combine(Folders.Data, "ProfileHead"))), "torn");
        Assert.Equal((2, 2), (Fetch("/a/face.png?w=2")!.Width, Fetch("/a/face.png?w=2")!.Width));
        Assert.Equal(2, Requests("/a/face.png"));
    }

    [Fact]
    public void TheOwnPictureIsHeldUntilItIsReleased()
    {
        Serve("/me.png");
        var own = Fetch("/me.png", PhotoType.Half, own: true);
        Assert.Same(own, Fetch("/other.png", PhotoType.Half, own: true));

        EngineObject.DestroyNow(own);
        Assert.True(Fetch("/me.png", PhotoType.Half, own: true)!.Alive);
        Fault("/gone.png", Outcome.Fail, "404");
        Assert.Null(Fetch("/gone.png", own: true));
    }

    [Fact]
    public void AnAddressCannotChooseWhatIsOverwritten()
    {
        Prefs.Set("volume", 3);
        var before = AllFiles();
        (string Path, PhotoType Type)[] cases =
        [
            ("/preferences.json", PhotoType.Whole), ("/folder/", PhotoType.Head),
            ("/" + new string('x', 300), PhotoType.Half),
        ];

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
    public void APictureIsShownEvenWhenItCannotBeKept()
    {
        Serve("/face.png");
        Directory.CreateDirectory(Path.Combine(Folders.Data, "ProfileHead", "face.png"));
        Assert.Equal(2, Fetch("/face.png")!.Width);
    }

    [Fact]
    public void CleaningDeletesLooseMediaAndCountsIt()
    {
        Assert.True(Finish(Data.CleanLocalData()) is { success: true, data: 0 });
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
