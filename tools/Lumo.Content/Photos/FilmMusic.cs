using System.Globalization;

namespace Lumo.Content.Photos;

/// <summary>A part of a track that is as long as its film, and as loud as the music of films that people make.</summary>
/// <param name="From">The second of the track with which the film begins.</param>
/// <param name="Speed">So that a dance keeps time; the pitch stays.</param>
sealed record FilmMusic(string Track, float From, float Speed)
{
    const float FadeSeconds = 0.8f;

    /// <summary>For ffmpeg, after the pictures, which last so long.</summary>
    public string[] Sound(float seconds) =>
    [
        "-ss", From.ToString(CultureInfo.InvariantCulture),
        "-i", Path.Combine(ContentFolders.Source, "assets", "music", $"music_{Track}.ogg"),
        "-af", string.Create(CultureInfo.InvariantCulture,
            $"atempo={Speed},volume=-6dB,afade=out:st={seconds - FadeSeconds}:d={FadeSeconds}"),
        "-c:a", "aac", "-b:a", "96k", "-shortest",
    ];
}
