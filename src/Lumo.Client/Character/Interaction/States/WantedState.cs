using Com.Orvin.Protobuf.World.Action;
using Lumo.App.Produce;
using Lumo.World.Element;

namespace Lumo.Character;

/// <summary>
/// Derives what an avatar is to do from the models of the world and of the lines of people, the same way for everybody
/// and on every client.
/// </summary>
sealed class WantedState
{
    InteractStateType _type;

    WantedState()
    {
    }

    public InterStateData Data { get; } = new();

    public string Name => _type.ToString();

    public static WantedState Of(long userId)
    {
        var wanted = new WantedState();
        wanted.AddTeam(userId);
        foreach (var action in WorldManager.Instance.GetActionDatas((ulong)userId))
            wanted.AddAction(action.actionData, isInvited: action.actionData.DestId == (ulong)userId);
        wanted.AddPlace(userId);
        return wanted;
    }

    void Add(InteractStateType type, AnimationStepType? step = null)
    {
        var both = _type | type;
        _type = Enum.IsDefined(both) ? both : type;
        if (step is { } next) Data.step = next;
    }

    void AddTeam(long userId)
    {
        if (!StatefulMultiManager.Instance.CheckInTeam(userId, out var team)) return;
        Data.teamID = team.teamID;
        Add(InteractStateType.StatefulMulti, AnimationStepType.STARTPLAYACTION);
    }

    void AddAction(ActionStatusPushReq action, bool isInvited)
    {
        var offers = action.Status == ActionStatus.BeginWaitAccept && !isInvited;
        if (!offers && action.Status != ActionStatus.BeginPlay) return;
        var step = offers ? AnimationStepType.RECEIVEACTIONINVITE : AnimationStepType.STARTPLAYACTION;
        switch (action.ActionItem.ActionType)
        {
            case ActionTypeEnum.Single when !offers:
                Data.singleActionEvent = action.EventId;
                Add(InteractStateType.Single);
                break;
            case ActionTypeEnum.Multi:
                Data.multiActionEvent = action.EventId;
                Add(InteractStateType.Multi, step);
                break;
            case ActionTypeEnum.StatefulMulti:
                if (offers) Data.statefulMultiActionEvent = action.EventId;
                var isNews = offers || Data.teamID != action.TeamId;
                Data.teamID = action.TeamId;
                Add(InteractStateType.StatefulMulti, isNews ? step : null);
                break;
        }
    }

    void AddPlace(long userId)
    {
        if (WorldManager.Instance.GetPlayer((ulong)userId) is not { } player) return;
        if (player.pathfindTarget.OrNull() is { } target)
        {
            (Data.interTarget, Data.finishInterCall) = (target, player.onFinishPathFind);
            Add(InteractStateType.PathFind);
        }
        else if (player.ElementAndSeat is [var element, var seat])
        {
            Data.interTarget = MapElements.Seat(element, (uint)seat);
            Add(InteractStateType.Element, AnimationStepType.ENTERELEMENT);
        }
    }
}
