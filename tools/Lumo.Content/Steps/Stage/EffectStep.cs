using System.Xml.Linq;
using Lumo.Content.Building;

namespace Lumo.Content.Steps.Stage;

/// <summary>The particle effects and the profiles of effects.txt.</summary>
sealed class EffectStep : IContentStep
{
    public const string ProfileEnding = "_filtereffect";

    public void Plan(ContentPlan plan) => Offer.EachLine(plan, "effects", line =>
    {
        var file = Offer.Source(plan, line, $"stage/effects/{line[0]}.xml");
        if (line[0].EndsWith(ProfileEnding))
        {
            return new(LoadingType.Filter, BundleItem.File(file, AssetKind.Record)) { Weight = "1" };
        }

        var pictures = XDocument.Load(file).Descendants().Attributes("Picture").Select(name => name.Value).Distinct()
            .Select(name => Offer.Source(plan, line, $"assets/particles/{name}.webp"))
            .Select(picture => BundleItem.File(picture, AssetKind.Texture));
        return new(LoadingType.Particles, [.. pictures, BundleItem.File(file, AssetKind.Template)]);
    });
}
