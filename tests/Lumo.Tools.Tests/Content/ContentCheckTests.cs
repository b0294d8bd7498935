using Lumo.Content.Building;
using Lumo.Content.Steps;

namespace Lumo.Tools.Tests;

public class ContentCheckTests
{
    [Fact]
    public void The_shipped_content_has_no_faults()
    {
        var faults = new ContentBuild(ContentFolders.Source, ContentFolders.Built).Check().Faults;
        Assert.True(faults.Count == 0, string.Join('\n', faults.Select(fault => fault.Message)));
    }

    [Fact]
    public void The_check_names_what_a_build_lets_through_and_writes_nothing()
    {
        const string Code = "BackgroundPanel/InitFirstList/tabs/FindPart_TabDataSource/the_tabName";
        using var folder = new TempFolder();
        folder.Write("in/style/style.xml", File.ReadAllText(Path.Combine(ContentFolders.Source, "style/style.xml")));
        Directory.CreateSymbolicLink(folder["in/style/fonts"], Path.Combine(ContentFolders.Source, "style/fonts"));
        folder.Write("in/text/keys.txt", Code);
        var texts = folder.Write("in/text/pickers.txt", $"{Code}\n  101 | 背景");
        var template = folder.Write("in/resources/UIItems/Tip.xml",
            "<Box>\n  <Label Key=\".typo\"/>\n  <Lable/>\n</Box>");

        var faults = new ContentBuild(folder["in"], folder["out"], [new TextStep(), new TemplateStep()]).Check().Faults;

        Assert.Equal([(template, 2), (template, 3), (texts, 2)], faults.Select(fault => (fault.File, fault.Line)));
        Assert.False(Directory.Exists(folder["out"]));
    }
}
