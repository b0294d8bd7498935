using System.Globalization;

namespace Lumo.Engine;

/// <summary>A film whose program ended, or whose disk was full, before it had been handed over.</summary>
public sealed class LostFilm
{
    internal const string NoteExtension = ".note";

    readonly string _path;
    readonly int _rate, _channels;

    LostFilm(string path, int rate, int channels, string note) =>
        (_path, _rate, _channels, Note) = (path, rate, channels, note);

    /// <summary>What its maker has noted about it.</summary>
    public string Note { get; }

    /// <summary>Another program, which holds the file of its sound until then, is not finished with it.</summary>
    internal bool IsBeingMade
    {
        get
        {
            try
            {
                File.Open(Sound, FileMode.Open, FileAccess.Read, FileShare.None).Dispose();
                return false;
            }
            catch (IOException e)
            {
                return e is not FileNotFoundException;
            }
        }
    }

    string Pictures => Path.ChangeExtension(_path, "pictures.mp4");

    string Sound => Path.ChangeExtension(_path, "sound");

    /// <summary>Makes a film that can be played of what there is, and takes a picture of its beginning.</summary>
    /// <exception cref="IOException">
    /// The disk is full; a <see cref="MediaFailure"/> when nothing of it can be played.
    /// </exception>
    public Task<(string Film, string Cover, double Seconds)> Recover() => Wait.OnWorker(() =>
    {
        if (!File.Exists(_path)) Join();
        var cover = TakeCover(_path, Path.ChangeExtension(_path, "jpg"));
        using var probe = new MediaTool(
            "ffprobe", ["-show_streams", "-show_format", "-of", "json", "file:" + _path]);
        using var report = new StreamReader(probe.Output);
        return (_path, cover, VideoFormat.Read(report.ReadToEnd())?.Seconds ?? 0);
    });

    /// <summary>Saves the first picture of a film, and answers its path.</summary>
    /// <exception cref="IOException">It cannot be read.</exception>
    public static string TakeCover(string film, string cover)
    {
        using var still = new MediaTool("ffmpeg", ["-y", "-i", "file:" + film, "-frames:v", "1", "file:" + cover]);
        still.ExpectSuccess();
        return cover;
    }

    /// <summary>Deletes all of it that still lies in the folder.</summary>
    public void Forget()
    {
        MovieWriter.Drop(this);
        foreach (var file in Directory.GetFiles(Path.GetDirectoryName(_path)!).Where(Owns)) SafeFile.TryDelete(file);
    }

    internal static void Write(string path, MovieFormat format, string note) => SafeFile.Write(
        Path.ChangeExtension(path, NoteExtension), $"{format.SoundRate} {format.SoundChannels}\n{note}");

    /// <summary>None when the film has been handed over, or never began.</summary>
    internal static LostFilm? Find(string notePath)
    {
        var lines = File.ReadAllText(notePath).Split('\n', 2);
        if (lines.Length < 2 || lines[0].Split(' ') is not [var rate, var channels]) return null;
        if (!int.TryParse(rate, CultureInfo.InvariantCulture, out var soundRate)) return null;
        if (!int.TryParse(channels, CultureInfo.InvariantCulture, out var soundChannels)) return null;
        var film = new LostFilm(Path.ChangeExtension(notePath, "mp4"), soundRate, soundChannels, lines[1]);
        return File.Exists(film._path) || File.Exists(film.Pictures) ? film : null;
    }

    internal bool Owns(string file) => Path.GetFileName(file).StartsWith(Path.GetFileNameWithoutExtension(_path) + ".");

    void Join()
    {
        // A file of its own: the tool that the killed program had started may still be writing the other one.
        var joined = Path.ChangeExtension(_path, "recovered.mp4");
        var heard = new FileInfo(Sound) is { Exists: true, Length: > 0 };
        try
        {
            MovieWriter.Join(Pictures, heard ? Sound : null, _rate, _channels, joined, CancellationToken.None);
            File.Move(joined, _path);
        }
        finally
        {
            SafeFile.TryDelete(joined);
        }
    }
}
