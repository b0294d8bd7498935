using Com.Orvin.Protobuf.Common;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

public partial class BackgroundChangeControl
{
    partial void PlaceRoomPlayers()
    {
        var rooms = RoomManager.Instance;
        var own = CharacterManager.Instance.GetController().OrNull();
        if (rooms.IsLocal) own.OrNull()?.movementController!.SetPositionAndRotation(Vector3.Zero, Quaternion.Identity, true);
        if (rooms.IsMatch)
        {
            // Who is left after somebody has gone moves up.
            PlayerLoader.TakePoints();
            PlayerLoader.FrameGroup();
        }

        if (!rooms.IsFriends || RoomManager.RoomFreedomShootInviteController.IsSynchronizing) return;

        // Whoever comes later has to find the user there.
        PlayerLoader.TakePoints();
        if (own == null) return;

        var (place, angles) = (own.Node.Position, own.Node.Angles);
        PlayerLoader.FrameGroup();
        LumoNetworkManager.Instance.Move(place.X, place.Y, place.Z, angles.X, angles.Y, angles.Z, MoveStatus.End);
    }
}
