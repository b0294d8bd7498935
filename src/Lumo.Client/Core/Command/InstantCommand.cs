namespace Lumo.App.Command;

/// <summary>A command that has nothing to wait for.</summary>
public abstract class InstantCommand(string name, int paramCount) : LumoCommand(name, paramCount)
{
    public sealed override Task<LumoCommandResult> RunCommand(string[] arguments) => Task.FromResult(Run(arguments));

    protected abstract LumoCommandResult Run(string[] arguments);
}
