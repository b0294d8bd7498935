using System.Text.Json;
using Lumo.Content.Steps.Stage;
using SkiaSharp;

namespace Lumo.Content.Photos;

/// <summary>The pages of the home screen's pop-up: residents before a background, as notices.json casts them.</summary>
static class PopupPhotos
{
    const int Negative = 1600;

    static readonly SKRect Stage = new(0.08f, 0.26f, 0.92f, 0.93f);

    public static IEnumerable<Photo> All()
    {
        var text = File.ReadAllText(Studio.Built("data/notices.json"));
        return JsonSerializer.Deserialize<Notices>(text, JsonSerializerOptions.Web)!.Popups
            .Select(popup => new Photo(Photo.Portraits, $"popup_{popup.Id}", studio => Take(studio, popup.Shot)));
    }

    static SKBitmap Take(Studio studio, Shot shot)
    {
        var motion = MotionPhotos.Lines().First(line => line[0] == shot.Motion);
        using var people = MotionPhotos.Take(studio, motion, [.. shot.Cast.Select(id => $"resident_{id}")], Negative);
        using var behind = Prints.Read(Path.Combine(ContentFolders.Source, BackgroundStep.PictureOf(shot.Background)));
        return people.Before(behind, Stage);
    }

    sealed record Notices(Popup[] Popups);

    sealed record Popup(int Id, Shot Shot);

    sealed record Shot(string Background, int[] Cast, string Motion);
}
