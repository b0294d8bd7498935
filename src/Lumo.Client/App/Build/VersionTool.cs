namespace Lumo
{
    public static class VersionTool
    {
        /// <summary>1, 0 or -1, comparing dotted numbers piece by piece. With equal pieces the longer version is the larger.</summary>
        /// <exception cref="FormatException">A piece is no whole number.</exception>
        public static int compareVersion(string ver1, string ver2)
        {
            var (a, b) = (Pieces(ver1), Pieces(ver2));
            foreach (var (left, right) in a.Zip(b))
                if (int.Parse(left).CompareTo(int.Parse(right)) is not 0 and var order) return order;
            return a.Length.CompareTo(b.Length);
        }

        internal static string[] Pieces(string version) => version.Split('.', StringSplitOptions.RemoveEmptyEntries);
    }
}

namespace Utilities
{
    /// <summary>The same for versions of at least two pieces.</summary>
    public static class VersionTool
    {
        const string Version = "";

        public static int compareVersion(string ver1, string ver2)
        {
            if (Lumo.VersionTool.Pieces(ver1).Length >= 2 && Lumo.VersionTool.Pieces(ver2).Length >= 2) return Lumo.VersionTool.compareVersion(ver1, ver2);
            EngineLog.Error("Wrong version format");
            return 0;
        }

        /// <summary>The fixed version packed into one number, ten bits a piece.</summary>
        public static int getVersionByNumber() => Lumo.VersionTool.Pieces(Version).Select((piece, i) => int.Parse(piece) << (20 - 10 * i)).Sum();
    }
}
