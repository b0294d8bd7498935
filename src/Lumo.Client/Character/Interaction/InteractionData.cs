using Com.Orvin.Protobuf.World.Action;

namespace Lumo.Interaction;

public enum InteractiveObjectType { self, people, seat, clover, door, cable, vending, none }

public enum InteractionalType { follow, friend, action, none }

/// <summary>What somebody is doing, or what can be done with a thing.</summary>
public class InteractionData
{
    /// <summary>The server's word on the action; none while a thing is used.</summary>
    public ActionStatusPushReq? actionReq;

    /// <summary>Shared with whoever has loaded it.</summary>
    public InteractionAssetData? interactionAssetData;

    public AnimationType animationType = AnimationType.none;
    public InteractiveObjectType interactiveObjectType = InteractiveObjectType.none;
    public InteractionalType interactionalType = InteractionalType.none;

    public ulong EventId => actionReq?.EventId ?? 0;

    public void CopyFrom(InteractionData other) =>
        (actionReq, interactionAssetData, animationType, interactiveObjectType, interactionalType) =
            (other.actionReq, other.interactionAssetData, other.animationType, other.interactiveObjectType,
                other.interactionalType);

    public void ResetToDefault() => CopyFrom(new InteractionData());

    public string GetLog() => $"InteractionBaseData: {(actionReq == null ? "null" : Describe(actionReq))}\n"
        + $"AnimationType: {animationType}\nInteractiveObjectType: {interactiveObjectType}\n"
        + $"InteractionalType: {interactionalType}\n";

    static string Describe(ActionStatusPushReq push) =>
        $"AssetMetaData: {(push.ActionItem?.AmdList is [var asset, ..] ? asset : "null")}\n"
        + $"ActionRequest: {{\nActionItem-ID: {push.ActionItem?.Id}\nActionItem-Name: {push.ActionItem?.DisplayName}\n"
        + $"ActionItem-Type: {push.ActionItem?.ActionType}\nEventID: {push.EventId}\nTeamID: {push.TeamId}\n"
        + $"SenderID: {push.SenderId}\nDestID: {push.DestId}\nIsRepeated: {push.IsRepeated}\nStatus: {push.Status}\n";
}
