using System.ComponentModel;
using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Lumo.Desktop;

/// <summary>What the program says outside its window. Any thread.</summary>
static partial class Terminal
{
    /// <summary>A line of the log, without its tags. Plain information shows only with the setting "verbose".</summary>
    public static void Write(LogKind kind, string text)
    {
        if (kind == LogKind.Info && !Settings.Get("verbose", false)) return;
        Console.Error.WriteLine($"{kind.ToString().ToLowerInvariant()}: {Tags().Replace(text, "")}");
    }

    /// <summary>A message for the person, in place of one to their phone.</summary>
    public static void Announce(string text, bool alsoOnDesktop)
    {
        Console.WriteLine(text);
        if (!alsoOnDesktop) return;
        try
        {
            // Without a notification service it only complains, and the window shows the message too.
            var start = new ProcessStartInfo("notify-send", ["--app-name=Lumo", "--", "Lumo", text]);
            start.RedirectStandardError = true;
            Process.Start(start)?.Dispose();
        }
        catch (Win32Exception e)
        {
            EngineLog.Info($"This desktop shows no messages: {e.Message}");
        }
    }

    [GeneratedRegex("</?(?:b|i|color(?:=[^>]*)?)>")]
    private static partial Regex Tags();
}
