namespace Lumo.Engine;

/// <summary>
/// Tells the main thread which content files were saved. Editors write in several steps, so it waits for a moment of
/// quiet.
/// </summary>
internal sealed class SourceWatcher : IDisposable
{
    const int QuietMilliseconds = 80;

    readonly FileSystemWatcher _files;
    readonly Timer _quiet;
    readonly HashSet<string> _changed = [];

    SourceWatcher(string folder, Action<string> saved)
    {
        _quiet = new Timer(_ => Report(saved));
        _files = new FileSystemWatcher(folder)
        {
            IncludeSubdirectories = true,
            Filters = { "*.xml", "*.txt", "*.png", "*.jpg", "*.webp" }
        };
        _files.Changed += Note;
        _files.Created += Note;
        _files.Renamed += Note;
        _files.EnableRaisingEvents = true;
    }

    /// <summary>None when the system has no watch to spare.</summary>
    public static SourceWatcher? Start(string folder, Action<string> saved)
    {
        try
        {
            return new SourceWatcher(folder, saved);
        }
        catch (IOException e)
        {
            EngineLog.Warn($"Saved files will not be loaded anew: {e.Message}");
            return null;
        }
    }

    public void Dispose()
    {
        _files.Dispose();
        _quiet.Dispose();
    }

    void Note(object sender, FileSystemEventArgs e)
    {
        lock (_changed) _changed.Add(e.FullPath);
        _quiet.Change(QuietMilliseconds, Timeout.Infinite);
    }

    void Report(Action<string> saved)
    {
        lock (_changed)
        {
            foreach (var file in _changed.Where(File.Exists)) Loop.Post(() => saved(file));
            _changed.Clear();
        }
    }
}
