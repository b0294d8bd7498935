using Lumo.Content.Steps.Avatars;
using SkiaSharp;

namespace Lumo.Content.Photos;

/// <summary>A moment of every motion that a list offers.</summary>
static class MotionPhotos
{
    const string First = "resident_1018", Second = "resident_1029";
    const float Moment = 0.42f;

    public static IEnumerable<Photo> All() =>
        from line in TextTable.ReadFile(Path.Combine(ContentFolders.Source, "motions", "motions.txt"))
        where line[1] != "-"
        select Photo.Thumbnail(Photo.Listed, line[0], studio => Take(studio, line));

    /// <summary>The clip that shows what the motion is about.</summary>
    public static string MainClip(string motion)
    {
        var clips = GlbFile.Open(Studio.MotionFile(motion)).Names("animations").ToList();
        return ((string[])["_action", "_a_action", "_loop", ""]).Select(ending => motion + ending)
            .FirstOrDefault(clips.Contains) ?? clips[0];
    }

    static SKBitmap Take(Studio studio, TableLine line)
    {
        var (motion, apart) = (line[0], line.Float("apart", 0));
        var first = studio.Enter(Studio.Outfit(First));
        Studio.Pose(first, motion, MainClip(motion), line.Text("kind") == "hold" ? 0 : Moment);
        if (apart > 0)
        {
            var second = studio.Enter(Studio.Outfit(Second));
            (second.Node.Position, second.Node.Angles) = (Vector3.UnitZ * apart, new(0, 180, 0));
            Studio.Pose(second, motion, motion + "_b", Moment);
        }

        Studio.Settle();
        var framing = apart > 0 ? Framing.Whole with { Turn = 90, Offset = new(0, 1.1f, apart / 2) } : Framing.Whole;
        return studio.Shoot(framing, Photo.Negative, Photo.Negative).Fitted(Photo.Side, Photo.Side, 0.03f);
    }
}
