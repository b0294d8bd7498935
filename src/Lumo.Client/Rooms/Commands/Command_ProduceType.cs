namespace Lumo.App.Command;

/// <summary>Produce type: chooses photo or video for the current shoot.</summary>
public class Command_ProduceType(string name, int paramCount) : InstantCommand(name, paramCount)
{
    protected override LumoCommandResult Run(string[] arguments)
    {
        if (arguments is not [var json] || !Argument.Json(json, out LumoProduceType? type))
            return LumoCommandResult.Failed;
        ProduceStatusController.Instance.M_ProduceType = type;
        return LumoCommandResult.Done;
    }
}
