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

    public void Plan(ContentPlan plan) => Offer.EachLine(plan, "backgrounds", line => line[0] switch
    {
        var name when name.StartsWith(ScenePrefix) =>
            Scene(line, Offer.Source(plan, line, $"assets/stages/{name}.glb")),
        var name when name.StartsWith(SkyPrefix) => Sky(name, Offer.Source(plan, line, $"assets/skies/{name}.webp")),
        var name => Picture(Offer.Source(plan, line, PictureOf(name))),
    });

    // The model brings its own air.
    static Offer Scene(TableLine line, string model) => new(LoadingType.Scene,
        BundleItem.File(model, AssetKind.Model, line[0] + "_model"),
        BundleItem.Xml(line[0], AssetKind.Scene, $"""
            <Scene>
              <Produce3DScene Name="{line[0]}" controllStage="Set">
                <Node Name="Floor" Layer="12" Solid="box 40 1 40 0 -0.5 0"/>
                {Walls(line)}
                <Model Name="Set" Src="{line[0]}_model"/>
              </Produce3DScene>
            </Scene>
            """));

    /// <summary>Unseen, so that nobody walks through the set and out of it.</summary>
    static string Walls(TableLine line)
    {
        const float Half = 0.5f;
        var (side, back, front) = (line.Float("side") + Half, line.Float("back") - Half, line.Float("front") + Half);
        return string.Concat(
            Wall("1 4 40", -side, 0), Wall("1 4 40", side, 0), Wall("40 4 1", 0, back), Wall("40 4 1", 0, front));

        static string Wall(string size, float x, float z) =>
            FormattableString.Invariant($"<Node Layer='12' Place='{x} 2 {z}' Solid='box {size}'/>");
    }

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
