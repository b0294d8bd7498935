using System.Text.Json;
using System.Xml;
using Lumo.Content.Building;

namespace Lumo.Content.Steps;

/// <summary>
/// The files that ship as they are written: the resource folder with scenes, style and shaders, and the packaged files.
/// </summary>
sealed class ResourceStep : IContentStep
{
    static readonly (string From, string To)[] Folders =
    [
        ("resources", "resources"), ("scenes", "resources/scenes"), ("style", "resources/style"),
        ("shaders", "resources/shaders"), ("streaming", "streaming"),
    ];

    public void Plan(ContentPlan plan)
    {
        foreach (var (from, to) in Folders)
        {
            foreach (var file in plan.Files(from))
            {
                plan.Write(file, $"{to}/{Path.GetRelativePath(plan[from], file)}",
                    new Payload([file], "", () => ReadWellFormed(file)));
            }
        }

        // Code loads a resource by its path without the extension, and a template also by its bare name.
        RefuseTwins(plan, plan.Files("resources"), file => Path.ChangeExtension(file, null));
        RefuseTwins(plan, plan.Files("resources", "*.xml"), file => Path.GetFileName(file));
    }

    static void RefuseTwins(ContentPlan plan, IEnumerable<string> files, Func<string, string> name)
    {
        foreach (var twins in files.GroupBy(name, StringComparer.OrdinalIgnoreCase))
        {
            foreach (var twin in twins.Skip(1)) plan.Fault(twin, $"has the same name as {twins.First()}");
        }
    }

    static byte[] ReadWellFormed(string file)
    {
        var bytes = File.ReadAllBytes(file);
        if (file.EndsWith(".json")) JsonDocument.Parse(new MemoryStream(bytes)).Dispose();
        if (file.EndsWith(".xml")) new XmlDocument().Load(new MemoryStream(bytes));
        return bytes;
    }
}
