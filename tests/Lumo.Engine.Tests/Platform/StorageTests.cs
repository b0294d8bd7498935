namespace Lumo.Engine.Tests;

public class StorageTests : EngineTest
{
    [Fact]
    public void Preferences_outlive_the_run_and_keep_their_kinds()
    {
        Prefs.Set("text", "12");
        Prefs.Set("whole", 7);
        Prefs.Set("decimal", 0.1f);
        Prefs.Set("gone", 1);
        Prefs.Delete("gone");

        Restart();

        Assert.Equal(("12", 7, 0.1f, false),
            (Prefs.Text("text"), Prefs.Int("whole"), Prefs.Float("decimal"), Prefs.Has("gone")));
        Assert.Equal((-1, "none"), (Prefs.Int("text", -1), Prefs.Text("whole", "none")));
    }

    [Fact]
    public void Damaged_preferences_are_moved_aside_not_overwritten()
    {
        var file = Folder.Write("data/preferences.json", "{\"a\":");

        Restart();
        Prefs.Set("b", 1);

        Assert.Equal("{\"a\":", File.ReadAllText(file + ".damaged"));
    }

    [Fact]
    public void A_flipped_bit_or_a_torn_file_brings_back_what_was_saved()
    {
        Prefs.Set("volume", 7);
        Prefs.Save();
        var path = Folder["data/preferences.json"];
        var file = File.ReadAllBytes(path);
        for (var bit = 0; bit < 8 * file.Length; bit += 3)
        {
            file[bit / 8] ^= (byte)(1 << (bit % 8));
            File.WriteAllBytes(path, file);
            file[bit / 8] ^= (byte)(1 << (bit % 8));
            Restart();
            Assert.Equal(7, Prefs.Int("volume"));
        }

        Prefs.Set("volume", 8);
        File.WriteAllBytes(path, new byte[file.Length]);
        Restart();
        Assert.Equal(7, Prefs.Int("volume"));
    }

    [Fact]
    public void Preferences_that_are_no_text_do_not_fail_their_readers()
    {
        File.WriteAllBytes(Folder["data/preferences.json"], [.. "{\"a\":\""u8, 0xFF, .. "\",\"b\":2}"u8]);

        Restart();

        Assert.Equal(("\uFFFD", 2), (Prefs.Text("a"), Prefs.Int("b")));
    }

    [Fact]
    public void A_settings_file_that_cannot_be_opened_is_ignored()
    {
        using var locked = File.Open(Folder["data/settings.json"], FileMode.Create, FileAccess.Write, FileShare.None);

        Restart();

        ExpectLogged("settings.json is ignored");
    }

    [Fact]
    public void The_command_line_goes_before_the_settings_file()
    {
        Folder.Write("data/settings.json",
            """{"window":{"height":900,"full":true},"sound.volume":0.5,"network.kind":"mobile"}""");
        Options.Arguments = ["--window.height=700", "--offscreen", "--keyboard.height=tall"];

        Restart();

        Assert.Equal((700, true, 0.5f, 3), (Settings.Get("window.height", 0), Settings.Get("window.full", false),
            Settings.Get("sound.volume", 1f), Settings.Get("keyboard.height", 3)));
        Assert.Equal(NetworkKind.Mobile, Device.Facts.Network);
    }

    [Fact]
    public void A_data_folder_that_cannot_be_written_stops_the_start_with_its_name()
    {
        var options = Options with { Data = Path.Combine(Folder.Write("file", ""), "data") };
        Assert.Contains(options.Data, Assert.Throws<StartFailure>(() => Loop.Start(options)).Message);
    }

    [Theory]
    [InlineData("https://example.org/a?b", true)]
    [InlineData("mailto:a@example.org", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("/bin/sh", false)]
    [InlineData("--help", false)]
    public void Only_links_are_handed_to_the_system(string link, bool opened) =>
        Assert.Equal(opened, Device.OpenLink(link));
}
