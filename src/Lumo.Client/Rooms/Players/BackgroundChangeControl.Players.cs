using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

public partial class BackgroundChangeControl
{
    partial void PlaceRoomPlayers()
    {
        var rooms = RoomManager.Instance;
        if (rooms.IsLocal)
        {
            CharacterManager.Instance.GetController().OrNull()?.movementController!
                .SetPositionAndRotation(Vector3.Zero, Quaternion.Identity, true);
        }

        var isComing = rooms.IsFriends && RoomManager.RoomFreedomShootInviteController.IsSynchronizing;
        if (rooms.IsMatch || rooms.IsFriends && !isComing) PlayerLoader.Gather();
    }
}
