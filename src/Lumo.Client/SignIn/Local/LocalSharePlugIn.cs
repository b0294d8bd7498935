namespace Lumo.NativeServices;

/// <summary>A desktop's album: the folders in which its user keeps pictures and videos.</summary>
sealed class LocalSharePlugIn : IPlugIn
{
    /// <summary>The album cannot be written.</summary>
    const int NotAllowed = -1099;

    public object? Call(string method, params object?[] arguments)
    {
        switch (method, arguments)
        {
            case ("getInstance", _):
                return this;
            case ("init", _):
                return null;
            case ("shareSaveLocalImageToAlbum", [string path, _]):
                return Keep(path, Folders.Pictures);
            case ("shareSaveLocalVideoToAlbum", [string path, _]):
                return Keep(path, Folders.Videos);
            case ("shareCopyToClipboard", [string text]):
                Clipboard.Text = text;
                return null;
            default:
                throw new MissingMethodException(nameof(LocalSharePlugIn), method);
        }
    }

    public object? Value(string field) => null;

    static int Keep(string escapedPath, string folder)
    {
        try
        {
            var path = Uri.UnescapeDataString(escapedPath);
            SafeFile.Copy(path, FreePlace(folder, path));
            return 0;
        }
        catch (Exception e) when (e is ArgumentException || SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"Nothing can be saved in \"{folder}\": {e.Message}");
            return NotAllowed;
        }
    }

    /// <summary>Named as a camera would, by when it was saved.</summary>
    static string FreePlace(string folder, string path)
    {
        var (name, kind) = ($"Lumo {DateTime.Now:yyyy-MM-dd HH.mm.ss}", Path.GetExtension(path));
        var place = Path.Combine(folder, name + kind);
        for (var copy = 2; File.Exists(place); copy++) place = Path.Combine(folder, $"{name} ({copy}){kind}");
        return place;
    }
}
