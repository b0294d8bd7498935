namespace Lumo.App.Command;

public class LumoCommandResult(int resultCode, object? resultData = null)
{
    /// <summary>1 when the command did its work, else -1.</summary>
    public readonly int resultCode = resultCode;

    public readonly object? resultData = resultData;

    public static LumoCommandResult Done { get; } = new(1);

    public static LumoCommandResult Failed { get; } = new(-1);

    /// <summary>Done, with something to tell.</summary>
    public static LumoCommandResult Answer(object? data) => new(Done.resultCode, data);

    public static LumoCommandResult Of(bool done) => done ? Done : Failed;
}
