/*
 * Applies face capture messages to the avatar of their sender. Start and end switch the capture
 * state of the face, and the messages between them carry expression and neck data.
 */
using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Lumo.App.Net.TCP;
using Lumo.Character;

namespace Lumo.App;

/// <summary>The face of somebody else's avatar follows the face of its user.</summary>
[ReceiveNoti(LumoNotification.RECEIVE_PLAYERFACECATCH_PUSH)]
[ProtoDeserialization(typeof(FaceCapturePushReq), LumoMsgType.None, LumoMsgType.FaceCapturePushReq)]
public class PlayerFaceCatchPushCommand : PushCommand<FaceCapturePushReq>
{
    protected override void OnPush(FaceCapturePushReq push, ulong seq)
    {
        // Face data for an avatar that is absent or still loading is dropped, not kept for later.
        if (CharacterManager.Instance.GetController((long)push.SenderId).OrNull() is not { IsLoading: false } avatar) return;
        if (avatar.faceDataSource.OrNull() is not { } face) return;
        switch (push.FaceCaptureStatus)
        {
            case FaceCaptureStatus.FaceCaptureStart:
                face.M_FaceCatchState = FaceCatchState.usually;
                break;
            case FaceCaptureStatus.FaceCaptureUnderway:
                // The start may have been dropped while the avatar was loading, so the first data
                // that gets through also switches the capture on.
                if (face.M_FaceCatchState == FaceCatchState.none) face.M_FaceCatchState = FaceCatchState.usually;
                face.SetFaceData(new() { data = [.. push.FacialExpression], neckData = [.. push.HeadRotation] }, true);
                break;
            case FaceCaptureStatus.FaceCaptureEnd:
                face.M_FaceCatchState = FaceCatchState.none;
                // Once the capture is off, the avatar goes back to its own way of looking.
                avatar.behaviorController.OrNull()?.RestoreLookAt();
                break;
        }
    }
}
