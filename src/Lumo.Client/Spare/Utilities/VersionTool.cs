namespace Utilities;

/// <summary>Like <see cref="Lumo.VersionTool"/>, for versions of at least two pieces.</summary>
public static class VersionTool
{
    const string Version = "";
    const int BitsPerPiece = 10;

    public static int compareVersion(string ver1, string ver2)
    {
        if (Lumo.VersionTool.Pieces(ver1).Length >= 2 && Lumo.VersionTool.Pieces(ver2).Length >= 2)
        {
            return Lumo.VersionTool.compareVersion(ver1, ver2);
        }
        EngineLog.Error("Wrong version format");
        return 0;
    }

    /// <summary>The fixed version packed into one number, ten bits a piece.</summary>
    public static int getVersionByNumber() =>
        Lumo.VersionTool.Pieces(Version).Select((piece, i) => int.Parse(piece) << (2 - i) * BitsPerPiece).Sum();
}
