namespace Lumo;

/// <summary>
/// Coloured lines at the information level, which release builds filter out. May be called on any thread.
/// </summary>
public static class DebugTool
{
    static readonly string[] colors = ["#FFFFFF", "#FF9000", "#FF0000", "#10A200"];

    static readonly string[] color =
    [
        "#FF0000", "#FF9933", "#669999", "#52CC29", "#99CCFF", "#FFFF00", "#CC6699",
        "#D96EBF", "#66FFCC", "#FFFFFF", "#AC5930", "#BAC74A", "#E38B80"
    ];

    public enum Format { message, warning, error, success }

    public enum Type
    {
        Error, Warning, DullCyan, Success, Cyan, Message, DullRed, Purple, OffGreen, White, Brown, DullGreen, OffRed,
    }

    public static void Log(Format format, string title, string? message = "")
    {
        var colon = string.IsNullOrEmpty(message) ? "" : ":";
        EngineLog.Info($"<color=\"{colors[(int)format]}\">{title}</color>{colon} {message}");
    }

    public static void D(string content, object? context = null, Type colorCode = Type.Message) =>
        D(content, context, (int)colorCode);

    public static void D(string content, object? context, int colorCode)
    {
        var text = context == null
            ? $"<color={color[colorCode]}>► <b>{content}</b></color>"
            : $"<color={color[colorCode]}>▼ <b>{context.GetType().Name}</b></color>\n<i>{content}</i>\n\n";
        EngineLog.Info(text, context as EngineObject);
    }

    /// <summary>Has no effect: what a terminal has shown cannot be taken back.</summary>
    public static void ClearLog()
    {
    }

    public static string GetList<T>(IEnumerable<T> array) => $"[{string.Join(", ", array)}]";
}
