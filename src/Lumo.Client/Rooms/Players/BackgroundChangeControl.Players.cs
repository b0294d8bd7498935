using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

public partial class BackgroundChangeControl
{
    /// <summary>How much wider the podium is that carries four people side by side.</summary>
    const float GroupPodium = 2.5f;

    static partial float PodiumSize => RoomManager.Instance is { IsMatch: true } or { IsFriends: true } ? GroupPodium : 1;

    partial void PlaceRoomPlayers()
    {
        var rooms = RoomManager.Instance;
        if (rooms.IsLocal)
        {
            CharacterManager.Instance.GetController().OrNull()?.movementController!
                .SetPositionAndRotation(Vector3.Zero, Quaternion.Identity, true);
        }

        var isComing = rooms.IsFriends && RoomManager.RoomFreedomShootInviteController.IsSynchronizing;
        if (rooms.IsMatch || rooms.IsFriends && !isComing) GroupOnStage.Gather();
    }
}
