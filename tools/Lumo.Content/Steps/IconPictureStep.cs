using Lumo.Content.Building;

namespace Lumo.Content.Steps;

/// <summary>Picture files of the icons that code loads by path.</summary>
sealed class IconPictureStep : IContentStep
{
    const string Icons = "style/icons.txt";
    const int Side = 192;

    public void Plan(ContentPlan plan)
    {
        var icons = TextTable.ReadFile(plan[Icons]).ToLookup(line => line[0], line => line[1]);
        plan.EachLine("style/icon-pictures.txt", line =>
        {
            var shapes = icons[line[1]].FirstOrDefault() ?? throw line.Fault($"there is no icon {line[1]}");
            if (!Color.TryHex(line.Text("ink", "202020"), out var ink))
            {
                throw line.Fault($"'{line["ink"]}' is no colour");
            }
            var picture = Payload.Made([plan[Icons]], shapes + ink.ToHex(), () => Sprite.IconToPng(shapes, Side, ink));
            plan.Write(line, $"resources/{line[0]}.png", picture);
        });
    }
}
