namespace Lumo;

public static class VersionTool
{
    /// <summary>
    /// 1, 0 or -1, comparing dotted numbers piece by piece. With equal pieces the longer version is the larger.
    /// </summary>
    /// <exception cref="FormatException">A piece is no whole number.</exception>
    public static int compareVersion(string ver1, string ver2)
    {
        var (a, b) = (Pieces(ver1), Pieces(ver2));
        foreach (var (left, right) in a.Zip(b))
        {
            var order = int.Parse(left).CompareTo(int.Parse(right));
            if (order != 0) return order;
        }
        return a.Length.CompareTo(b.Length);
    }

    internal static string[] Pieces(string version) => version.Split('.', StringSplitOptions.RemoveEmptyEntries);
}
