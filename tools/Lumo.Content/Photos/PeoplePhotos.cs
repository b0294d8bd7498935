using SkiaSharp;

namespace Lumo.Content.Photos;

/// <summary>Portraits of residents, role suits and starter figures.</summary>
static class PeoplePhotos
{
    static readonly SKColor[] Grounds =
        [0xFFFFD9C7, 0xFFC9E0F7, 0xFFD3EBCB, 0xFFE2D6F7, 0xFFFFE9B0, 0xFFC6ECE8, 0xFFFAD0DD];

    // Up to three stars, four and five, as on the cards of the suits.
    static readonly SKColor[] Ratings = [0xFFA9C4F7, 0xFFCBB0F8, 0xFFF8CE85];
    static readonly SKColor Plain = 0xFFECECF1;

    static readonly string[] Poses = ["pose_casual", "pose_heart", "pose_peace", "pose_model", "pose_thumb"];

    // The number is the one in the name of the placeholder.
    static readonly (string Female, string Male, int Number)[] Starters =
        [("girl", "boy", 0), ("shaonv", "shaonian", 1), ("chengniannv", "chengniannan", 3)];

    // The first stands in front.
    static readonly (string Outfit, string? Pose, Vector3 Place)[] Greeters =
    [
        ("resident_1018", "act_wave", new(0, 0, 0.5f)),
        ("resident_1017", "pose_thumb", new(-0.45f, 0, -0.3f)),
        ("resident_1019", null, new(0.47f, 0, -0.3f)),
    ];

    /// <summary>In the finished picture, where their shadows lie.</summary>
    static readonly SKPoint[] GreetersFeet = [new(540, 1222), new(190, 1112), new(795, 1108)];

    public static IEnumerable<Photo> All()
    {
        yield return new(Photo.Screens, "signin_hero", Greeting);
        yield return new(Photo.Screens, "signin_female", studio =>
            Take(studio, "resident_1015", Framing.Half, 1200, 1200).Scaled(600, 600));
        yield return new(Photo.Screens, "signin_male", studio =>
            Take(studio, "resident_1014", Framing.Half, 1200, 1200).Scaled(600, 600));

        foreach (var (i, name) in Outfits("resident_*").Index())
        {
            var ground = Grounds[i % Grounds.Length];
            yield return new(Photo.Portraits, name + "_half", studio =>
                Take(studio, name, Framing.Half, 1080, 1080).Scaled(720, 720).On(ground));
            yield return new(Photo.Portraits, name + "_whole", studio => Whole(studio, name).On(Plain));
        }

        foreach (var (i, name) in Outfits("c?_suit_*").Index())
        {
            yield return new(Photo.Portraits, name + "_whole", studio => Card(studio, name));
            yield return new(Photo.Portraits, name + "_cover", studio =>
                Take(studio, name, Framing.Whole, 1100, 1800, Poses[i % Poses.Length]).Fitted(720, 1080, 0.1f)
                    .On(Ratings[Math.Max(DrawPhotos.Suits().First(suit => name.EndsWith(suit.Asset)).Rarity - 3, 0)]));
        }

        foreach (var (card, (female, male, number)) in Starters.Index())
        {
            foreach (var (gender, word) in ((string[])["female", "male"]).Index())
            {
                var (body, figure) = gender == 0 ? ("cf", female) : ("cm", male);
                var name = $"{body}_toon_default_character_config_{figure}";
                yield return new(Photo.Portraits, $"lumo-user-image-WholeWhite-{gender}-{number}", studio =>
                    Card(studio, name));
                yield return new(Photo.Screens, $"starter_{word}_{card}", studio =>
                    Take(studio, name, Framing.Whole, 1100, 2200).Fitted(480, 1080, 0.02f));
            }
        }
    }

    static IEnumerable<string> Outfits(string pattern) =>
        Directory.GetFiles(Studio.Built("data/outfits"), pattern).Select(file => Path.GetFileNameWithoutExtension(file))
            .Order();

    static SKBitmap Greeting(Studio studio)
    {
        foreach (var (outfit, pose, place) in Greeters)
        {
            var figure = studio.Enter(Studio.Outfit(outfit));
            figure.Node.Position = place;
            if (pose != null) Studio.Pose(figure, pose, MotionPhotos.MainClip(pose), 0.5f);
            Smile(figure.InChildren<Character.FaceDriver>()!);
        }

        Studio.Settle();
        var print = studio.Shoot(Framing.Whole with { Turn = 0, Above = 7 }, 2000, 2200).Fitted(1080, 1340, 0.05f);
        return GreetersFeet.Aggregate(print, (photo, feet) => photo.OnFloor(feet, 150));
    }

    static SKBitmap Whole(Studio studio, string outfit) =>
        Take(studio, outfit, Framing.Whole, 600, 1200).Fitted(360, 640);

    /// <summary>With the form and the edges of the photos that the program takes of the own avatar.</summary>
    static SKBitmap Card(Studio studio, string outfit) =>
        Take(studio, outfit, Framing.Whole, 600, 1200).Fitted(480, 720, 0.115f).OnPlain(SKColors.White);

    static SKBitmap Take(Studio studio, string outfit, Framing framing, int width, int height, string? pose = null)
    {
        var figure = studio.Enter(Studio.Outfit(outfit));
        if (pose != null) Studio.Pose(figure, pose, MotionPhotos.MainClip(pose), 0.5f);
        else Smile(figure.InChildren<Character.FaceDriver>()!);
        Studio.Settle();
        return studio.Shoot(framing, width, height);
    }

    static void Smile(Character.FaceDriver face)
    {
        foreach (var expression in face.expressions.Where(one => one.name.StartsWith("MouthSmile")))
        {
            expression.value = 0.35f;
        }
    }
}
