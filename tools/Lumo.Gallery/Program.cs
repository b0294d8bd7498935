using Lumo;
using Lumo.Gallery;

const string Usage = """
    Shows the screens of content/samples/screens.txt, or any template by its name, with sample data.

      dotnet run --project tools/Lumo.Gallery -- [NAME ...] [options]

      NAME             a template, a screen, or a part of the names of screens; none: all screens
      --pictures DIR   no window: saves each in both languages and both heights, and lists what looks wrong
      --quick          only English on the high screen, at half the size
      --check          the same without pictures
      --long           the longest sample texts
      --low            the window shows the screen of 1080 x 1920

    In the window: left and right go through the screens, L changes the language; a saved file shows at once.
    """;

List<string> names = [];
HashSet<string> flags = [];
string? pictures = null;
for (var i = 0; i < args.Length; i++)
{
    if (args[i] == "--pictures" && i + 1 < args.Length) pictures = args[++i];
    else if (args[i] is "--check" or "--quick" or "--long" or "--low") flags.Add(args[i]);
    else if (!args[i].StartsWith('-')) names.Add(args[i]);
    else
    {
        Console.Error.WriteLine(Usage);
        return args[i] is "--help" or "-h" ? 0 : 2;
    }
}

var data = Directory.CreateTempSubdirectory("lumo-gallery-");
try
{
    var gallery = new GalleryRun(ContentFolders.Source, data.FullName)
    {
        Longest = flags.Contains("--long"),
        Quick = flags.Contains("--quick"),
    };
    var screens = ScreenList.Choose(ContentFolders.Source, names);
    if (pictures == null && !flags.Contains("--check"))
    {
        gallery.Browse(screens, flags.Contains("--low") ? GalleryRun.Heights[1] : GalleryRun.Heights[0]);
        return 0;
    }

    var heights = gallery.Quick ? GalleryRun.Heights[..1] : GalleryRun.Heights;
    var findings = heights.SelectMany(height => gallery.Inspect(screens, height, pictures)).ToList();
    findings.ForEach(Console.WriteLine);
    Console.WriteLine($"{screens.Count} screens, {findings.Count} findings.");
    return findings.Count == 0 ? 0 : 1;
}
catch (Exception e) when (e is StartFailure or ContentFault or IOException or UnauthorizedAccessException)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}
finally
{
    data.Delete(recursive: true);
}
