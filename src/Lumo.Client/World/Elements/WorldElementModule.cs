namespace Lumo.App;

/// <summary>The elements of the map change, and where its portals lead.</summary>
[RequireCommand(typeof(PortalMapInfoPushCommand))]
[RequireCommand(typeof(RoomElementInfoChangePushCommand))]
[RequireCommand(typeof(MapElementChangePushCommand))]
[RequireProxy(typeof(RoomElementInfoChangeProxy))]
public class WorldElementModule : ControllerModule;
