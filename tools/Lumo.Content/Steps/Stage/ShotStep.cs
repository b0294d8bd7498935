using Lumo.Content.Building;

namespace Lumo.Content.Steps.Stage;

/// <summary>
/// The camera shots of shots.txt: a timeline, and the template that plays it. Of a shot that the device leads, the timeline
/// only makes the thumbnail.
/// </summary>
sealed class ShotStep : IContentStep
{
    static readonly string[] NotOfTheCamera = ["id", "moment", "author", "camera"];

    public void Plan(ContentPlan plan) => Offer.EachLine(plan, "shots", line => new(LoadingType.Shot,
        BundleItem.Xml(line[0] + "_path", AssetKind.Record, $"""<Timeline><Track Keys="{line[4]}"/></Timeline>"""),
        BundleItem.Xml(line[0], AssetKind.Template, $"""
            <Node>
              <Use.TimelinePlayer Asset="{line[0]}_path"/>
              <Use.{line.Text("camera", "CameraAnimationBase")} TimelineDirector="."{Values(line)}/>
            </Node>
            """)));

    static string Values(TableLine line) => string.Concat(line.Options
        .Where(option => !NotOfTheCamera.Contains(option.Key))
        .Select(option => $" {option.Key}=\"{option.Value}\""));
}
