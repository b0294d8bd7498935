using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;

namespace Lumo;

// What the own avatar does, alone or with others. Callers judge the results: nothing here toasts a failure.
public partial class LumoNetworkManager
{
    /// <summary>In spite of its name, "true" means that a started action repeats.</summary>
    public const string LoopPreferenceKey = "no_cycle";


    public static bool LoopPreference =>
        !bool.TryParse(LocalDataStore.Instance.GetString(LoopPreferenceKey), out var repeats) || repeats;

    /// <param name="destId">0 for an action of the own avatar alone.</param>
    public Task<ResultWithCodeAndData<ClickActionResp>> ClickUseAction(
        ulong actionId, ulong destId, ulong teamId, bool isLoop) =>
        UIDialogManager.Instance.WhileLoading(Click(actionId, destId, teamId, ActionClickStatus.Begin, isLoop));

    public Task<ResultWithCodeAndData<ClickActionResp>> ClickCancelAction(ulong actionId, ulong destId, ulong teamId) =>
        Click(actionId, destId, teamId, ActionClickStatus.End, false);

    /// <summary>The result never has data.</summary>
    public Task<ResultWithCodeAndData<ClickActionResp>> CancelAction(ulong eventId, ulong teamId)
    {
        EngineLog.Info("Cancel Action!!!!!!!");
        return Typed<ClickActionResp>(
            SendRequest<LeaveActionModule>(new LeaveActionReq { EventId = eventId, TeamId = teamId }));
    }

    public Task<ResultWithCodeAndData<PayForActionResp>> AgreePayForAction(ulong eventId) =>
        Typed<PayForActionResp>(SendRequest<PayForActionModule>(
            new PayForActionReq { EventId = eventId, Result = ActionResultEnum.On, IsRepeated = LoopPreference }));

    public void CancelPayForAction(ulong eventId) =>
        SendRequest<PayForActionModule>(new PayForActionReq { EventId = eventId, Result = ActionResultEnum.Off })
            .Forget();

    public void UpdateStateSyncAction(
        long teamId, long leaderId, MoveStatus teamMoveStatus, LocationInfo[] locationInfos) =>
        SendRequest<StateSyncActionModule>(new StateSyncActionReq
        {
            TeamId = teamId,
            LeaderId = leaderId,
            MoveStatus = teamMoveStatus,
            MemberLocation = { locationInfos },
        }).Forget();

    /// <param name="seq">Here and below: the number of the status push that is answered.</param>
    public void PrepareActionResult(bool result, ulong eventId, ulong seq) =>
        AnswerStatus(eventId, seq, ActionStatus.EndPrepare, result).Forget();

    /// <param name="seq">0 takes the number that the world model has kept for the event.</param>
    public void AgreeActionInvite(ulong eventId, ulong seq) =>
        Agree(eventId, seq != 0 ? seq : NumberOf(eventId)).Forget();

    public void RefuseActionInvite(ulong eventId, ulong seq) =>
        AnswerStatus(eventId, seq, ActionStatus.RefuseAccept, false).Forget();

    public void FinishPlayAction(ulong eventId, ulong seq) =>
        AnswerStatus(eventId, seq, ActionStatus.EndPlay, true).Forget();

    public void SetActionLoop(bool isLoop) =>
        SendRequest<UserConfigModule>(new UserConfigReq { ActionRepeat = isLoop }).Forget();

    /// <summary>A negative number leaves that pose out.</summary>
    public void SendPose(int idle, int walk, int run, int afk)
    {
        (PoseType Type, int Id)[] poses =
            [(PoseType.Idle, idle), (PoseType.Walk, walk), (PoseType.Run, run), (PoseType.Afk, afk)];
        var chosen = poses.Where(pose => pose.Id >= 0)
            .Select(pose => new PlayerPose { PoseType = pose.Type, PoseId = (uint)pose.Id });
        SendRequest<PlayerPoseModule>(new PlayerPoseReq { PostList = { chosen } }).Forget();
    }

    /// <summary>
    /// Tells the others in the room where the own avatar is. The angles are degrees. Who has joined a shoot is still with those
    /// on the map until they have left it.
    /// </summary>
    public void Move(float px, float py, float pz, float ax, float ay, float az, MoveStatus status)
    {
        if (UserRoom.IsWorld)
        {
            SendRequest<PlayerMoveModule>(new MoveReq
            {
                MapId = WorldManager.Instance.MapId,
                Location = { px, py, pz },
                Angle = { ax, ay, az },
                MoveStatus = status,
            }).Forget();
        }
        else if (InServiceRoom)
        {
            var place = JsonText.Write(new NetworkCharacterData
            {
                Position = new(px, py, pz), Angle = new(ax, ay, az), MoveStatus = status
            });
            WaitSecondAsync(place).Forget();
            AsyncCommand($"character_position\t{DataManager.Instance.userInfo?.id}\t{place}", "", ReceiverGroup.Others);
        }
    }

    public void SendFaceCatchData(
        IEnumerable<float> blendShapes, IEnumerable<float> neckDatas, FaceCaptureStatus status)
    {
        SendRequest<PlayerFaceCatchModule>(new FaceCaptureReq
        {
            FacialExpression = { blendShapes },
            HeadRotation = { neckDatas },
            FaceCaptureStatus = status,
        }).Forget();
        if (status == FaceCaptureStatus.FaceCaptureEnd) RestoreOwnLookAt();
    }

    /// <summary>The head was led by the captured face; it looks again at whom it meets.</summary>
    private static partial void RestoreOwnLookAt();

    /// <summary>Of the last push about this event; 0 for an unknown one.</summary>
    private static partial ulong NumberOf(ulong eventId);

    /// <summary>False when the own avatar has something else to do by now.</summary>
    private static partial bool StopWaitingForAction();

    static async Task<ResultWithCodeAndData<T>> Typed<T>(Task<ResultWithCodeAndData<object>> request) where T : class
    {
        var reply = await request;
        return new() { success = reply.success, code = reply.code, error = reply.error, data = reply.data as T };
    }

    Task<ResultWithCodeAndData<ClickActionResp>> Click(
        ulong actionId, ulong destId, ulong teamId, ActionClickStatus status, bool repeats) =>
        Typed<ClickActionResp>(SendRequest<ClickActionModule>(new ClickActionReq
        {
            ActionId = actionId,
            DestId = destId,
            TeamId = teamId,
            ClickStatus = status,
            IsRepeated = repeats,
        }));

    Task<ResultWithCodeAndData<object>> AnswerStatus(ulong eventId, ulong seq, ActionStatus status, bool result)
    {
        var outcome = result ? ActionResultEnum.On : ActionResultEnum.Off;
        var answer = new ActionStatusPushResp { EventId = eventId, Status = status, Result = outcome };
        return SendRequest<ActionStatusAckModule>(new ResponseAck(seq, new BaseResp(), answer));
    }

    /// <summary>The one exception: who agrees too late is told so, and stops waiting for the action.</summary>
    async Task Agree(ulong eventId, ulong seq)
    {
        var reply = await AnswerStatus(eventId, seq, ActionStatus.AgreeAccept, true);
        if (reply.code == LumoNetCode.MotionOver && StopWaitingForAction()) UIDialogManager.Instance.Toast(reply.error, 2);
    }
}
