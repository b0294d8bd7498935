using Lumo.Content.Building;
using Lumo.Content.Photos;
using SkiaSharp;

namespace Lumo.Content.Steps.Stage;

/// <summary>Something to shoot with, as a picker offers it.</summary>
/// <param name="Bundle">In load order, the main asset last.</param>
sealed record Offer(LoadingType Type, params BundleItem[] Bundle)
{
    /// <summary>None: the photo that "thumbs" has taken. Until then the list names a picture that is missing.</summary>
    public Payload? Thumbnail { get; init; }

    /// <summary>How strongly a lookup acts.</summary>
    public string Weight { get; init; } = "";

    bool IsSticker => Type is LoadingType.TextSticker or LoadingType.PictureSticker;

    /// <summary>Makes of each line of a table in "stage" a bundle, a thumbnail and the backend's record.</summary>
    public static void EachLine(ContentPlan plan, string table, Func<TableLine, Offer> make)
    {
        var records = new List<object>();
        plan.EachLine($"stage/{table}.txt", line =>
        {
            var offer = make(line);
            plan.Publish(line, Location.Host, offer.Bundle);
            records.Add(new
            {
                id = line.Int("id"),
                asset = line[0],
                list = line[1],
                name = new Names(line[2], line[3]),
                author = line.Text("author"),
                loadingType = (int)offer.Type,
                weight = offer.Weight,
                thumbnail = offer.HostThumbnail(plan, line),
            });
        });
        plan.Write(plan[$"stage/{table}.txt"], $"data/creation/{table}.json", Payload.Json(records));
    }

    /// <summary>The full path of a source file that the line needs.</summary>
    public static string Source(ContentPlan plan, TableLine line, string path) =>
        File.Exists(plan[path]) ? plan[path] : throw line.Fault($"{path} is missing");

    string HostThumbnail(ContentPlan plan, TableLine line)
    {
        var (ending, format) = IsSticker ? ("png", SKEncodedImageFormat.Png) : ("jpg", SKEncodedImageFormat.Jpeg);
        var (name, photo) = ($"{line[0]}_thumbnail.{ending}", plan[$"{Photo.Staged}/{line[0]}_thumbnail.webp"]);
        if ((Thumbnail ?? (File.Exists(photo) ? PictureStep.As(format, photo) : null)) is { } picture)
        {
            plan.Write(line, $"host/pictures/{name}", picture);
            plan.Publish(line, Location.Host,
                new BundleItem(Path.GetFileNameWithoutExtension(name), AssetKind.Texture, "." + ending, picture));
        }
        else
        {
            plan.Check(line, () => plan.Fault(line, $"{line[0]} has no picture yet: \"thumbs\" takes it"));
        }

        return name;
    }
}
