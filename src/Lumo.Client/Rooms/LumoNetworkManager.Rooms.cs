using Lumo.App;

namespace Lumo;

public partial class LumoNetworkManager
{
    private partial Task ClearAllRooms() => RoomManager.Instance.ClearAllRooms();
}
