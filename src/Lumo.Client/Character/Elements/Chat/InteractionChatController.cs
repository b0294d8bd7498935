using Com.Orvin.Protobuf.World;
using Lumo.Character;
using Lumo.World.Element;

namespace Lumo.Interaction;

/// <summary>A place in a circle of people. What is said there, only those in the circle can read.</summary>
public class InteractionChatController : InteractionSeatController
{
    protected override string Icon => "chat";

    protected override Task<bool> RequestMsg(UserElementStatus status) =>
        LumoNetworkManager.Instance.InteractChatPoint(ElementId, interactionObjectID, status);

    /// <summary>Whoever is in a line of people lets go, not only its leader.</summary>
    protected override async Task<bool> LetGoOfHands(LumoCharaCon own)
    {
        if (StatefulMultiManager.Instance.CheckInTeam(own.UserId, out var team))
            await LumoNetworkManager.Instance.CancelAction(0, team.teamID);
        return true;
    }

    protected override void Enter(InteractionPlayerController user, ElementSeatInfoChange change)
    {
        base.Enter(user, change);
        if (user.IsOwn) CharacterBubbleManager.Instance.ChatPointID = ElementId;

        // Who sits there already sees who joins.
        else if (CharacterBubbleManager.Instance.ChatPointID == ElementId) LookAtSeated?.Invoke(true, null);
    }

    protected override void Free(InteractionPlayerController user)
    {
        base.Free(user);
        if (user.IsOwn) CharacterBubbleManager.Instance.ChatPointID = 0;
    }
}
