namespace Lumo.App.Command;

/// <summary>One command of the bus. It checks the number of its arguments itself.</summary>
public class LumoCommand(string name, int paramCount)
{
    public readonly string name = name;
    public readonly int paramCount = paramCount;

    public virtual Task<LumoCommandResult> RunCommand(string[] arguments) => Task.FromResult(LumoCommandResult.Failed);
}
