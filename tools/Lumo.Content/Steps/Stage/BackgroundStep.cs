using Lumo.Content.Building;
using Lumo.Content.Photos;
using SkiaSharp;

namespace Lumo.Content.Steps.Stage;

/// <summary>The scenes, pictures and skies of backgrounds.txt.</summary>
sealed class BackgroundStep : IContentStep
{
    public const string ScenePrefix = "stage_", SkyPrefix = "sky_";
    public const int ThumbnailWidth = 272, ThumbnailHeight = 410;

    /// <summary>Below the content's sources.</summary>
    public static string PictureOf(string background) => $"assets/backgrounds/{background}.webp";

    public void Plan(ContentPlan plan)
    {
        var solids = TextTable.ReadFile(plan["stage/solids.txt"]).ToLookup(solid => solid[0], Solid);
        Offer.EachLine(plan, "backgrounds", line => line[0] switch
        {
            var name when name.StartsWith(ScenePrefix) =>
                Scene(line, Offer.Source(plan, line, $"assets/stages/{name}.glb"), string.Concat(solids[name])),
            var name when name.StartsWith(SkyPrefix) =>
                Sky(name, Offer.Source(plan, line, $"assets/skies/{name}.webp")),
            var name => Picture(Offer.Source(plan, line, PictureOf(name))),
        });
    }

    // The model brings its own air.
    static Offer Scene(TableLine line, string model, string solids) => new(LoadingType.Scene,
        BundleItem.File(model, AssetKind.Model, line[0] + "_model"),
        BundleItem.Xml(line[0], AssetKind.Scene, $"""
            <Scene>
              <Produce3DScene Name="{line[0]}" controllStage="Set">
                <Node Name="Floor" Layer="12" Solid="box 40 1 40 0 -0.5 0"/>
                {Edges(line)}{solids}
                <Model Name="Set" Src="{line[0]}_model"/>
              </Produce3DScene>
            </Scene>
            """));

    /// <summary>Unseen, so that nobody walks through the set and out of it.</summary>
    static string Edges(TableLine line)
    {
        const float Radius = 20;
        var (side, back, front) = (line.Float("side") + Radius, line.Float("back") - Radius, line.Float("front") + Radius);
        return Edge(-side, 0, 0) + Edge(side, 0, 0) + Edge(0, back, 90) + Edge(0, front, 90);

        static string Edge(float x, float z, float turn) => Solid(x, z, turn, Radius, Radius * 4);
    }

    static string Solid(TableLine line)
    {
        var numbers = Array.ConvertAll(line.Fields[1..], line.Parse<float>);
        return Solid(numbers[0], numbers[1], numbers[2], numbers[3], numbers[4]);
    }

    /// <summary>
    /// A lying capsule, on the layer that stops avatars and hides nothing from the camera. It leads out whoever was put
    /// into it, which a box does not.
    /// </summary>
    static string Solid(float x, float z, float turn, float radius, float length) => FormattableString.Invariant(
        $"<Node Layer='13' Place='{x} 1 {z}' Turn='90 {turn} 0' Solid='capsule {radius} {length} 0 0 0'/>");

    // The measures are those that art/pictures/skies.py paints for.
    static Offer Sky(string name, string picture) => new(LoadingType.PictureOrSky,
        BundleItem.File(picture, AssetKind.Texture, name + "_picture"),
        BundleItem.Xml(name, AssetKind.Material,
            $"""<Material Shader="sky" _MainTex="{name}_picture" _Repeats="3" _Height="60"/>"""));

    static Offer Picture(string file) => new(LoadingType.PictureOrSky, BundleItem.File(file, AssetKind.Texture))
    {
        Thumbnail = Payload.Made([file], "", () =>
        {
            using var picture = Prints.Read(file);
            using var small = picture.Scaled(ThumbnailWidth, ThumbnailHeight);
            return small.Bytes(SKEncodedImageFormat.Jpeg, PictureStep.JpegQuality);
        }),
    };
}
