namespace Lumo.App.Command;

public enum RoleType { Normal, RoomMaster, RoomNormal, TeamLeader, TeamNormal }

/// <summary>Declares which role the commands of an object are meant for.</summary>
public class CommandRole : Component
{
    public RoleType roleType;
    public Dictionary<string, LumoCommand> commandPool = [];
}
