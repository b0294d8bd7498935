using System.Globalization;
using Lumo.Character;
using Lumo.Content.Steps.Avatars;
using SkiaSharp;

namespace Lumo.Content.Photos;

/// <summary>Saves one sheet of figures from four sides and close up, for whoever changes a model or a motion.</summary>
static class LookCommand
{
    const int Height = 520;

    static readonly int[] Sides = [0, 45, 100, 170];
    static readonly Framing Far = Framing.Whole with { Metres = 2.1f, Offset = new(0, 0.97f, 0) };

    /// <param name="file">A PNG file.</param>
    /// <param name="figures">
    /// Each OUTFIT, OUTFIT:MOTION or OUTFIT:MOTION:SHARE; MOTION may name one clip of it. A part in place of the outfit,
    /// or several joined by +, is worn by a woman and a man in plain clothes; the first one is seen close up.
    /// </param>
    public static int Run(string file, string[] figures)
    {
        using var studio = new Studio();
        var photos = new List<SKBitmap>();
        foreach (var (words, config, items) in figures.Select(figure => figure.Split(':')).SelectMany(Dress))
        {
            studio.Clear();
            var figure = studio.Enter(config);
            Fitting.PutOn(figure, items);
            var share = words.Length > 2 ? float.Parse(words[2], CultureInfo.InvariantCulture) : 0.5f;
            if (words.Length > 1)
            {
                var motion = MotionPhotos.MotionOf(words[1]);
                Studio.Pose(figure, motion, words[1] == motion ? MotionPhotos.MainClip(motion) : words[1], share);
            }

            Studio.Settle();
            var close = CloseTo(items.FirstOrDefault()?.list.Split('_')[^1]);
            photos.Add(Prints.Sheet(
            [
                .. Sides.Select(turn => studio.Shoot(Far with { Turn = turn }, Height / 2, Height)),
                .. Sides[..2].Select(turn => studio.Shoot(close with { Turn = turn }, Height / 2, Height)),
            ], columns: 6));
        }

        var sheet = Prints.Sheet(photos, columns: photos.Count > 3 ? 2 : 1).On(new SKColor(0xB8, 0xC8, 0xDE));
        File.WriteAllBytes(file, sheet.Bytes(SKEncodedImageFormat.Png, 100));
        return 0;
    }

    static Framing CloseTo(string? list) => list switch
    {
        "top" or "coat" or "dress" => Framing.Hips with { Metres = 1.1f, Offset = new(0, 0.2f, 0) },
        "bottom" => Framing.Legs,
        "gloves" => Framing.Hand,
        "shoes" or "socks" => Framing.Feet,
        _ => Framing.Head with { Metres = 0.66f },
    };

    static IEnumerable<(string[] Words, CharacterConfig Config, AssetRecord[] Items)> Dress(string[] words)
    {
        if (File.Exists(Studio.Built($"data/outfits/{words[0]}.json"))) return [(words, Studio.Outfit(words[0]), [])];

        var parts = words[0].Split('+');
        AssetRecord[] items = [.. WardrobePhotos.Records().Where(record => parts.Contains(record.line))
            .OrderBy(record => Array.IndexOf(parts, record.line))];
        if (parts.Except(items.Select(item => item.line)).FirstOrDefault() is { } unknown)
            throw new InvalidDataException($"{unknown} is neither a line of parts.txt nor an outfit.");

        string[] wearers = [Fitting.Women[0], Fitting.Men[0]];
        return wearers.Select(wearer => (words, Fitting.Plain(wearer, items), items));
    }
}
