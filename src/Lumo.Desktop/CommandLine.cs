namespace Lumo.Desktop;

/// <summary>What the program was started with. Settings have the engine's form, "--key=value".</summary>
sealed record CommandLine(bool Offscreen, string? Script, string? Pictures, string? Data, string[] Settings)
{
    public const string Usage = """
        Usage: ./lumo [options]
          --data FOLDER        where accounts, drafts and downloads are kept (off screen: a temporary folder)
          --region REGION      mainland (the default) or oversea
          --server HOST:PORT   use a backend that runs alone instead of the one inside the program
          --offscreen          run without a window
          --script FILE        play this script, then quit (docs/scripts.md)
          --pictures DIR       where the script's pictures go
          --verbose            show the whole log, not only warnings and errors
          --KEY=VALUE          any setting of settings.json, such as --window.height=900
        """;

    /// <exception cref="StartFailure">An argument is not understood.</exception>
    public static CommandLine Parse(string[] args)
    {
        var given = new Dictionary<string, string>();
        for (var i = 0; i < args.Length; i++)
        {
            var (key, value) = args[i].Split('=', 2) switch
            {
                [['-', '-', _, ..] name, var text] => (name, text),
                [var name and ("--offscreen" or "--verbose")] => (name, "true"),
                [var name and ("--data" or "--region" or "--server" or "--script" or "--pictures")] =>
                    (name, ++i < args.Length && !args[i].StartsWith("--") ? args[i] : throw Refuse($"{name} needs a value.")),
                _ => throw Refuse($"\"{args[i]}\" is not understood."),
            };
            given[key] = value;
        }

        if (given.GetValueOrDefault("--region") is not (null or "mainland" or "oversea")) throw Refuse("The region is mainland or oversea.");
        return new CommandLine(given.GetValueOrDefault("--offscreen") == "true", FullPath("--script"), FullPath("--pictures"), FullPath("--data"),
            [.. given.Select(setting => $"{setting.Key}={setting.Value}")]);

        string? FullPath(string name) => !given.Remove(name, out var path) ? null
            : path == "" ? throw Refuse($"{name} needs a value.") : Path.GetFullPath(path);
    }

    static StartFailure Refuse(string reason) => new($"{reason}\n{Usage}");
}
