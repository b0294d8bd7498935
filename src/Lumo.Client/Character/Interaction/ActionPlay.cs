using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Config;
using Lumo.App.Produce;
using Lumo.Character;
using static Lumo.Interaction.PlayAnimConditionType;

namespace Lumo.Interaction;

/// <summary>
/// Plays the clips of actions and things on one avatar. They come with the action, and are put into states of the
/// animator that hold their places.
/// </summary>
sealed class ActionPlay(InteractionPlayerController avatar)
{
    /// <summary>Every clip begins as somebody stands, so little has to be blended.</summary>
    const float FadeSeconds = 0.12f;

    /// <summary>The legs of those for whom clips are made, in metres. Shorter people go less far in a clip.</summary>
    const float GrownLegs = 0.86f;

    /// <summary>The triggers of the animator's graph that belong to actions.</summary>
    static readonly Range ActionTriggers = 1..15;

    IReadOnlyList<AnimClip> _clips = [];
    (AnimClip Clip, ClipEvent Event)? _end;
    float _exitSeconds;

    CharacterAnimationController Animation => avatar.CharaCon.animationController!;

    Animator Animator => Animation.animator;

    InteractionData Data => avatar.interactionData;

    /// <summary>In a line of people all do as the leader does.</summary>
    bool Repeats
    {
        get
        {
            if (!StatefulMultiManager.Instance.CheckInTeam(avatar.CharaCon.UserId, out var team))
                return avatar.SelfIsLoop;
            return (InteractionOf((ulong)team.leaderID).OrNull() ?? avatar).SelfIsLoop;
        }
    }

    public async Task Alone(ulong eventId)
    {
        if (WorldManager.Instance.GetActionByEventID(eventId) is not { } action || IsPlaying(action)) return;
        avatar.playerInteractionRoleType = PlayerInteractionRoleType.self;

        // What it did before may still play while the clips load, after which this is called again.
        avatar.animationStepType = AnimationStepType.NONE;
        if (!await Take(action, AnimationType.single_action, InteractiveObjectType.self) || !Prepare()) return;
        avatar.animationStepType = AnimationStepType.STARTPLAYACTION;
        avatar.statefulMultiController.OrNull()?.IsPlayingAnimation = true;
        CleanMyEvent();
        _end = (_clips[0], new ClipEvent
        {
            Time = _clips[0].Length,
            Method = nameof(InteractionPlayerController.EndEvent),
            Text = $"{eventId}",
            Owner = avatar,
        });
        _clips[0].Events.Add(_end.Value.Event);
        PlayAlone();
    }

    /// <summary>Begins an action for two, and waits in it for the other one.</summary>
    public async Task Invite(ulong eventId)
    {
        if (WorldManager.Instance.GetActionByEventID(eventId) is not { actionData: var push } action) return;
        var wasReady = Data.EventId == eventId;
        if (!wasReady) avatar.receiverController = null;
        var offersHand = push.ActionItem.ActionType == ActionTypeEnum.StatefulMulti;
        var type = offersHand ? AnimationType.hold_hand_action : TypeOfTwo(push);
        avatar.animationStepType = AnimationStepType.RECEIVEACTIONINVITE;
        avatar.playerInteractionRoleType = PlayerInteractionRoleType.sender;
        if (!await Take(action, type, InteractiveObjectType.people)) return;

        var own = (ulong)avatar.CharaCon.UserId;
        if (own == push.SenderId && (long)push.DestId == CharacterManager.OwnId) avatar.OpenWayPoint(true, true);
        var isNext = push.TeamId == 0 || StatefulMultiManager.Instance.GetLastMember(push.TeamId) == (long)own;
        if (!isNext || InteractionOf(push.DestId).OrNull() is not { } guest) return;
        if ((wasReady && avatar.receiverController == guest) || !Prepare()) return;
        avatar.receiverController = guest;
        Enter(multiplayer_interactive_action_intro);
        PlaceTarget(guest);

        // Who has offered it on the way is still walking to where they stopped on their own screen, which also tells the turn.
        if (push.TeamId != 0 || !avatar.IsOwn) return;
        avatar.SetMotorInfo(true);
        avatar.TurnTo(guest.Node.Position);
    }

    public async Task Together(ulong eventId)
    {
        if (WorldManager.Instance.GetActionByEventID(eventId) is not { actionData: var push } action) return;
        var wasReady = Data.EventId == eventId && avatar.playerInteractionRoleType != PlayerInteractionRoleType.none;
        var sends = push.SenderId == (ulong)avatar.CharaCon.UserId;
        var type = TypeOfTwo(push);
        avatar.playerInteractionRoleType =
            sends ? PlayerInteractionRoleType.sender : PlayerInteractionRoleType.receiver;
        if (!await Take(action, type, InteractiveObjectType.people)) return;

        var partner = InteractionOf(sends ? push.DestId : push.SenderId);
        if ((wasReady && (partner == null || avatar.receiverController == partner)) || !Prepare()) return;
        avatar.receiverController = partner;
        avatar.SetMotorInfo(true);
        Enter(sends ? multiplayer_interactive_action_action : multiplayer_interactive_once_action);
        if (avatar.IsOwn) CharacterBehaviorController.WorldCamera?.Invoke()?.ShowPair(sends);
    }

    /// <summary>Begins to use a thing.</summary>
    public void Use(InteractionObjectController thing)
    {
        if (avatar.receiverController == thing && avatar.animationStepType == AnimationStepType.ENTERELEMENT) return;
        Data.CopyFrom(thing.interactionData);
        avatar.playerInteractionRoleType = PlayerInteractionRoleType.receiver;
        if (!Prepare()) return;
        (avatar.animationStepType, avatar.receiverController) = (AnimationStepType.ENTERELEMENT, thing);
        avatar.animationEventController.OrNull()?.isBreakIK = false;
        if (HasSatDown())
        {
            Animator.Play($"{stateful_interactive_action_loop}", 0);
            thing.AnimationReadyEndCallBack(avatar);
            return;
        }

        var state = Data.interactiveObjectType switch
        {
            InteractiveObjectType.door or InteractiveObjectType.clover => stateful_interactive_action_intro_once,
            InteractiveObjectType.vending => stateful_interactive_action,
            _ => stateful_interactive_action_intro,
        };
        if (state != stateful_interactive_action) HoldFor(clip: 0);
        Enter(state);
    }

    public void Fire(PlayAnimConditionType condition)
    {
        if (condition == exit) avatar.IsStateSwitch = false;
        else if (condition == stateful_interactive_action_action_once) HoldFor(clip: 1);
        else HoldFor(clip: 2);
        Animator.Fire($"{condition}");
    }

    public async Task WaitForExit()
    {
        for (var waited = 0f; avatar.IsStateSwitch && waited < _exitSeconds; waited += Clock.Delta)
            await Wait.FrameEnd();
        avatar.IsStateSwitch = false;
    }

    /// <summary>The last clip of what two do, or of a thing, has ended.</summary>
    public void End(string animationName)
    {
        var (action, partner, own) = (Data.EventId, avatar.receiverController, avatar.IsOwn);
        avatar.IsStateSwitch = false;
        if (partner is InteractionObjectController thing)
        {
            thing.AnimationPlayEndCallBack(avatar);
            return;
        }

        if (own && Data.interactiveObjectType == InteractiveObjectType.people)
            LumoNetworkManager.Instance.FinishPlayAction(action, action);
        Data.ResetToDefault();
        avatar.animationEventController.OrNull()?.ClearBindData();
        avatar.ResetData();
        avatar.isTriggerReceiver = false;
        WorldManager.Instance.RemoveAction(action);
        avatar.Refresh();
        if (partner is InteractionPlayerController other) other.Refresh();
    }

    /// <summary>All who play a clip hear of its end, also of one that somebody else has put there.</summary>
    public void EndAlone(string eventId)
    {
        if (Data.EventId == 0 || eventId != $"{Data.EventId}") return;
        ShowLoop();
        if (Repeats)
        {
            if (!Animator.IsIn($"{singleplayer_interactive_loop_action}")) PlayAlone();
            return;
        }

        avatar.statefulMultiController.OrNull()?.IsPlayingAnimation = false;
        WorldManager.Instance.RemoveAction(Data.EventId);
        avatar.Refresh();
    }

    public void CleanMyEvent()
    {
        if (_end is var (clip, due)) clip.Events.Remove(due);
        _end = null;
    }

    /// <summary>Has the animator repeat the present action, or end it after this time.</summary>
    public void ShowLoop()
    {
        if (Data.actionReq == null || _clips.Count == 0) return;
        Animation.overrideController![$"{singleplayer_interactive_loop_action}"] = _clips[0];
        Animator.SetBool($"{singleplayer_interactive_loop_action}", Repeats);
    }

    /// <summary>Only the first time: whoever gets up sits down again as everybody does.</summary>
    bool HasSatDown()
    {
        if (WorldManager.Instance.GetPlayer((ulong)avatar.CharaCon.UserId) is not { hasSatDown: true } player) return false;
        player.hasSatDown = false;
        return Data.interactiveObjectType is InteractiveObjectType.seat or InteractiveObjectType.cable;
    }

    static InteractionPlayerController? InteractionOf(ulong userId) =>
        CharacterManager.Instance.GetController((long)userId).OrNull()?.interactionController;

    static AnimationType TypeOfTwo(ActionStatusPushReq push) =>
        push.ActionItem.DisplayName == LumoAddFriendMessage.AddFriendName
            ? AnimationType.add_friend_action : AnimationType.multiple_action;

    bool IsPlaying(LocalActionData action) =>
        Data.EventId == action.actionData.EventId && avatar.animationStepType == AnimationStepType.STARTPLAYACTION;

    /// <summary>False when its clips have to be loaded first: then it is asked for anew.</summary>
    async Task<bool> Take(LocalActionData action, AnimationType type, InteractiveObjectType with)
    {
        (Data.actionReq, Data.interactionAssetData) = (action.actionData, action.asset);
        (Data.animationType, Data.interactiveObjectType) = (type, with);
        Data.interactionalType =
            type == AnimationType.add_friend_action ? InteractionalType.friend : InteractionalType.action;
        if (action.asset) return true;

        var eventId = action.actionData.EventId;
        if (await WorldManager.Instance.UpdateActionAsset(eventId))
        {
            if (avatar) avatar.Refresh();
        }
        else LumoNetworkManager.Instance.PrepareActionResult(false, eventId, 0);
        return false;
    }

    /// <summary>Puts the clips into the animator. False while there is no body: then it is asked for anew.</summary>
    bool Prepare()
    {
        if (!Animation.Inited)
        {
            WaitForBody().Forget();
            return false;
        }

        if (!Data.interactionAssetData) return false;
        foreach (var parameter in Animator.Graph!.Parameters.Take(ActionTriggers)) Animator.Unfire(parameter.Name);
        var (clips, places) = Data.interactionAssetData.GetAnimationClips(Data.animationType, BodyType(),
            avatar.playerInteractionRoleType == PlayerInteractionRoleType.sender);
        if (Data.interactiveObjectType == InteractiveObjectType.people) avatar.SetIKTarget(places);
        if (ClipSlots.For(Data.animationType, clips.Count, Repeats) is not { } slots)
        {
            EngineLog.Error($"{Data.interactionAssetData.Name} has {clips.Count} clips for {Data.animationType}.",
                avatar);
            return false;
        }

        _clips = clips;
        for (var i = 0; i < slots.Length; i++) Animation.overrideController![$"{slots[i]}"] = clips[i];
        if (avatar.animationEventController.OrNull() is { } touch)
            (touch.isOpenIK, touch.isOpenLerp, touch.isBreakIK) = (true, true, false);
        return true;
    }

    /// <summary>An action that is made for one kind of body has its clips for that.</summary>
    BodyType? BodyType()
    {
        var made = Data.actionReq?.ActionItem.AmdList is [var asset, ..] ? (BodyType)asset.BodyType : default;
        return Enum.IsDefined(made) ? made : avatar.CharaCon.assetController.OrNull()?.GetBodyType();
    }

    async Task WaitForBody()
    {
        while (avatar && !Animation.Inited) await Wait.Frame();
        if (avatar) avatar.Refresh();
    }

    void Enter(PlayAnimConditionType state) => Animator.Fade($"{state}", FadeSeconds, 0);

    void PlayAlone()
    {
        var (state, again) = _clips.Count == 3
            ? (singleplayer_interactive_action_intro, singleplayer_interaction_action_intro_self_trigger)
            : (Repeats ? singleplayer_interactive_loop_action : singleplayer_interactive_once_action,
                singleplayer_interactive_once_action_trigger);
        ShowLoop();
        if (Animator.IsIn($"{state}")) Animator.Fire($"{again}");
        else Enter(state);
    }

    /// <summary>The stick must wait until a clip has ended.</summary>
    void HoldFor(int clip) =>
        (_exitSeconds, avatar.IsStateSwitch) = (_clips.ElementAtOrDefault(clip).OrNull()?.Length ?? 0, true);

    /// <summary>Where the guest has to stand, which depends on how large both are.</summary>
    void PlaceTarget(InteractionPlayerController guest)
    {
        var (own, other) = (avatar.Node.LocalScale, guest.Node.LocalScale);
        var legs = Math.Max(LegsOf(avatar), LegsOf(guest));
        var offset = Data.interactionAssetData!.offsetValue * (legs > 0 ? legs / GrownLegs : 1);
        avatar.targetPoint!.LocalPosition = new Vector3(
            offset.X / own.X * other.X, avatar.targetPoint.LocalPosition.Y, offset.Y / own.Z * other.X);

        static float LegsOf(InteractionPlayerController person) =>
            person.CharaCon.assetController.OrNull()?.characterBodyInfo.LegLength ?? 0;
    }
}
