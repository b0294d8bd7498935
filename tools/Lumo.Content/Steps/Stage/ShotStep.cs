using Lumo.Content.Building;

namespace Lumo.Content.Steps.Stage;

/// <summary>The camera shots of shots.txt: a timeline, and the template that plays it.</summary>
sealed class ShotStep : IContentStep
{
    public void Plan(ContentPlan plan) => Offer.EachLine(plan, "shots", line => new(LoadingType.Shot,
        BundleItem.Xml(line[0] + "_path", AssetKind.Record, $"""<Timeline><Track Keys="{line[4]}"/></Timeline>"""),
        BundleItem.Xml(line[0], AssetKind.Template, $"""
            <Node>
              <Use.TimelinePlayer Asset="{line[0]}_path"/>
              <Use.CameraAnimationBase TimelineDirector="."/>
            </Node>
            """)));
}
