namespace Lumo;

/// <summary>A command or a notice between the players of a room. It travels as JSON.</summary>
public class LumoNetworkAsyncData
{
    public string? thisKey, playerId, data, waitKey;
}
