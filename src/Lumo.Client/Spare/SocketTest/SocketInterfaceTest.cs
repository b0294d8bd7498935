using Com.Orvin.Protobuf.Common;
using Com.Orvin.Protobuf.World;
using Com.Orvin.Protobuf.World.Action;
using Lumo.App.UI;
using Lumo.Character;
using WireLocation = Com.Orvin.Protobuf.World.Action.LocationInfo;

namespace Lumo.LumoEditor;

/// <summary>
/// For developers: fires one world request with the values of its fields, without the screens around it.
/// </summary>
public class SocketInterfaceTest : Component
{
    const long TestUserId = 100;
    const int RewardLines = 9;

    public InterfaceType interfaceType;
    public ClickActionData clickActionData = new();
    public PayForActionData payForActionData = new();
    public StateSyncActionData stateSyncData = new();
    public InteractElementData interactElementData = new();
    public MoveData moveData = new();
    public FaceData faceData = new();
    public UserData userData = new();
    public long TargetID;
    public Vector3 TargetPosition;
    public TextAsset config;

    int _i = 1;

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public void Execute()
    {
        switch (interfaceType)
        {
            case InterfaceType.ClickAction:
                Click(clickActionData).Forget();
                break;
            case InterfaceType.PayForAction when payForActionData.result == ActionResultEnum.On:
                Network.AgreePayForAction(payForActionData.eventId).Forget();
                break;
            case InterfaceType.PayForAction:
                Network.CancelPayForAction(payForActionData.eventId);
                break;
            case InterfaceType.UpdateStateSyncAction:
                Network.UpdateStateSyncAction(stateSyncData.teamId, stateSyncData.leaderId, MoveStatus.Moving,
                    [.. stateSyncData.locationInfos.Select(ToWire)]);
                break;
            case InterfaceType.InteractElement:
                Interact(interactElementData).Forget();
                break;
            case InterfaceType.PlayerMove:
                var (at, angle) = (moveData.position, moveData.angle);
                Network.Move(at.X, at.Y, at.Z, angle.X, angle.Y, angle.Z, moveData.status);
                break;
            case InterfaceType.FaceCapture:
                Network.SendFaceCatchData(faceData.blendshapes, faceData.headRotation, faceData.status);
                break;
            case InterfaceType.UINotification:
                AddRewardLines();
                break;
            case InterfaceType.AddFriend:
                HttpManager.Instance.AddFriend(TargetID).Forget();
                break;
            case InterfaceType.Position:
                CharacterManager.Instance.GetController(TargetID).OrNull()?.movementController.OrNull()
                    ?.SetPosition(TargetPosition, false);
                break;
            case InterfaceType.CharacterConfig:
                var avatar = JsonText.Read<CharacterConfig>(config.Text);
                CharacterManager.Instance.CreatePlayer(TestUserId, Vector3.Zero, avatar).Forget();
                break;
        }
    }

    static Task Click(ClickActionData click) => click.clickStatus == ActionClickStatus.Begin
        ? Network.ClickUseAction(click.actionId, click.destId, click.teamId, isLoop: false)
        : Network.ClickCancelAction(click.actionId, click.destId, click.teamId);

    static Task Interact(InteractElementData use) => use.type switch
    {
        MapElementType.PortalArea => Network.InteractPortal(use.elementId),
        MapElementType.ChatArea => Network.InteractChatPoint(use.elementId, use.seatId, use.status),
        MapElementType.CollectionArea => Network.InteractCollectionPoint(use.elementId, use.seatId, use.status),
        MapElementType.FacilityArea => Network.InteractFacility(use.elementId, use.seatId, use.status),
        MapElementType.DoorArea => Network.InteractDoor(use.elementId, use.seatId, use.status),
        MapElementType.NormalArea => Network.InteractNormalElement(use.elementId, use.seatId, use.status),
        MapElementType.MatchArea => Network.InteractMatchArea(use.elementId, use.status),
        _ => Task.CompletedTask,
    };

    static void AddLine<T>(string line) where T : LumoScrollItem =>
        UINotificationManager.Instance.GetRewardView().OrNull()
            ?.InsertData<T>(int.MaxValue, new() { iconPath = "", content = line });

    static WireLocation ToWire(LocationInfo member) => new()
    {
        UserId = member.userIds,
        Location = { member.locations.X, member.locations.Y, member.locations.Z },
        Angle = { member.angles.X, member.angles.Y, member.angles.Z },
    };

    void AddRewardLines()
    {
        for (var end = _i + RewardLines; _i < end; _i++)
        {
            if (_i % 2 == 1) AddLine<LumoRewardScrollItemCurrency>($"<sprite=3184>aaaaaa{_i}");
            else AddLine<LumoRewardScrollItemAMD>($"aaaaaa{_i}");
        }
    }
}
