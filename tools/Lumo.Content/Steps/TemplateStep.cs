using Lumo.Content.Building;

namespace Lumo.Content.Steps;

/// <summary>
/// Has the engine read every template and scene against the program's classes and texts. Parts are read where they are
/// used.
/// </summary>
sealed class TemplateStep : IContentStep
{
    public void Plan(ContentPlan plan) => plan.Check(plan["resources"], () =>
    {
        var texts = LocaleTexts.Read(plan);
        var files = plan.Files("resources", "*.xml").Concat(plan.Files("scenes", "*.xml"))
            .Where(file => !file.Contains("/UIParts/"));
        foreach (var file in files) plan.EngineFaults(file, Templates.Check(file, texts.ContainsKey));
    });
}
