using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.NativeServices;

namespace Lumo.Interaction;

/// <summary>
/// What one avatar does with others and with things. Nobody starts that here: taps, the stick and the server change the
/// model of the world and queue the avatar with <see cref="CharacterManager.RegisterUpdateCharacter"/>, and
/// <see cref="UpdateSelfInteraction"/> derives from the model what to do.
/// </summary>
public class InteractionPlayerController : InteractionBaseController
{
    /// <summary>The way point over its head.</summary>
    public SceneObject? trackPrefab;

    /// <summary>Others walk to the ground below its target point, not to its feet.</summary>
    public bool openDistance;

    /// <summary>Metres a second, and the metres before the goal on which it slows down.</summary>
    public float navSpeed = 3.5f, remainingDistance = 5;

    readonly BaseStateMachine _stateMachine = new();
    readonly TargetWalk _walk;
    readonly ActionPlay _play;
    readonly ActionIcon _icon;

    public InteractionPlayerController() => (_walk, _play, _icon) = (new(this), new(this), new(this));

    public LumoCharaCon CharaCon { get; private set; }

    public bool IsOwn => CharaCon.UserId == CharacterManager.OwnId;

    /// <summary>The avatar's part in the line of people that it walks in.</summary>
    public StatefulMultiController? statefulMultiController { get; private set; }

    public AnimationStepType animationStepType { get; set; } = AnimationStepType.NONE;

    /// <summary>It has walked into the area of the thing that it is going to use.</summary>
    public bool isTriggerReceiver { get; set; }

    /// <summary>Sitting down, seated or getting up: the stick does not move the avatar.</summary>
    public bool IsStateSwitch { get; set; }

    /// <summary>An action for one repeats until it is ended.</summary>
    public bool SelfIsLoop
    {
        get => WorldManager.Instance.GetPlayer((ulong)CharaCon.UserId)?.repeatsActions == true;
        set
        {
            WorldManager.Instance.GetPlayer((ulong)CharaCon.UserId)?.repeatsActions = value;
            _play.ShowLoop();
        }
    }

    /// <summary>In a cable car, which alone moves it.</summary>
    public bool IsRiding => InteractionLimiter.Instance.Inspection(InteractiveObjectType.cable, this);

    /// <summary>In an action of two, who look at each other anyway.</summary>
    public bool IsPaired => interactionData.interactiveObjectType == InteractiveObjectType.people;

    /// <summary>The two are at it, not still waiting for one of them.</summary>
    public bool ActsWithOther => IsPaired && interactionData.actionReq?.Status == ActionStatus.BeginPlay;

    /// <summary>On what hands and feet are laid.</summary>
    public AnimationEventController? Touched => receiverController is InteractionCableController car
        ? car.GetCableSeatPosInfo(this).Get<AnimationEventController>()
        : receiverController.OrNull()?.animationEventController;

    internal CharacterMovementController Movement => CharaCon.movementController!;

    internal FootGrounder? Grounder => CharaCon.assetController.OrNull()?.GetGrounder().OrNull();

    public void Register(LumoCharaCon con)
    {
        (CharaCon, statefulMultiController) = (con, Get<StatefulMultiController>());
        statefulMultiController.OrNull()?.Register(con);
        _stateMachine.Overtaken = Refresh;
        _stateMachine.RegisterState(nameof(InteractStateType.Default), new StateDefault(this));
        _stateMachine.RegisterState(nameof(InteractStateType.Single), new StateSingle(this));
        _stateMachine.RegisterState(nameof(InteractStateType.StatefulMulti), new StateStatefulMulti(this));
        _stateMachine.RegisterState(nameof(InteractStateType.Multi), new StateMulti(this));
        _stateMachine.RegisterState(nameof(InteractStateType.PathFind), new StatePathFind(this));
        _stateMachine.RegisterState(nameof(InteractStateType.Element), new StateElement(this));
        _stateMachine.RegisterState(nameof(InteractStateType.StatefulSingle), new StateSingle(this));
    }

    /// <summary>Begins what the model of the world says, and ends what it no longer says.</summary>
    /// <param name="immediate">Without the motions that lead out of what it is doing.</param>
    public void UpdateSelfInteraction(bool immediate = false)
    {
        if (!CharaCon) return;
        var wanted = WantedState.Of(CharaCon.UserId);
        _stateMachine.ChangeState(wanted.Name, wanted.Data, !immediate);
    }

    /// <summary>The user wants to walk. Whatever the server has to know goes there; its answer ends the rest.</summary>
    public void SendCancelReq()
    {
        if (animationStepType == AnimationStepType.PATHFIND)
        {
            if (receiverController is InteractionPlayerController other) other.Refresh();
            else receiverController.OrNull()?.CancelInteraction(this, immediate: true);
            WorldManager.Instance.SetPathFind(null, null);
            Refresh();
        }

        if (interactionData.animationType == AnimationType.add_friend_action && !ActsWithOther)
        {
            LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.ADD_FRIEND_CANCEL_INVITE_MAKE_FRIEND,
                "map_xy", () => $"{WorldManager.Instance.MapName}, {CharaCon.GetSimplePosition()}");
            UIDialogManager.Instance.Toast(LumoAddFriendMessage.AddFriendCancel, 2);
        }

        if (playerInteractionRoleType == PlayerInteractionRoleType.sender) CancelAsSender();
        else if (playerInteractionRoleType == PlayerInteractionRoleType.receiver
            && interactionData.actionReq?.Status == ActionStatus.BeginPlay) LeaveAction();
    }

    /// <summary>Ends on this device what it is doing.</summary>
    public override void CancelInteraction(InteractionPlayerController user, bool immediate = false)
    {
        var type = interactionData.animationType;
        if (interactionData.actionReq == null)
        {
            interactionData.ResetToDefault();
            return;
        }

        animationEventController.OrNull()?.ClearBindData();
        SetTransformInfo();
        SetMotorInfo();
        if (type == AnimationType.single_action) statefulMultiController.OrNull()?.IsPlayingAnimation = false;
        PlayAnimation(PlayAnimConditionType.exit);

        // Over the user hangs no offer, but perhaps the icon with which they let go of a leader's hand.
        if (!IsOwn) OpenWayPoint(false, false);
        interactionData.ResetToDefault();
        (receiverController, animationStepType) = (null, AnimationStepType.NONE);
    }

    /// <summary>At once, whatever it is doing.</summary>
    public void BackToDefault()
    {
        _stateMachine.ChangeState(nameof(InteractStateType.Default), null, waitTransition: false);
        OpenWayPoint(false, false);
        PlayAnimation(PlayAnimConditionType.exit);
        Grounder.OrNull()?.Enabled = true;
        if (animationEventController.OrNull() is { } touch)
        {
            touch.isOpenIK = touch.isOpenLerp = true;
            touch.ClearBindData();
        }

        _play.CleanMyEvent();
        interactionData.ResetToDefault();
        ResetData();
    }

    /// <param name="all">Also what keeps the stick from moving it.</param>
    public void ResetData(bool all = true)
    {
        if (animationStepType == AnimationStepType.STARTPAYFORACTION) UIDialogManager.Instance.CloseLoadingDialog();
        (animationStepType, playerInteractionRoleType) = (AnimationStepType.NONE, PlayerInteractionRoleType.none);
        (interactiveExcuteType, receiverController) = (InteractiveExcuteType.Exit, null);
        if (Movement.Motor.PathFinding) SetTransformInfo();
        Movement.IsPathfind = false;
        _walk.Stop();
        if (all) IsStateSwitch = false;
    }

    /// <summary>Before the avatar goes: the own user must not wait for it.</summary>
    public void Exit()
    {
        wiTrackIconController.OrNull()?.DestoryCanvasUI();
        var own = CharacterManager.Instance.GetController().OrNull()?.interactionController;
        if (!own) return;
        var waits = own.animationStepType
            is AnimationStepType.STARTPREPAREACTION or AnimationStepType.RECEIVEACTIONINVITE;
        if (waits && own.interactionData.actionReq?.DestId == (ulong)CharaCon.UserId) own.LeaveAction();
    }

    public override void OpenWayPoint(bool trucking, bool raycast) => _icon.Show(trucking);

    /// <summary>For the icon alone.</summary>
    internal void Track(bool on) => base.OpenWayPoint(on, on);

    public override void DidClickWayPointCallBack() => _icon.Accept().Forget();

    public override Vector3 TargetPosition() => openDistance ? targetPosition : Node.Position;

    public override bool IsReachTargetPoint(InteractionPlayerController walker) => _walk.IsReachedBy(walker);

    public override void PathFindOver() => _walk.End();

    public void DoPathFind(InteractionBaseController? target, Action? finishCallBack) =>
        _walk.Begin(target, finishCallBack);

    internal void TurnTo(Vector3 place) => _walk.TurnTo(place);

    /// <summary>
    /// Where the own node stands becomes where it is meant to be. Others may still be on their way to where they are.
    /// </summary>
    public void SetTransformInfo()
    {
        if (IsOwn) Movement.SetPositionAndRotation(Node.Position, Node.Rotation, true);
        else Movement.Motor.SetPose(Node.Position, Node.Rotation, true);
    }

    public void SetMotorInfo(bool isPathFind = false) => Movement.SetMotorPathFind(isPathFind);

    public void SetPlaySingleAnimation(ulong eventID) => _play.Alone(eventID).Forget();

    public void PlayInviteAnimation(ulong eventID) => _play.Invite(eventID).Forget();

    public void SetPlayMultiAnimation(ulong eventID) => _play.Together(eventID).Forget();

    public void SetInteractionElement(InteractionObjectController elementSeat) => _play.Use(elementSeat);

    /// <summary>Fires a trigger of the animator.</summary>
    public void PlayAnimation(PlayAnimConditionType condition) => _play.Fire(condition);

    /// <summary>Ends with the motion that leads out of the present state.</summary>
    public Task WaitStateSwitch() => _play.WaitForExit();

    /// <summary>An event of a clip.</summary>
    public void AnimationPlayEndCallBack(string animationName) => _play.End(animationName);

    /// <summary>An event that is put at the end of an action for one.</summary>
    public void EndEvent(string eventId) => _play.EndAlone(eventId);

    /// <summary>An event of a clip; so below.</summary>
    public void AnimationPlayReadyCallBack(string animationName) =>
        (receiverController as InteractionObjectController).OrNull()?.AnimationReadyEndCallBack(this);

    public void AnimationReadyStartCallBack(string animationName) =>
        (receiverController as InteractionObjectController).OrNull()?.AnimationReadyStartCallBack(this);

    /// <summary>Has it derive anew, in the next frame, what to do.</summary>
    public void Refresh() => CharacterManager.Instance.RegisterUpdateCharacter(CharaCon);

    internal void SendPose(MoveStatus status) => Movement.SendPose(Node.Angles, status);

    public string GetLog() => $"StateMachine: {_stateMachine.GetLog()}\nanimationStepType: {animationStepType}\n"
        + $"interactiveExcuteType: {interactiveExcuteType}\nplayerInteractionRoleType: {playerInteractionRoleType}\n"
        + $"interactionData: {interactionData.GetLog().Replace("\n", "\n    ")}";

    protected override void OnCreated()
    {
        base.OnCreated();
        if (targetPoint) return;
        targetPoint = new SceneObject("targetPlayer", Node).Node;
        targetPoint.LocalPosition = new(0, 2, 0);
        if (trackPrefab) wiTrackIconController = Copy(trackPrefab, Node).Get<World.Waypoint_Indicator>();
    }

    protected override void OnFrame() => _walk.Step();

    protected override void OnDestroyed()
    {
        _play.CleanMyEvent();
        receiverController.OrNull()?.CancelInteraction(this);
        _icon.Show(false);
    }

    void CancelAsSender()
    {
        if (interactionData.animationType is AnimationType.single_action or AnimationType.add_friend_action)
            LeaveAction();
        else if (interactionData.animationType == AnimationType.hold_hand_action
            && StatefulMultiManager.Instance.CheckInTeam(CharaCon.UserId, out var team) && team.MemberCount < 2)
        {
            LumoNetworkManager.Instance.CancelAction(0, team.teamID).Forget();
        }

        _play.CleanMyEvent();
    }

    void LeaveAction() => LumoNetworkManager.Instance.CancelAction(interactionData.EventId, 0).Forget();
}
