/*
 * Checks how assets, bundles and scenes are loaded, shared, renewed and freed. Tests write files
 * into the content folder, or entries into a bundle in memory, then load them and compare
 * identity, lifetime and logged faults. Assets hands out shared objects by path and type, Bundle
 * does so for its entries, and Scenes builds living objects from either source. Faulty content is
 * expected to give null and a log line, not an exception.
 */
using System.Runtime.CompilerServices;
using System.Text;

namespace Lumo.Engine.Tests.Content;

public class AssetTests : ContentTest
{
    /// <summary>
    /// Two pixels of four bytes each make the 8 bytes. The picture is encoded anew at each use.
    /// </summary>
    static byte[] Png => Texture.FromPixels(2, 1, new byte[8]).ToPng();

    [Fact]
    public void A_path_gives_the_same_object_in_the_type_that_is_asked_for()
    {
        // Write creates the file with its folder and returns the full path, which the bytes are
        // then written to.
        File.WriteAllBytes(Write("resources/Texture/dot.png", ""), Png);
        Write("resources/Configs/root.json", "{}");
        Write("resources/Row.xml", "<SampleRow/>");
        Write("resources/Book.xml",
            """<SampleRecord title="Tides" cover="dot"><lines value="one, two"/></SampleRecord>""");

        var texture = Finish(Assets.LoadAsync<Texture>("Texture/dot"));

        Assert.Same(texture, Assets.Load<Texture>("Texture/dot"));
        Assert.Same(Assets.Load<Sprite>("Texture/dot"), Assets.Load<Sprite>("Texture/dot"));
        Assert.Equal((new Vector2(2, 1), "dot"), (Assets.Load<Sprite>("Texture/dot")!.Size, texture!.Name));
        Assert.Equal("{}", Assets.Load<TextAsset>("Configs/root")!.Text);
        var book = Assets.Load<SampleRecord>("Book")!;
        // The cover is found by its name and is the very texture loaded above. The text "one, two"
        // stays one entry of the list, since value is not split at commas.
        Assert.Equal(("Tides", texture, "one, two"), (book.title, book.cover, book.lines.Single()));
        Assert.True(Assets.Load<SampleRow>("Row")!.Object.IsTemplate);
        // Four misses: a path in the wrong case, a row asked for as a texture, a component the row
        // does not have, and a path that leaves the resources folder.
        Assert.All<EngineObject?>(
            [Assets.Load<Texture>("texture/dot"), Assets.Load<Texture>("Row"), Assets.Load<SamplePanel>("Row"),
                Assets.Load<TextAsset>("../style/style")],
            Assert.Null);

        // Unloading destroys the shared object, so older references are dead and the next load
        // makes a new one.
        Assets.Unload(texture);
        Assert.False(texture.Alive);
        Assert.True(Assets.Load<Texture>("Texture/dot")!.Alive);
    }

    [Fact]
    public void A_picture_has_its_size_at_once_and_its_pixels_for_whoever_asks()
    {
        // Every fourth byte is the alpha and is set to 255, which is why the picture counts as
        // opaque.
        byte[] pixels = [.. Enumerable.Range(0, 64 * 32 * 4).Select(i => (byte)(i % 4 == 3 ? 255 : i * i / 7))];
        var file = Texture.FromPixels(64, 32, pixels).ToPng();
        File.WriteAllBytes(Write("resources/whole.png", ""), file);
        File.WriteAllBytes(Write("resources/torn.png", ""), file[..(file.Length / 2)]);

        var (whole, torn) = (Assets.Load<Texture>("whole")!, Assets.Load<Texture>("torn")!);

        Assert.Equal((64, 32, true), (whole.Width, whole.Height, whole.Opaque));
        Assert.Equal(pixels, whole.ReadPixels());
        // The torn file still loads as a texture; its pixels come back as zeroes in the full
        // length of 64 * 32 * 4 = 8192 bytes.
        Assert.Equal(new byte[pixels.Length], torn.ReadPixels());
        ExpectLogged("resources/torn.png is damaged.");
    }

    [Fact]
    public void An_asset_that_needs_itself_is_a_fault_and_no_endless_load()
    {
        // The clip has the same name as the graph, so looking it up leads back to the file being
        // loaded. That gives two log lines: one for the circle, one for the clip that was not
        // found.
        Write("resources/Ring.xml", """
            <AnimGraph><Layer Name="Base"><State Name="Idle" Clip="Ring"/></Layer></AnimGraph>
            """);

        Assert.Null(Assets.Load<AnimGraph>("Ring"));
        ExpectLogged("Ring.xml cannot be loaded. It needs itself.");
        ExpectLogged("There is no AnimClip \"Ring\".");
    }

    [Fact]
    public void A_destroyed_bundle_is_closed()
    {
        BundleEntry scene = new("Cave", AssetKind.Scene, ".xml", "<Node/>"u8.ToArray());
        var bundle = Finish(Bundle.Open(new MemoryStream(BundleWriter.Write([scene]))));
        // An open bundle can be found by a scene it holds; destroying the object must also end
        // that.
        Assert.Same(bundle, Bundle.WithScene("Cave"));

        EngineObject.DestroyNow(bundle);

        Assert.Null(Bundle.WithScene("Cave"));
    }

    [Fact]
    public void Release_frees_only_what_nothing_holds()
    {
        foreach (var name in new[] { "held", "loose", "shown" })
        {
            File.WriteAllBytes(Write($"resources/{name}.png", ""), Png);
        }
        Write("resources/Card.xml", """<Image Src="shown"/>""");
        var held = Assets.Load<Texture>("held")!;
        // Keeps just the ids, so these locals do not hold the assets. A different id after the
        // release means the asset was freed and loaded again.
        var (loose, shown, card) = (IdOf<Texture>("loose"), IdOf<Texture>("shown"), IdOf<SceneObject>("Card"));

        Finish(Assets.ReleaseUnused());

        // Reading held here also keeps the reference in use until after the release.
        Assert.True(held.Alive);
        // The card's template survives without a local reference, and with it the texture it
        // shows.
        Assert.Equal(
            (held.Id, shown, card), (IdOf<Texture>("held"), IdOf<Texture>("shown"), IdOf<SceneObject>("Card")));
        Assert.NotEqual(loose, IdOf<Texture>("loose"));
    }

    [Fact]
    public void A_saved_part_renews_the_templates_that_use_it()
    {
        var part = Write("resources/UIParts/Tile.xml", """<Box Tag="old"/>""");
        Write("resources/User.xml", "<Box><Tile/></Box>");
        Write("resources/Other.xml", "<Box/>");
        // Both must be loaded before the part is saved, or there would be no old template to
        // compare with.
        var (before, other) = (Assets.Load<SceneObject>("User")!, Assets.Load<SceneObject>("Other"));
        var saved = new List<string>();
        Assets.SourceSaved += saved.Add;
        using var watcher = SourceWatcher.Start(Options.Content, Assets.Saved);
        Assert.SkipWhen(watcher == null, "The system has no file watch to spare.");

        File.WriteAllText(part, """<Box Tag="new"/>""");
        // The save of the part is reported under the name of the template that uses it.
        Until(() => saved.Contains("User"));

        // The object loaded earlier stays as it was; a new load gives the renewed template. Other
        // does not use the part and keeps its object.
        Assert.Equal(("old", "new"), (Below(before, "Tile").Tag, Below(Assets.Load<SceneObject>("User")!, "Tile").Tag));
        Assert.Same(other, Assets.Load<SceneObject>("Other"));
    }

    [Fact]
    public void A_scene_comes_to_life_whole_and_in_file_order()
    {
        // The row names "later" as its owner before that object is written, so the reference can
        // be resolved only when the whole file has been built.
        Write("scenes/First.xml", """
            <Scene>
              <SampleRow Name="early" owner="later"/>
              <SamplePanel Name="later" Place="1 2 3" Trigger="sphere 2"/>
              <Box Name="panels" Order="49"><Box Name="above" Order="53"/></Box>
            </Scene>
            """);
        Write("scenes/Second.xml", """<Node><Light Kind="spot" Power="2"/></Node>""");
        var loaded = new List<string>();
        Scenes.SceneLoaded += scene => loaded.Add(scene.Name);

        Assert.True(Scenes.Load("First").Done);

        var roots = Scenes.Get("First")!.Roots;
        var early = roots[0].Get<SampleRow>()!;
        // SeenAtCreation is set in OnCreated, so a value here proves that the later object already
        // existed when the earlier one was created.
        Assert.Equal((roots[1], roots[1], new Vector3(1, 2, 3)),
            (early.SeenAtCreation, early.owner.Object, roots[1].Node.Position));
        Assert.Equal((2, true), (roots[1].Get<SphereCollider>()!.Radius, roots[1].Get<SphereCollider>()!.Trigger));
        Assert.Equal(
            (false, true), (roots[2].Get<Canvas>()!.OwnOrder, Below(roots[2], "above").Get<Canvas>()!.OwnOrder));

        // A failed replacement must not cost the scene that is already there.
        Await(Scenes.Load("Missing", additive: false));
        ExpectLogged("The scene \"Missing\" cannot be loaded");
        Assert.True(early.Alive);

        Await(Scenes.Load("Second", additive: false));
        Assert.Equal(
            (false, "Second", LightKind.Spot), (early.Alive, Scenes.Active.Name, SceneObject.First<Light>()!.Kind));

        // Load adds the scene unless told otherwise. The unload follows at once, so SceneLoaded
        // still reports First a second time while Second is what remains.
        Scenes.Load("First");
        Await(Scenes.Unload("First"));
        Assert.Equal(["Second"], Scenes.Loaded.Select(scene => scene.Name));
        Assert.Equal(["First", "Second", "First"], loaded);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_bundle_gives_its_assets_and_scenes_while_it_is_open(bool closeWithObjects)
    {
        BundleEntry[] entries =
        [
            new("cover", AssetKind.Texture, ".png", Png),
            new("damaged", AssetKind.Texture, ".png", [1, 2, 3]),
            new("island", AssetKind.Scene, ".xml", Encoding.UTF8.GetBytes("""<Node><Raw Src="cover"/></Node>""")),
            new("book", AssetKind.Record, ".xml", Encoding.UTF8.GetBytes("""<SampleRecord cover="cover"/>""")),
        ];
        var bytes = BundleWriter.Write(entries);
        // Equal entries must give equal bytes.
        Assert.Equal(bytes, BundleWriter.Write(entries));

        var bundle = Finish(Bundle.Open(new MemoryStream(bytes)))!;
        // The entry is called "book": names in a bundle are matched without regard to case, unlike
        // the folder paths above.
        var book = Assert.IsType<SampleRecord>(Finish(bundle.Load("Book")));
        Await(Scenes.Load("island"));

        Assert.Equal(["cover", "damaged", "island", "book"], bundle.AssetNames);
        Assert.True(bundle.HoldsScenes);
        Assert.Same(book.cover, Finish(bundle.Load("cover")));
        Assert.Same(book.cover, SceneObject.First<RawImage>()!.Texture);
        Assert.Null(Finish(bundle.Load("damaged")));
        ExpectLogged("book/damaged cannot be loaded");

        // With true the loaded objects are destroyed along with the bundle. With false they live
        // on through the release, the book held by this test and the cover by the book. Either way
        // the closed bundle gives nothing more.
        bundle.Close(closeWithObjects);
        Finish(Assets.ReleaseUnused());
        Assert.Equal((!closeWithObjects, !closeWithObjects), (book.Alive, book.cover.Alive));
        Assert.Null(Finish(bundle.Load("cover")));
    }

    [Fact]
    public void Unreadable_data_open_as_no_bundle()
    {
        var whole = BundleWriter.Write([new BundleEntry("note", AssetKind.Text, ".txt", [65])]);

        // No bytes at all, 100 zeroes, and a bundle that lacks its last 30 bytes.
        foreach (var bytes in new[] { [], new byte[100], whole[..^30] })
        {
            Assert.Null(Finish(Bundle.Open(new MemoryStream(bytes))));
        }
        // The data are whole here; a cancelled token gives null as well and does not throw.
        Assert.Null(Finish(Bundle.Open(new MemoryStream(whole), new CancellationToken(canceled: true))));
    }

    /// <summary>
    /// Done also becomes true for a load that failed, so callers check the outcome themselves.
    /// </summary>
    static void Await(LoadStep step) => Until(() => step.Done);

    /// <summary>
    /// Returns the id alone and is kept from being inlined, so that no reference to the asset
    /// lingers in the caller's frame, where it could keep the asset from being released.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static int IdOf<T>(string path) where T : EngineObject => Assets.Load<T>(path)!.Id;
}
