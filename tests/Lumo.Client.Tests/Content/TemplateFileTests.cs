/*
 * Runs the template checks over the XML files of the content folders, leaving out paths with
 * UIParts, and reports all distinct faults together.
 */
namespace Lumo.Client.Tests.Content;

public class TemplateFileTests() : EngineTest(options => ClientSetup.Apply(options).Content = Path.Combine(Repository.Root, "content"))
{
    [Fact]
    public void Every_template_scene_and_record_is_without_fault()
    {
        var files = new[] { "resources", "scenes" }.Select(folder => Path.Combine(Options.Content, folder)).Where(Directory.Exists)
            .SelectMany(folder => Directory.GetFiles(folder, "*.xml", SearchOption.AllDirectories))
            .Where(file => !file.Contains("UIParts")).ToList();

        var faults = files.SelectMany(file => Templates.Check(file)).Concat(Templates.CheckAwaited()).Distinct().ToList();

        // Missing folders are skipped silently, so without this count an empty list would pass.
        Assert.True(files.Count > 300);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
