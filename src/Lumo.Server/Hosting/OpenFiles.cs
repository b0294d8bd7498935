namespace Lumo.Server.Hosting;

/// <summary>With too few of them the program ends in the middle of something.</summary>
internal static class OpenFiles
{
    const int Fewest = 256;

    /// <summary>Of the machines that tell it there.</summary>
    const string Limits = "/proc/self/limits", Line = "Max open files";

    public static int Most { get; } = Read();

    public static void Require()
    {
        if (Most < Fewest)
            throw new ServerStartException($"At most {Most} files may be open here, and {Fewest} are needed: see \"ulimit -n\".");
    }

    static int Read()
    {
        var line = File.Exists(Limits) ? File.ReadLines(Limits).FirstOrDefault(line => line.StartsWith(Line)) : null;
        return int.TryParse(line?[Line.Length..].Trim().Split(' ')[0], out var most) ? most : int.MaxValue;
    }
}
