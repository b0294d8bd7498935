using Com.Orvin.Protobuf.World;
using Lumo.Character;

namespace Lumo.App;

// The others see the face of the user on the avatar, as the camera captures it.
public partial class RoomManager
{
    /// <summary>They have been told that it moves.</summary>
    bool _showsFace;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    protected override void OnCreated()
    {
        var shoot = ProduceStatusController.Instance;
        LumoFaceCaptureBridge.Instance.Captured += SetFaceData;
        shoot.onFaceCatchChange += SetFaceCatchModel;
        shoot.SharesSelfies = () =>
            ActiveRoom?.RoomStepMachine
            ?.CurrentStateName is ScreenName.ProducingPanel or ScreenName.MatchChooseLocalPanel;
    }

    void SetFaceData(FaceDetection.BlendShapeData data)
    {
        if (!IsWorld)
            Network.AsyncCommand(
                $"facecatch_data\t{CharacterManager.OwnId}\t{JsonText.Write(data)}", "", ReceiverGroup.Others);
        else if (Network.isLogin)
            Network.SendFaceCatchData(data.data ?? [], data.neckData ?? [], FaceCaptureStatus.FaceCaptureUnderway);
    }

    void SetFaceCatchModel(FaceCatchState state)
    {
        if (state == FaceCatchState.preview)
        {
            // Here the take is played again, with all who are in it.
            foreach (var id in RoomPlayerLoader.Players.Keys)
                CharacterManager.Instance.GetController(id).OrNull()?.faceDataSource.OrNull()?.M_FaceCatchState = state;
            return;
        }

        if (state == FaceCatchState.none && !_showsFace) return;
        _showsFace = state != FaceCatchState.none;
        if (!IsWorld)
        {
            var tracker = LumoFaceCapturePresets.Instance.OrNull()?.FaceCatchDriverType ?? FaceCatchDriverType.DEFAULT;
            Network.AsyncCommand(
                $"facecatch_state\t{CharacterManager.OwnId}\t{(int)state}\t{(int)tracker}", "", ReceiverGroup.Others);
        }
        else if (Network.isLogin && state != FaceCatchState.produce)
        {
            Network.SendFaceCatchData(
                [], [], _showsFace ? FaceCaptureStatus.FaceCaptureStart : FaceCaptureStatus.FaceCaptureEnd);
        }
    }
}
