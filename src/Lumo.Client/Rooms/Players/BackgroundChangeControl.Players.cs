using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

public partial class BackgroundChangeControl
{
    /// <summary>How much wider the podium is that carries four people side by side.</summary>
    const float GroupPodium = 1.75f;

    partial void PlaceRoomPlayers()
    {
        var rooms = RoomManager.Instance;
        if (rooms.IsLocal)
        {
            CharacterManager.Instance.GetController().OrNull()?.movementController!
                .SetPositionAndRotation(Vector3.Zero, Quaternion.Identity, true);
        }
        else if (_sceneAsset is Material)
        {
            // Under a sky there is nothing else to stand on.
            DefaultLight.OrNull()?.SetStage(true, GroupPodium);
        }

        var isComing = rooms.IsFriends && RoomManager.RoomFreedomShootInviteController.IsSynchronizing;
        if (rooms.IsMatch || rooms.IsFriends && !isComing) PlayerLoader.Gather();
    }
}
