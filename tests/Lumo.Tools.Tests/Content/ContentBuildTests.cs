using System.IO.Compression;
using System.Text.Json.Nodes;
using Lumo.AssetBundles;
using Lumo.Content.Building;
using Lumo.Content.Steps;

namespace Lumo.Tools.Tests;

public sealed class ContentBuildTests : IDisposable
{
    static readonly string Hat = $"host/linux/{AssetManager.GetFileName("hat")}";

    readonly TempFolder _folder = new();

    public ContentBuildTests()
    {
        Write("text/keys.txt", "App/Hello\nApp/Hello1\n");
        Write("text/app.txt", "# Greetings\nApp/Hello\n  \"Hi {0}: \" | 你好{0}\n  = Common/ok\nCommon/ok\n  OK | 好\n");
        Write("resources/UIPanels/Home.xml", "<Home/>");
        Write("things.txt", "hat | id=1\nshoe | id=2 packaged=yes\n");
        Write("assets/hat.txt", "red");
        Write("assets/shoe.txt", "blue");
    }

    public void Dispose() => _folder.Dispose();

    [Fact]
    public void Texts_and_bundles_come_out_as_the_program_reads_them()
    {
        Assert.Empty(Build().Faults);

        var english = JsonNode.Parse(
            File.ReadAllText(_folder["out/resources/Configs/Localization/English.bytes"]))!["TextDictionary"]!;
        Assert.Equal(("Hi {0}: ", "OK"), ((string?)english["App/Hello"], (string?)english["App/Hello1"]));
        Assert.Equal("red", Open(Hat).Text);
        Assert.Equal("[\"shoe\"]", Open($"streaming/{AssetManager.GetFileName("preload_asset_list")}").Text);
        Assert.Equal([("preload_asset_list", 0), ("hat", 1), ("shoe", 0)],
            Manifest().Select(record => (record.assetName, record.location)));
        Assert.Equal(Open(Hat).Version, Manifest()[1].version);
    }

    [Fact]
    public void Only_what_changed_is_written_and_only_new_bytes_raise_a_version()
    {
        Build();
        var version = Open(Hat).Version;
        Assert.Empty(Build().Written);

        File.SetLastWriteTimeUtc(_folder["in/assets/hat.txt"], DateTime.UtcNow.AddHours(1));
        Write("resources/UIPanels/Home.xml", "<Home Alpha=\"1\"/>");
        Assert.Equal(["resources/UIPanels/Home.xml"], Build().Written);

        File.Delete(_folder["out/.state"]);
        File.Delete(_folder["out/.stamp"]);
        Assert.DoesNotContain(Hat, Build().Written);

        Write("assets/hat.txt", "green");
        var manifest = AssetManager.GetFileName("manifest");
        Assert.Equal(new[] { "host/index.json", Hat, $"host/linux/{manifest}", $"streaming/{manifest}" }.Order(),
            Build().Written.Order());
        Assert.True(Open(Hat).Version > version);
        Assert.Equal(Open(Hat).Version, Manifest()[1].version);
    }

    [Fact]
    public void Damaged_outputs_are_made_again_and_orphans_go()
    {
        Build();
        _folder.Write($"out/{Hat}", "cut");
        Assert.Contains(Hat, Build().Written);
        Assert.Equal("red", Open(Hat).Text);

        File.Delete(_folder["in/resources/UIPanels/Home.xml"]);
        Write("things.txt", "shoe | id=2 packaged=yes\n");
        Assert.Equal([Hat, "resources/UIPanels/Home.xml"], Build().Removed.Order());
        Assert.DoesNotContain(Manifest(), record => record.assetName == "hat");
    }

    [Theory]
    [InlineData("text/more.txt", "Common/a\n  A {0} | 甲", 2, "different placeholders")]
    [InlineData("text/more.txt", "Common/a\n  A { | 甲", 2, "brace")]
    [InlineData("text/more.txt", "Common/a\n  A |", 2, "empty")]
    [InlineData("text/more.txt", "Common/a\n  A", 2, "English | 中文")]
    [InlineData("text/more.txt", "\nCommon/a\n", 2, "has no text")]
    [InlineData("text/more.txt", "Common/a\n  = Common/a", 2, "circle")]
    [InlineData("text/more.txt", "Common/a\n  = Common/b", 2, "no text Common/b")]
    [InlineData("text/more.txt", "Common/ok\n  A | 甲", 2, "already stands")]
    [InlineData("text/more.txt", "App/Typo\n  A | 甲", 2, "no key of keys.txt")]
    [InlineData("text/keys.txt", "App/Hello\nApp/Hello1\nApp/Bye", 3, "App/Bye has no text")]
    [InlineData("resources/UIPanels/Home.xml", "<Home>\n<Box>\n</Home>", 3, "Box")]
    [InlineData("resources/Zoo/home.xml", "<home/>", 1, "same name")]
    [InlineData("resources/Info.json", "{\n\"a\" 1}", 2, "Expected")]
    [InlineData("things.txt", "hat | id=1\n\nshoe | id=two", 3, "'two' is not a number")]
    [InlineData("things.txt", "hat | id=1\nHAT | id=2", 2, "already made")]
    [InlineData("things.txt", "hat | id=1 with=scarf", 1, "no file makes the asset scarf")]
    [InlineData("things.txt", "hat | id=1\nscarf | id=2", 2, "scarf.txt")]
    public void A_fault_names_file_and_line_until_it_is_mended(string file, string text, int line, string reason)
    {
        Build();
        Write(file, text);

        for (var attempt = 0; attempt < 2; attempt++)
        {
            var fault = Assert.Single(Build().Faults);
            Assert.Equal((_folder[$"in/{file}"], line), (fault.File, fault.Line));
            Assert.Contains(reason, fault.Reason);
        }
        Assert.Equal("red", Open(Hat).Text);
    }

    void Write(string file, string text) => _folder.Write($"in/{file}", text);

    BuildResult Build() =>
        new ContentBuild(_folder["in"], _folder["out"], [new ResourceStep(), new TextStep(), new ThingStep()]).Build();

    AssetManager.AssetDescription[] Manifest() =>
        JsonText.Read<AssetManager.AssetDescription[]>(Open($"streaming/{AssetManager.GetFileName("manifest")}").Text)!;

    (int Version, string Text) Open(string path)
    {
        using var shell = new LumoAssetBundleStream(File.OpenRead(_folder[$"out/{path}"]), autoDispose: true);
        using var zip = new ZipArchive(shell);
        return (shell.version, new StreamReader(zip.Entries[^1].Open()).ReadToEnd());
    }

    sealed class ThingStep : IContentStep
    {
        public void Plan(ContentPlan plan) => plan.EachLine("things.txt", line =>
        {
            line.Int("id");
            if (line.Has("with")) plan.Require(line, line["with"]);
            if (line.Flag("packaged")) plan.Preload(line, line[0]);
            plan.Publish(line, line.Flag("packaged") ? Location.Packaged : Location.Host,
                BundleItem.File(plan[$"assets/{line[0]}.txt"], AssetKind.Text));
        });
    }
}
