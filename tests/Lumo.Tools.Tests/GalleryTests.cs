using Lumo.Gallery;

namespace Lumo.Tools.Tests;

public sealed class GalleryTests : IDisposable
{
    static readonly string Content = Path.Combine(Repository.Root, "content");

    readonly TempFolder _folder = new();

    public void Dispose() => _folder.Dispose();

    [Fact]
    public void No_screen_looks_wrong_on_the_low_screen_in_either_language()
    {
        var findings = new GalleryRun(Content, _folder["data"])
            .Inspect(ScreenList.Choose(Content, []), 1920, folder: null);

        Assert.True(findings.Count == 0, string.Join('\n', findings));
    }

    [Theory]
    [InlineData("""<Label W="40" Lines="1" Key="Common/cancel"/>""", "text cut")]
    [InlineData("""<Label W="200" H="40" Sample="one two three four five six"/>""", "text too high")]
    [InlineData("""<Label Sample="one"/><Label Sample="two"/>""", "touches the text")]
    [InlineData("""<Button W="20" H="96"/>""", "small target")]
    [InlineData("""<Box At="right" Inset="-40 0" W="100" H="100"/>""", "leaves the screen")]
    [InlineData("""<Label Key="No/such"/>""", "There is no text No/such")]
    public void The_check_finds(string elements, string finding)
    {
        var file = _folder.Write("Odd.xml", $"""<Box At="fill">{elements}</Box>""");

        var run = new GalleryRun(Content, _folder["data"]) { Quick = true };
        var findings = run.Inspect(ScreenList.Choose(Content, [file]), 2340, folder: null);

        Assert.Contains(finding, Assert.Single(findings));
    }
}
