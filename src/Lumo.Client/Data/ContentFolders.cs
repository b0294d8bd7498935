namespace Lumo;

/// <summary>Where the content lies, seen from the running program.</summary>
public static class ContentFolders
{
    /// <summary>The built content: beside an installed program, else among the repository's artifacts.</summary>
    public static string Built =>
        Directory.Exists(Beside("content/resources")) ? Beside("content") : Beside("../../../content");

    /// <summary>The sources, which only a program built inside the repository has.</summary>
    public static string Source => Beside("../../../../content");

    static string Beside(string path) => Path.GetFullPath(path, System.AppContext.BaseDirectory);
}
