using System.Xml.Linq;
using Lumo.Content.Building;
using Lumo.Content.Photos;
using Lumo.Content.Steps.Avatars;
using SkiaSharp;
using static Lumo.Content.Steps.Avatars.Markup;

namespace Lumo.Content.Steps.Stage;

/// <summary>The templates of the text and picture stickers of stickers.txt.</summary>
sealed class StickerStep : IContentStep
{
    static readonly (string Option, string Radius, string Inset)[] Grounds =
        [("pill", "70", "0"), ("card", "24", "0"), ("marker", "10", "20 14")];

    public static bool IsText(TableLine line) => line.Has("fill");

    public void Plan(ContentPlan plan) => Offer.EachLine(plan, "stickers", line => IsText(line)
        ? new(LoadingType.TextSticker, Text(line).AsItem(line[0], AssetKind.Template))
        : Picture(line[0], Offer.Source(plan, line, $"assets/stickers/{line[0]}.webp")));

    static Offer Picture(string name, string file) => new(LoadingType.PictureSticker,
        BundleItem.File(file, AssetKind.Texture, name + "_picture"),
        BundleItem.Xml(name, AssetKind.Template, $"""
            <Raw Src="{name}_picture" W="360" H="360" Touch="true"><Use.Selectable/><Use.StickerItem/></Raw>
            """))
    {
        Thumbnail = Payload.Made([file], "", () =>
        {
            using var picture = Prints.Read(file);
            using var small = picture.Fitted(Photo.Side, Photo.Side);
            return small.Bytes(SKEncodedImageFormat.Png, 100);
        }),
    };

    static XElement Text(TableLine line)
    {
        var fill = line["fill"].Split(',');
        var ink = fill.Length == 1 ? fill[0] : "#FFFFFF";
        var (ground, radius, inset) = Array.Find(Grounds, kind => line.Has(kind.Option));
        var label = Element("Rich", ("Name", "inputText"), ("Font", "82 bold"), ("Align", "center"), ("Color", ink));
        return Element("Column", ("W", "fit"), ("H", "fit"), ("MinW", 200), ("MaxW", 960), ("Pad", "44 20")).With(
            Element("Box", ("Name", "textureBG"), ("At", "fill"), ("Inset", inset), ("Radius", radius),
                ("Back", ground == null ? "#00000000" : line[ground]), ("Touch", "true")),
            label.With(LetterEffects(line, fill)),
            Element("Use.Button"),
            Element("Use.TextStickerItem", ("textColor", ink), ("placeholderColor", ink + "99"),
                ("noBorder", ground == null)));
    }

    static IEnumerable<XElement> LetterEffects(TableLine line, string[] fill)
    {
        if (fill is [var top, var bottom])
        {
            yield return Element("Use.GradientEffect", ("From", top), ("To", bottom), ("Angle", 90));
        }
        if (line.Has("line"))
        {
            yield return Element("Use.TextOutline",
                [.. Fields(line, "line", "Color", "Width"), .. Fields(line, "outer", "OuterColor", "OuterWidth")]);
        }
        if (line.Has("shadow")) yield return Element("Use.SoftShadow", Fields(line, "shadow", "Color", "Drop", "Blur"));
    }

    /// <summary>The values of an option under these names; none without the option.</summary>
    static (string, object?)[] Fields(TableLine line, string option, params string[] names)
    {
        var values = line.Text(option).Split(',', StringSplitOptions.RemoveEmptyEntries);
        return values.Length == 0 || values.Length == names.Length
            ? [.. names.Zip<string, object?>(values)]
            : throw line.Fault($"'{option}=' takes {names.Length} values");
    }
}
