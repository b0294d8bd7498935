using Lumo.Character;

namespace Lumo.App;

public partial class BackgroundChangeControl
{
    partial void PlaceRoomPlayers()
    {
        if (RoomManager.Instance.IsLocal && CharacterManager.Instance.GetController().OrNull() is { } own)
            own.movementController!.SetPositionAndRotation(Vector3.Zero, Quaternion.Identity, true);
    }
}
