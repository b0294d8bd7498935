/*
 * Takes photos of each kind with the camera director and checks the file, the pixels and the state
 * of the stage afterwards. Most tests put an avatar, cut to a camera, switch the lens off and wait
 * for TakePhoto to finish. The pictures are judged by raw pixels of four bytes, red, green, blue
 * and alpha, so the checks rest on counts and edges and not on a stored picture.
 */
using static Lumo.CameraDirector;

namespace Lumo.Client.Tests;

public class PhotoTests() : StageTest(graphics: true)
{
    /// <summary>
    /// The crops are centred across the 1080 pixels. Whole keeps the full height and takes the
    /// screen's shape: 1620 * 1080 / 2340 gives 747, and half of the remaining 333 gives x = 166.
    /// </summary>
    [Theory]
    [InlineData(PhotoType.Whole, 166, 0, 747, 1620)]
    [InlineData(PhotoType.Head, 240, 648, 600, 600)]
    [InlineData(PhotoType.Half, 90, 405, 900, 900)]
    [InlineData(PhotoType.ClothesSuit, 220, 490, 640, 640)]
    public void Each_kind_has_its_crop(PhotoType type, int x, int y, int width, int height) =>
        Assert.Equal(new(x, y, width, height), PhotoCrop.Of(type, 1080, 1620, new(1080, 2340)));

    [Fact]
    public void Every_kind_shows_the_avatar_and_leaves_the_stage_as_it_was()
    {
        PutOwn(TestAvatars.Starters[2]);
        Stage.ChangeDefaultLightRole();
        CutTo(CameraStatus.Role);
        Lens.Enabled = false;
        Advance(0.6);
        foreach (var type in Enum.GetValues<PhotoType>())
        {
            var photo = Finish(Controller.TakePhoto(type, save: true, "draftPhoto"))!;
            var kind = type is PhotoType.Whole or PhotoType.WholeRender ? "stream" : "user";
            var ending = type == PhotoType.ClothesSuit ? "png" : "jpg";
            Assert.Matches($@"/draftPhoto/lumo-{kind}-image-{type}-{Data.userInfo!.id}-\d+-[0-9A-F]{{8}}\.{ending}$",
                photo.path);
            Assert.Equal(("200", new FileInfo(photo.path).Length), (photo.code, photo.size));
            if (Environment.GetEnvironmentVariable("LUMO_PICTURES") is { } folder)
                File.Copy(photo.path, Path.Combine(folder, $"photo-{type}.{ending}"), overwrite: true);

            var pixels = photo.texture!.Pixels!;
            // Counts opaque pixels with a green value below 150, which stand for the avatar. A
            // picture of 1080 by 1620 needs between 8748 and 874,800 of them, so neither an empty
            // nor a filled picture passes.
            var inked = pixels.Chunk(4).Count(pixel => pixel[3] == 255 && pixel[1] < 150);
            Assert.InRange(inked, pixels.Length / 4 / 200, pixels.Length / 4 / 2);
            if (type == PhotoType.WholeWhite) Assert.Equal([255, 255, 255, 255], pixels[..4]);
            Assert.Equal(type == PhotoType.ClothesSuit ? 0 : 255, pixels[3]);
        }

        var setup = RecordingSetup.Instance;
        Assert.Equal((36, false, CanvasMode.Screen, false),
            (Lens.Fov, (bool)Lens.Target, setup.stickerCanvas.Mode, setup.stickerCanvasBackground.Object.Active));
        Assert.True(SceneObject.Find("Podium"));
    }

    [Theory]
    [InlineData(PhotoType.WholeWhite, "FFFFFFFF")]
    [InlineData(PhotoType.ClothesSuit, "00000000")]
    public void White_and_empty_grounds_show_nothing_of_a_loaded_scene(PhotoType type, string ground)
    {
        var avatar = PutOwn();
        TestAvatars.Put(77, position: new(0.4f, 0, -0.5f));
        Assert.True(Finish(Stage.SetNewScene(new() { assetAddress = "stage_roof", assetType = 9 }, default)));
        CutTo(CameraStatus.Produce);
        Lens.Enabled = false;
        var layer = avatar.Object.Layer;

        var photo = Finish(Controller.TakePhoto(type, save: false))!.texture!;

        // The first and last pixel of each row must have the ground's colour, so anything of the
        // scene or the other avatar that reaches a side edge is noticed.
        var rows = photo.Pixels!.Chunk(photo.Width * 4).ToArray();
        Assert.All(rows, row => Assert.Equal(ground, Convert.ToHexString(row, 0, 4)));
        Assert.All(rows, row => Assert.Equal(ground, Convert.ToHexString(row, row.Length - 4, 4)));
        Assert.Equal(layer, avatar.Object.Layer);
    }

    [Theory]
    [InlineData(PhotoType.WholeRender)]
    [InlineData(PhotoType.Head)]
    public void Nobody_blinks_in_a_photo(PhotoType type)
    {
        var skins = new List<SkinRenderer>();
        PutOwn().AllInChildren(skins);
        CutTo(CameraStatus.Role);
        Lens.Enabled = false;
        var face = skins.Find(skin => skin.Name == "Object_Face")!;
        var lid = face.Mesh!.ShapeIndex("EyeBlink L");
        // Waits for a moment in the middle of a blink, so the lid can only be near 0 afterwards if
        // taking the photo opened the eye.
        Until(() => face.GetShape(lid) > 20);
        Assert.NotNull(Finish(Controller.TakePhoto(type, save: false)));
        Assert.Equal(0, face.GetShape(lid), 2f);
    }

    [Fact]
    public void Photos_that_cannot_be_taken_or_saved_say_so()
    {
        Lens.Enabled = false;
        Assert.Null(Finish(Controller.TakePhoto(PhotoType.Head, save: true)));

        // A file with the folder's name stands in the way of saving. The photo is still returned,
        // but with an empty path.
        File.WriteAllText(Path.Combine(Folders.Data, "taken"), "");
        Assert.Equal("", Finish(Controller.TakePhoto(PhotoType.Whole, save: true, "taken"))!.path);

        // Set by hand as if a photo were under way; the next request is then turned down with code
        // 1.
        Controller.isPhoto = true;
        Assert.Equal("1", Finish(Controller.TakePhoto(PhotoType.Whole, save: true))!.code);
    }

    [Fact]
    public void The_avatar_throws_its_shadow_on_the_backdrop()
    {
        var avatar = PutOwn();
        Stage.ChangeDefaultLightMain();
        CutTo(CameraStatus.Main);
        Lens.Enabled = false;
        Advance(0.6);
        // The same patch of floor is taken with and without the avatar. Pixels that get brighter
        // by more than 10 once it is gone were in its shadow.
        var shaded = FloorOnTheRight();
        avatar.Object.Active = false;
        Assert.InRange(FloorOnTheRight().Zip(shaded).Count(green => green.First - green.Second > 10), 1000, 20_000);

        static byte[] FloorOnTheRight()
        {
            var photo = Finish(Controller.TakePhoto(PhotoType.Whole, save: false))!.texture!;
            // Picks the green byte of a patch at the right edge. At 1000 by 1200 that is rows 240
            // to 439 and columns 750 to 999, or 50,000 values.
            return
            [
                .. from y in Enumerable.Range(photo.Height / 5, photo.Height / 6)
                   from x in Enumerable.Range(photo.Width * 3 / 4, photo.Width / 4)
                   select photo.Pixels![(y * photo.Width + x) * 4 + 1],
            ];
        }
    }
}
